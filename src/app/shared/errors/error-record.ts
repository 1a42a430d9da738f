/** Everything that a screen needs to show an error. */
export interface ErrorRecord {
  readonly header?: string;
  /** The text can contain markup. It is shown through the framework's sanitiser. */
  readonly message?: string;
  /** The response code of the backend that caused the error; 0 if there was none. */
  readonly responseCode?: number;
  /**
   * Whether nobody has pressed anything for it. If this is missing, an error with an `<app-try-again>` has appeared by
   * itself, and any other answers a press.
   */
  readonly appearsByItself?: boolean;
  /** The step or panel of a flow that the error belongs to. */
  readonly component?: string;
}
