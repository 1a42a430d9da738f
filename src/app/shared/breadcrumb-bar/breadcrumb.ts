import type { IconDefinition } from '@fortawesome/free-solid-svg-icons';

/** One step of a flow, as the breadcrumb bar shows it. */
export interface Breadcrumb {
  readonly label: string;
  /** The step's fragment in the address, which is also its key. */
  readonly fragment: string;
  readonly icon?: IconDefinition;
  /** Something to show beside the label, such as the total of the cart. */
  readonly content?: string | number;
  readonly active: boolean;
  /** The user can only go to steps that were reached before. */
  readonly visited: boolean;
  readonly hidden: boolean;
  readonly cart: boolean;
}
