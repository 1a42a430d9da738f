// What the client uses of the identity service's library. It is large, so this file is only loaded on first use.
export { Amplify } from 'aws-amplify';
export {
  confirmResetPassword,
  confirmSignIn,
  fetchAuthSession,
  resetPassword,
  signIn,
  signUp,
  updatePassword,
} from 'aws-amplify/auth';
export { cognitoUserPoolsTokenProvider } from 'aws-amplify/auth/cognito';
export { sessionStorage } from 'aws-amplify/utils';
