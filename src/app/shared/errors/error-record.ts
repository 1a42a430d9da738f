/** Everything that a screen needs to show an error. */
export interface ErrorRecord {
  readonly header?: string;
  /** The text can contain markup. It is shown through the framework's sanitiser. */
  readonly message?: string;
  /** The response code of the backend that caused the error; 0 if there was none. */
  readonly responseCode?: number;
  /** Nobody has pressed anything for it, such as a part of the page that could not be loaded. */
  readonly appearsByItself?: boolean;
  /** The step or panel of a flow that the error belongs to. */
  readonly component?: string;
}
