import { Component, input } from '@angular/core';

export interface PriceRow {
  readonly label: string;
  readonly value?: string;
  readonly strong?: boolean;
  /** The label of a sum is only for screen readers: its place below the rows already shows what it is. */
  readonly sum?: boolean;
}

/** Shows rows of labels, each with its amount or another value. */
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
      // If there is not enough room, a long label breaks before an amount does.
      flex-shrink: 9999;
      max-width: 70%;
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
