/** A kind of message that a user may want or not. */
export interface CommunicationOption {
  readonly id: number;
  readonly name: string;
  /** The option that it is shown under; 0 for one at the top. */
  readonly masterOptionId: number;
  /** Its place among its neighbours. */
  readonly sequence: number;
  readonly fleetOnly?: boolean;
}

/** What a user chose: 1 to get the messages. Not to get them is sent as 0 and comes back as 2. */
export interface CommunicationPreference {
  readonly communicationOptionId: number;
  readonly status: number;
}
