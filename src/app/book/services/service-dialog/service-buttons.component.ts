/*
 * Draws the buttons of a panel and turns presses into outputs for the host. The panel's `action`
 * decides whether "Select service", a link or neither stands next to "Back", and its `ready`
 * enables the select button. Nothing is stored here: a press asks the panel first, and its answer
 * decides whether the host hears of it.
 */
import { Component, computed, input, output } from '@angular/core';
import { MatButton } from '@angular/material/button';
import { FaIconComponent } from '@fortawesome/angular-fontawesome';
import { faAngleLeft, faCheck } from '@fortawesome/free-solid-svg-icons';
import type { ServiceItem } from '../../../core/records/service-item';
import type { ServicePanel } from '../service-panel';

/** The ways out of a panel: back, or on with the service. */
@Component({
  selector: 'app-service-buttons',
  imports: [FaIconComponent, MatButton],
  template: `
    <button matButton="outlined" type="button" (click)="goBack()">
      <fa-icon [icon]="icons.back" />
      Back
    </button>
    @if (action() === 'select') {
      <button
        matButton="filled"
        class="accent"
        type="button"
        [disabled]="!panel().ready()"
        (click)="select()"
      >
        <fa-icon [icon]="icons.select" />
        Select service
      </button>
    }
    @if (link(); as link) {
      <a matButton="filled" class="accent" target="_blank" rel="noopener" [href]="link.href">
        {{ link.caption }}
      </a>
    }
  `,
  host: { class: 'button-row' },
})
export class ServiceButtonsComponent {
  readonly panel = input.required<ServicePanel>();
  readonly selected = output<ServiceItem>();
  readonly cancelled = output();

  protected readonly action = computed(() => this.panel().action());
  /**
   * Leaves only a link or null, so the template's two blocks can't both be shown.
   */
  protected readonly link = computed(() => {
    const action = this.action();
    return action === 'select' ? null : action;
  });
  protected readonly icons = { back: faAngleLeft, select: faCheck };

  protected goBack(): void {
    // True means the panel has turned back a page itself, so the host is told only when the first
    // page is left.
    if (!this.panel().back()) this.cancelled.emit();
  }

  protected select(): void {
    // Not a plain getter: it shows what is missing or passes on the answers about the vehicle, so
    // it is called once a press.
    const service = this.panel().complete();
    if (service) this.selected.emit(service);
  }
}
