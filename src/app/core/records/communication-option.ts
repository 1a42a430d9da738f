/** A kind of message that a user may want or not. */
export interface CommunicationOption {
  readonly id: number;
  readonly name: string;
  /** The option below which this one is shown, or 0 for a top-level option. */
  readonly masterOptionId: number;
  /** Its position among the options of its group. */
  readonly sequence: number;
  readonly fleetOnly?: boolean;
}

/** A user's choice: 1 to receive the messages. The opposite is sent as 0 and returned as 2. */
export interface CommunicationPreference {
  readonly communicationOptionId: number;
  readonly status: number;
}
