import { booleanAttribute, Component, input, output } from '@angular/core';
import { IconComponent } from '../widgets/icon.component';
import type { Breadcrumb } from './breadcrumb';

/** Shows the steps of a flow in a bar under the page's header. */
@Component({
  selector: 'app-breadcrumb-bar',
  imports: [IconComponent],
  templateUrl: './breadcrumb-bar.component.html',
  styleUrl: './breadcrumb-bar.component.scss',
  host: { id: 'bread-crumb-bar', '[class.in-content]': 'crumbInContent()' },
})
export class BreadcrumbBarComponent {
  readonly breadcrumbs = input.required<readonly Breadcrumb[]>();
  /** The bar stands where it is placed. Otherwise it is fixed under the header. */
  readonly crumbInContent = input(false, { transform: booleanAttribute });
  /** Emits the fragment of the step that the user wants to open. */
  readonly breadcrumbClick = output<string>();
}
