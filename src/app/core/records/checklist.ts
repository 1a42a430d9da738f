/** What a technician found when inspecting a vehicle. */
export interface Checklist {
  readonly vehicleId?: number;
  /** In the technician's order: the points of a category follow each other. */
  readonly checklistItems?: readonly ChecklistItem[];
  /** The technician's summary of the work, with line breaks. */
  readonly notes?: string;
  readonly template?: string;
  readonly mileage?: number;
}

/** One inspected point. */
export interface ChecklistItem {
  readonly name?: string;
  readonly category?: string;
  /** How the value is to be read: "range", "radio", "yesNoNa", "checkbox", "goodBadUglyNa", "boolean"... */
  readonly type?: string;
  readonly value?: string | number;
  /** For measured values: the unit, the ends of the scale, and its thresholds. */
  readonly unit?: string;
  readonly min?: number;
  readonly max?: number;
  readonly goodThreshold?: number;
  readonly badThreshold?: number;
  readonly needsService?: boolean;
  /** 0 if the customer may see it. */
  readonly private?: number;
  readonly notes?: string;
  /** Whether the technician recommends the services in `followUpServiceList`. */
  readonly followUpServices?: boolean;
  readonly followUpServiceList?: readonly { readonly name?: string }[];
  /** A short statement about the part's health. */
  readonly healthText?: string;
  /** The request for the recommended work. */
  readonly jobRequestId?: number;
}
