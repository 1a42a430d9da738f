/** What a technician's page shows. */
export interface TechnicianProfile {
  readonly photoUrl?: string;
  /** In stars, with fractions. */
  readonly ratingAvg?: number;
  /** The number of all ratings, with or without a comment. */
  readonly ratingCount?: number;
  readonly description?: string;

  readonly certAse?: boolean;
  readonly certMasterTech?: boolean;
  readonly certAllData?: boolean;
  readonly certAC?: boolean;
  readonly certEmissions?: boolean;
  readonly certACDelco?: boolean;
}

/** What a customer says of a technician. */
export interface TechnicianRating {
  readonly rating: number;
  readonly comment?: string;
  /** The customer's first name. */
  readonly firstName?: string;
  readonly city?: string;
  readonly state?: string;
  readonly createDate?: string;
}

export interface MechanicProfile {
  readonly profile?: TechnicianProfile;
  readonly ratings?: readonly TechnicianRating[];
  readonly firstName?: string;
  readonly lastInitial?: string;
}

/** How a customer reaches the technician of a job. */
export interface ProviderContactInfo {
  readonly firstName?: string;
  readonly lastName?: string;
  readonly phone?: string;
}

/** Where the technician of a job is, the latest position first, and how far the job has come. */
export interface JobTrace {
  readonly jobTrace?: readonly { readonly latitude: number; readonly longitude: number }[];
  readonly jobStatus?: number;
}
