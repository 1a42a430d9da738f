import { booleanAttribute, Component, input, output } from '@angular/core';
import { IconComponent } from '../widgets/icon.component';
import type { Breadcrumb } from './breadcrumb';

/** The steps of a flow under the page's header. */
@Component({
  selector: 'app-breadcrumb-bar',
  imports: [IconComponent],
  templateUrl: './breadcrumb-bar.component.html',
  styleUrl: './breadcrumb-bar.component.scss',
  host: { id: 'bread-crumb-bar', '[class.in-content]': 'crumbInContent()' },
})
export class BreadcrumbBarComponent {
  readonly breadcrumbs = input.required<readonly Breadcrumb[]>();
  /** Stands where it is placed, and not fixed under the header. */
  readonly crumbInContent = input(false, { transform: booleanAttribute });
  /** The fragment of the step to go to. */
  readonly breadcrumbClick = output<string>();
}
