import { NgTemplateOutlet } from '@angular/common';
import { Component, contentChild, input, TemplateRef } from '@angular/core';
import {
  MatExpansionPanel,
  MatExpansionPanelContent,
  MatExpansionPanelHeader,
  MatExpansionPanelTitle,
} from '@angular/material/expansion';
import type { Visit } from '../../core/records/job';
import { VisitTitleComponent } from './visit-title.component';

/** Shows one entry of a list of appointments. The projected template is created when the panel is first opened. */
@Component({
  selector: 'app-visit-panel',
  imports: [
    MatExpansionPanel,
    MatExpansionPanelContent,
    MatExpansionPanelHeader,
    MatExpansionPanelTitle,
    NgTemplateOutlet,
    VisitTitleComponent,
  ],
  template: `
    <mat-expansion-panel [expanded]="expanded()">
      <mat-expansion-panel-header>
        <mat-panel-title><app-visit-title [visit]="visit()" [time]="time()" /></mat-panel-title>
      </mat-expansion-panel-header>
      <ng-template matExpansionPanelContent>
        <div class="content"><ng-container [ngTemplateOutlet]="content()" /></div>
      </ng-template>
    </mat-expansion-panel>
  `,
  styleUrl: './panel.scss',
})
export class VisitPanelComponent {
  readonly visit = input.required<Visit>();
  readonly time = input<'arrival' | 'none'>('arrival');
  /** A change of this value opens or closes the panel. In between, the customer decides. */
  readonly expanded = input(false);

  protected readonly content = contentChild.required(TemplateRef);
}
