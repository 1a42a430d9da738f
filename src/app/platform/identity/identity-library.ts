// What the client uses of the identity service's library, which is large. So this file is only loaded on first use.
export { Amplify, createAmplifyContext } from 'aws-amplify';
export { createUserPoolsTokenProvider } from 'aws-amplify/adapter-core';
export {
  confirmResetPassword,
  confirmSignIn,
  fetchAuthSession,
  resetPassword,
  signIn,
  signUp,
  updatePassword,
} from 'aws-amplify/auth';
export { sessionStorage, sharedInMemoryStorage } from 'aws-amplify/utils';
