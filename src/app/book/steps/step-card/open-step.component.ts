import {
  Component,
  effect,
  inject,
  input,
  OnDestroy,
  resource,
  signal,
  Type,
  untracked,
  viewChild,
  ViewContainerRef,
} from '@angular/core';
import { MatButton } from '@angular/material/button';
import { UserService } from '../../../core/user/user.service';
import { renewOutdatedClient } from '../../../core/utilities/missing-code';
import { VidadiSpinnerComponent } from '../../../shared/spinners/vidadi-spinner.component';
import { BookingFlow } from '../../pages/booking-flow';
import type { BookingStep } from '../booking-step';
import { nextStep } from '../flow-steps';
import type { StepName } from '../step-names';
import { STEP_LOADERS, StepLoader } from '../step-loaders';

/** A step whose code has been loaded before opens at once, without a flickering spinner. */
const loadedSteps = new Map<StepLoader, Type<BookingStep>>();

/** Loads the component of a step and shows it. A new one is made each time the step opens. */
@Component({
  selector: 'app-open-step',
  imports: [MatButton, VidadiSpinnerComponent],
  template: `
    <ng-container #place />
    @if (type.isLoading()) {
      <app-vidadi-spinner diameter="53" />
    } @else if (type.error()) {
      <div class="empty-state" role="alert">
        <p>This step could not be loaded. Please check your connection.</p>
        <button matButton="filled" type="button" (click)="type.reload()">Try again</button>
      </div>
    }
  `,
})
export class OpenStepComponent implements OnDestroy {
  private readonly flow = inject(BookingFlow);
  private readonly userService = inject(UserService);
  private readonly place = viewChild.required('place', { read: ViewContainerRef });

  private readonly loaders = inject(STEP_LOADERS);

  readonly step = input.required<StepName>();

  protected readonly type = resource({
    params: () => this.step(),
    // Decided when the step opens, so that saving something doesn't replace the open step with another component.
    stream: ({ params: step, abortSignal }) => {
      const loaded = loadedSteps.get(this.loaderOf(step));
      if (loaded) return signal({ value: loaded });
      return this.load(step).then(
        (value) => signal({ value }),
        async (failure: unknown) => {
          await renewOutdatedClient(failure, abortSignal);
          throw failure;
        },
      );
    },
  });
  readonly instance = signal<BookingStep | null>(null);

  constructor() {
    effect(() => {
      const type = this.type.hasValue() ? this.type.value() : null;
      const place = this.place();
      untracked(() => {
        place.clear();
        this.show(type && place.createComponent(type).instance);
      });
    });
  }

  ngOnDestroy(): void {
    if (this.flow.shownStep()?.step === this.instance()) this.flow.shownStep.set(null);
  }

  /** Loads the code of the next step in advance. If that fails, the step shows an error when it opens. */
  preloadNext(): void {
    const others = this.flow.steps().filter(({ name }) => name !== this.step());
    if (others.length > 0) void this.load(nextStep(others)).catch(() => undefined);
  }

  private async load(step: StepName): Promise<Type<BookingStep>> {
    const load = this.loaderOf(step);
    const type = await load();
    loadedSteps.set(load, type);
    return type;
  }

  private loaderOf(step: StepName): StepLoader {
    const { load, saved } = this.loaders[step];
    if (!saved || !this.flow.signedIn()) return load;
    const list = this.userService.getCurrentUserData()[saved.list];
    return (Array.isArray(list) ? list.length > 0 : saved.comesLater) ? saved.load : load;
  }

  private show(instance: BookingStep | null): void {
    this.instance.set(instance);
    this.flow.shownStep.set(instance && { name: this.step(), step: instance });
  }
}
