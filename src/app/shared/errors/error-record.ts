/** What a screen keeps of a failure, to show it in one of the error displays. */
export interface ErrorRecord {
  readonly header?: string;
  /** May hold markup: it is shown through the framework's sanitiser. */
  readonly message?: string;
  /** The backend's answer behind the error; 0 for none. */
  readonly responseCode?: number;
  /** The step or panel of a flow in which the error belongs. */
  readonly component?: string;
}
