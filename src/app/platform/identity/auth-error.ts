/** The identity service's names for refusals and challenges. */
export const AUTH_ERROR = {
  USER_NOT_FOUND: 'UserNotFoundException',
  USER_EXISTS: 'UsernameExistsException',
  NOT_AUTHENTICATED: 'The user is not authenticated',
  PASSWORD_RESET_REUIRED: 'PasswordResetRequiredException',
  NEW_PASSWORD_REQUIRED: 'NEW_PASSWORD_REQUIRED',
  NOT_AUTHORIZED: 'NotAuthorizedException',
  /** The name that the library itself uses. */
  NO_ANSWER: 'NetworkError',
} as const;
