import { Component, input } from '@angular/core';

export interface PriceRow {
  readonly label: string;
  readonly value?: string;
  readonly strong?: boolean;
  /** A sum under its rows: only who can't see them needs to hear what it is. */
  readonly sum?: boolean;
}

/** Labels with their amounts, or with whatever else belongs beside them. */
@Component({
  selector: 'app-price-rows',
  template: `
    <dl class="prices">
      @for (row of rows(); track $index) {
        <div [class.strong]="row.strong || row.sum">
          <dt [class.visually-hidden]="row.sum">{{ row.label }}</dt>
          <dd>{{ row.value }}</dd>
        </div>
      }
    </dl>
  `,
  styles: `
    :host {
      display: block;
    }

    dt {
      // Breaks before an amount does.
      flex-shrink: 9999;
      max-width: 70%;
      overflow-wrap: break-word;
    }

    dd {
      min-width: 0;
      margin-inline-start: auto;
      overflow-wrap: anywhere;
      text-align: end;
    }

    .strong {
      font-weight: 600;
    }
  `,
})
export class PriceRowsComponent {
  readonly rows = input.required<readonly PriceRow[]>();
}
