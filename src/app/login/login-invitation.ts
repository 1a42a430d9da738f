/** What a page passes to the login page when it leads there, as the `info` of the navigation. */
export interface LoginInvitation {
  readonly email: string;
  /** What has been done so far. */
  readonly message: string;
  /** Something that the user has asked for could not be done. */
  readonly isWarning?: boolean;
  /** The user has not asked for this page. Another tab may be signing them in at this moment. */
  readonly signsNobodyOut?: boolean;
}
