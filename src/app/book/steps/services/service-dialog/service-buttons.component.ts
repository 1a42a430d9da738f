/*
 * Drives a panel from outside through the members that ServicePanel declares, so it works with any
 * subclass. The panel's action decides whether the select button, a link or neither stands beside
 * "Back". Pressing a button first asks the panel, and an event goes to the parent only if the
 * panel has a finished service or no page to go back to.
 */
import { Component, computed, input, output, signal } from '@angular/core';
import { MatButton } from '@angular/material/button';
import { faAngleLeft } from '@fortawesome/free-solid-svg-icons/faAngleLeft';
import { faCheck } from '@fortawesome/free-solid-svg-icons/faCheck';
import type { ServiceItem } from '../../../../core/records/service-item';
import type { ErrorRecord } from '../../../../shared/errors/error-record';
import { ErrorComponent } from '../../../../shared/errors/error.component';
import { IconComponent } from '../../../../shared/widgets/icon.component';
import { AddPhotoComponent } from '../add-photo.component';
import { linkOf, ServicePanel } from '../service-panel';

/** The buttons below a panel: back, add a photo (if photos help), and select the service. */
@Component({
  selector: 'app-service-buttons',
  imports: [AddPhotoComponent, ErrorComponent, IconComponent, MatButton],
  template: `
    @if (photoError(); as error) {
      <app-error [error]="error" [showContactInfo]="false" />
    }
    <div class="button-row">
      <button matButton="outlined" type="button" (click)="goBack()">
        <app-icon [icon]="icons.back" />
        Back
      </button>
      @if (panel().takesPhotos) {
        <app-add-photo [skuName]="entryName()" [component]="panel().component" [(error)]="photoError" />
      }
      @if (panel().action() === 'select') {
        <button
          matButton="filled"
          class="accent"
          type="button"
          [disabled]="!panel().ready()"
          (click)="select()"
        >
          <app-icon [icon]="icons.select" />
          Select service
        </button>
      }
      @if (link(); as link) {
        <a matButton="filled" class="accent" rel="noopener" [attr.target]="link.target" [href]="link.href">
          {{ link.caption }}
        </a>
      }
    </div>
  `,
  styles: `
    app-add-photo {
      flex: 1 1 0;
      min-width: max-content;
    }
  `,
  host: { class: 'stack' },
})
export class ServiceButtonsComponent {
  readonly panel = input.required<ServicePanel>();
  readonly selected = output<ServiceItem>();
  readonly cancelled = output();

  /**
   * Bound in both directions to the photo button, which can set the error or clear it. The message
   * appears above the row.
   */
  protected readonly photoError = signal<ErrorRecord | null>(null);
  protected readonly entryName = computed(() => this.panel().choice().entry.name);
  /**
   * Null while the action is 'select' or null, so the link and the select button never show
   * together.
   */
  protected readonly link = computed(() => linkOf(this.panel()));
  protected readonly icons = { back: faAngleLeft, select: faCheck };

  protected goBack(): void {
    // A panel with several pages handles the press itself and returns true. Only on its first page
    // does the press count as cancelling.
    if (!this.panel().back()) this.cancelled.emit();
  }

  protected select(): void {
    // A panel can be ready and still lack an answer. Then complete() makes it show what is missing
    // and returns null, and nothing is emitted.
    const service = this.panel().complete();
    if (service) this.selected.emit(service);
  }
}
