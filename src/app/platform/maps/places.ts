export interface PlaceSuggestion {
  readonly id: string;
  readonly text: string;
}

/** A chosen place. A part that the place does not have is the empty text. */
export interface Place {
  /** The street line, or the name of a place that has none. */
  readonly name: string;
  readonly city: string;
  readonly state: string;
  readonly zip: string;
  readonly country: string;
  readonly latitude: number;
  readonly longitude: number;
  /** Whether it is a street address, and not a town or a landmark. */
  readonly streetAddress: boolean;
  /** Whether it is a street without a house number. */
  readonly bareStreet: boolean;
}

/**
 * Reads a place's types, of which the map service sends several in no certain order. Most houses are only a "premise".
 */
export function kindOf(types: readonly string[]): Pick<Place, 'streetAddress' | 'bareStreet'> {
  const isHouse = ['street_address', 'premise', 'subpremise'].some((type) => types.includes(type));
  return { streetAddress: isHouse, bareStreet: !isHouse && types.includes('route') };
}

export interface Places {
  /** The service's name, which has to be shown with its suggestions. */
  readonly source: string;
  /** Suggests places in the country (two letters) that match the typed text, or only streets and addresses. */
  suggest(text: string, country: string, onlyAddresses?: boolean): Promise<readonly PlaceSuggestion[]>;
  /** Returns the place of a suggestion, or null if its position is unknown. */
  details(id: string): Promise<Place | null>;
}
