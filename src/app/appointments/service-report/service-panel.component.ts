/*
 * Derives from one service line what its expansion panel shows and whether it can be opened at
 * all. The raw notes are parsed once per change of the service, and both the "View notes" hint and
 * the body use the result. A panel with neither notes nor included work is only a title.
 */
import { Component, computed, input } from '@angular/core';
import {
  MatExpansionPanel,
  MatExpansionPanelDescription,
  MatExpansionPanelHeader,
  MatExpansionPanelTitle,
} from '@angular/material/expansion';
import { faWrench } from '@fortawesome/free-solid-svg-icons/faWrench';
import { SERVICE_STATUS_DECLINED } from '../../core/constants/jobs';
import type { ServiceLine } from '../../core/records/job';
import { parseServiceNotes } from '../../core/utilities/service-notes';
import { DisplayNewLinesPipe } from '../../shared/pipes/display-new-lines.pipe';
import { IconComponent } from '../../shared/widgets/icon.component';
import { FormattedTextDirective } from '../../shared/widgets/formatted-text.directive';

/** Shows one service of a job, with what the customer said about it and what it includes. */
@Component({
  selector: 'app-service-panel',
  imports: [
    DisplayNewLinesPipe,
    FormattedTextDirective,
    IconComponent,
    MatExpansionPanel,
    MatExpansionPanelDescription,
    MatExpansionPanelHeader,
    MatExpansionPanelTitle,
  ],
  template: `
    <mat-expansion-panel [expanded]="open()" [disabled]="isEmpty()" [hideToggle]="isEmpty()">
      <mat-expansion-panel-header>
        <mat-panel-title>
          <app-icon [icon]="icons.service" />
          @if (isDeclined()) {
            <span>
              <s>{{ service().name }}</s> (Declined)
            </span>
          } @else {
            {{ service().name }}
          }
        </mat-panel-title>
        @if (notes()) {
          <mat-panel-description class="hide-on-print">View notes</mat-panel-description>
        }
      </mat-expansion-panel-header>

      @if (notes(); as notes) {
        @if (notes.cust_notes) {
          <p>
            <strong>Customer Notes</strong><br />
            {{ notes.cust_notes }}
          </p>
        }
        @if (notes.diag_notes) {
          <strong>Diagnostic Summary</strong>
          @for (pair of notes.diag_notes; track $index) {
            <p>
              {{ pair.question }}<br />
              <em>{{ pair.answer }}</em>
            </p>
          }
        }
      }
      @if (service().includes) {
        <strong>Service Includes</strong>
        <p [appFormattedText]="service().includes | displayNewLines"></p>
      }
    </mat-expansion-panel>
  `,
  styleUrl: './panel.scss',
  styles: `
    app-icon {
      color: var(--mat-sys-primary);
    }

    p:last-child {
      margin-bottom: 0;
    }
  `,
})
export class ServicePanelComponent {
  readonly service = input.required<ServiceLine>();
  /**
   * This sets the expanded state from outside. The user can still open or close a panel that isn't
   * disabled, and a later change of the input sets the state again.
   */
  readonly open = input(false);

  protected readonly icons = { service: faWrench };
  /**
   * A declined service stays in the report, with its name struck through and "(Declined)" after
   * it.
   */
  protected readonly isDeclined = computed(() => this.service().status === SERVICE_STATUS_DECLINED);
  /**
   * Missing or empty notes give null without reaching the parser. The template then leaves out the
   * hint and the whole notes block.
   */
  protected readonly notes = computed(() => {
    const { notes } = this.service();
    return notes ? parseServiceNotes(notes) : null;
  });
  /**
   * Disables the header and hides its arrow. Either kind of content is enough to keep the panel
   * usable: a service that has only includes opens, though it shows no "View notes" hint.
   */
  protected readonly isEmpty = computed(() => !this.notes() && !this.service().includes);
}
