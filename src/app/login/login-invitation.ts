/** What a page says to the login page that it leads to, as the `info` of its navigation. */
export interface LoginInvitation {
  readonly email: string;
  /** What has been done so far. */
  readonly message: string;
  /** That isn't all that was asked for. */
  readonly isWarning?: boolean;
  /** The user has not asked for this page. Another tab may be signing them in at this moment. */
  readonly signsNobodyOut?: boolean;
}
