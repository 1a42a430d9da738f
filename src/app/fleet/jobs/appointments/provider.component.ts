/*
 * Looks up the technician of one job and shows a photo, a name and certificates in a dialog. The
 * dialog function passes the job's id to the component, whose resource makes two requests and
 * joins them into one value. The template goes by that value: a found technician, a spinner while
 * loading, or else an error with a button that loads again.
 */
import { Component, computed, inject, input, resource } from '@angular/core';
import { faScrewdriverWrench } from '@fortawesome/free-solid-svg-icons/faScrewdriverWrench';
import { certificationsOf } from '../../../appointments/certifications';
import { RESPONSE_CODE } from '../../../core/constants/response-code';
import { JobService } from '../../../core/jobs/job.service';
import { replyOf } from '../../../core/requests/reply-of';
import { openComponentDialog } from '../../../shared/dialogs/component-dialog';
import { ErrorComponent } from '../../../shared/errors/error.component';
import { TryAgainComponent } from '../../../shared/errors/try-again.component';
import type { VidadiModalService } from '../../../shared/modal/vidadi-modal.service';
import { fullName } from '../../../shared/pipes/full-name.pipe';
import { VidadiSpinnerComponent } from '../../../shared/spinners/vidadi-spinner.component';

/** Opens a dialog that shows the technician of a job. */
export async function openProviderDialog(modal: VidadiModalService, jobId: number): Promise<void> {
  // The component's jobId is a required input, so it has to be among these inputs.
  await openComponentDialog(modal, ProviderComponent, {
    title: 'Technician',
    icon: faScrewdriverWrench,
    inputs: { jobId },
  });
}

/** Shows a job's technician with their certificates. */
@Component({
  selector: 'app-provider',
  imports: [ErrorComponent, TryAgainComponent, VidadiSpinnerComponent],
  template: `
    @if (technician.value(); as found) {
      <img [src]="found.profile.photoUrl || 'images/profile-empty.jpg'" alt="" />
      <div>
        <h2>{{ found.name }}</h2>
        <ul>
          @for (certification of certifications(); track certification) {
            <li>{{ certification }}</li>
          }
        </ul>
      </div>
    } @else if (technician.isLoading()) {
      <app-vidadi-spinner />
    } @else {
      <app-error
        errorMessage="Uh oh! There was an issue finding the technician for this job, please try again."
      >
        <app-try-again (pressed)="technician.reload()" />
      </app-error>
    }
  `,
  styles: `
    :host {
      display: flex;
      flex-wrap: wrap;
      gap: var(--vidadi-space-l);
    }

    img {
      width: 160px;
      aspect-ratio: 1;
      border-radius: var(--mat-sys-corner-large);
      object-fit: cover;
    }

    div {
      flex: 1 1 14rem;
    }

    app-error {
      flex: 1;
    }
  `,
})
export class ProviderComponent {
  private readonly jobService = inject(JobService);

  readonly jobId = input.required<number>();

  /**
   * Loads again when jobId changes or the template calls reload. Failure is expressed as null, not
   * as an exception: null skips the first branch of the template, so the spinner shows during
   * another attempt and the error after it.
   */
  protected readonly technician = resource({
    params: () => ({ jobId: this.jobId() }),
    loader: async ({ params }) => {
      // Neither request needs the other's answer, so they run side by side. The profile gives
      // photo and certificates, the contact gives the name.
      const [reply, contact] = await Promise.all([
        replyOf(this.jobService.getMechanicProfile(params)),
        replyOf(this.jobService.getContactInfo(params)),
      ]);
      // Both replies must succeed; a profile without a name, or the reverse, counts as not found.
      // A successful reply that lacks a profile still counts, with an empty one, and the template
      // then uses its placeholder photo.
      const isFound = [reply, contact].every(({ responseCode }) => responseCode === RESPONSE_CODE.SUCCESS);
      return isFound ? { profile: reply.profile ?? {}, name: fullName(contact) } : null;
    },
  });
  /**
   * The value is undefined during the first load and null after a failure. An empty profile stands
   * in for both, so this can be read at any time.
   */
  protected readonly certifications = computed(() =>
    certificationsOf(this.technician.value()?.profile ?? {}),
  );
}
