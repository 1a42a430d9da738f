/*
 * Runs the sign-in, sign-up and password flows of Amplify against the sandbox's identity service.
 * The set-up points the library at the sandbox and gives it a token store in memory, which all
 * tests share. Codes that a user would get by message are read from the sandbox's outbox. Password
 * changes last beyond the test that makes them, so those tests use accounts of their own.
 */
import assert from 'node:assert/strict';
import { before, beforeEach, test } from 'node:test';
import { Amplify } from 'aws-amplify';
import {
  confirmResetPassword,
  confirmSignIn,
  confirmSignUp,
  fetchAuthSession,
  resetPassword,
  signIn,
  signOut,
  signUp,
  updatePassword,
} from 'aws-amplify/auth';
import { cognitoUserPoolsTokenProvider } from 'aws-amplify/auth/cognito';
import { accounts, demoPassword } from '../accounts.ts';
import { host } from '../server.testing.ts';

// These tests use the client's own library with a running sandbox, so that the two can't drift apart.

before(() => {
  // The endpoint replaces the address of the real Cognito service, which the library would
  // otherwise derive from the pool's id.
  Amplify.configure({
    Auth: {
      Cognito: {
        userPoolId: 'us-west-2_Sandbox01',
        userPoolClientId: 'sandboxclient',
        userPoolEndpoint: `http://${host}/sandbox/identity`,
      },
    },
  });
  // Node has no browser storage by default, so the tokens are kept in this map. The library
  // expects null, not undefined, for a missing key.
  const stored = new Map<string, string>();
  cognitoUserPoolsTokenProvider.setKeyValueStorage({
    getItem: async (key) => stored.get(key) ?? null,
    setItem: async (key, value) => void stored.set(key, value),
    removeItem: async (key) => void stored.delete(key),
    clear: async () => stored.clear(),
  });
});

// Amplify refuses a sign-in while another user is signed in, so a session left by one test would
// break the next.
beforeEach(() => signOut());

const newPassword = 'Changed#2';

/**
 * One address can get several codes, and the last message has the newest. Without a message the
 * result is an empty string, which lets the test fail at the step that uses the code.
 */
async function lastCode(email: string): Promise<string> {
  const reply = await fetch(`http://${host}/sandbox/outbox`);
  const messages = (await reply.json()) as { to: string; code: string }[];
  return messages.findLast(({ to }) => to === email)?.code ?? '';
}

const signInAs = (username: string, password = demoPassword) => signIn({ username, password });

test('a consumer signs in, renews the tokens and signs out', async () => {
  const { email, userId, firstName } = accounts.consumer;
  assert.equal((await signInAs(email)).isSignedIn, true);

  const { tokens } = await fetchAuthSession();
  // These claims are strings in the token, so the flags are compared with 'true' and 'false', and
  // the id is converted first.
  assert.equal(tokens?.idToken?.payload['custom:is_user'], 'true');
  assert.equal(tokens.idToken.payload['custom:vidadi_user_id'], String(userId));
  assert.equal(tokens.idToken.payload['given_name'], firstName);
  assert.equal(tokens.idToken.payload['overlord'], 'false');
  // The current tokens are still valid, so only `forceRefresh` makes the library ask for new ones.
  assert.ok((await fetchAuthSession({ forceRefresh: true })).tokens?.accessToken);

  await signOut();
  assert.equal((await fetchAuthSession()).tokens, undefined);
});

test('each refusal has the name that the client knows', async () => {
  // The attempts are functions, so that each starts only when its turn comes. Promises started
  // here would run at the same time and could reject before anything handles them.
  const refusals: [() => Promise<unknown>, string][] = [
    [() => signInAs('nobody@example.com'), 'UserNotFoundException'],
    [() => signInAs(accounts.legacy.email), 'UserNotFoundException'],
    [() => signInAs(accounts.consumer.email, 'Wrong#123'), 'NotAuthorizedException'],
    [() => signUp({ username: accounts.consumer.email, password: newPassword }), 'UsernameExistsException'],
    [() => signUp({ username: 'weak@example.com', password: 'weak' }), 'InvalidPasswordException'],
    [() => resetPassword({ username: 'nobody@example.com' }), 'UserNotFoundException'],
  ];
  for (const [attempt, name] of refusals) await assert.rejects(attempt, { name });
});

test('a user chooses a new password at the first sign-in', async () => {
  const { email } = accounts.newPassword;
  assert.equal((await signInAs(email)).nextStep.signInStep, 'CONFIRM_SIGN_IN_WITH_NEW_PASSWORD_REQUIRED');
  // A refused password must leave the challenge open: the next line answers it again without a new
  // sign-in.
  await assert.rejects(confirmSignIn({ challengeResponse: 'weak' }), { name: 'InvalidPasswordException' });
  assert.equal((await confirmSignIn({ challengeResponse: newPassword })).isSignedIn, true);

  await signOut();
  // Signing in afresh proves that the new password was saved, and not just accepted for the
  // session before.
  assert.equal((await signInAs(email, newPassword)).isSignedIn, true);
});

test('a user replaces a forgotten password with a code', async () => {
  const { email } = accounts.resetPassword;
  // Even the right password does not sign this user in until the reset is done.
  assert.equal((await signInAs(email)).nextStep.signInStep, 'RESET_PASSWORD');
  await resetPassword({ username: email });

  const choose = (confirmationCode: string) =>
    confirmResetPassword({ username: email, confirmationCode, newPassword });
  // A wrong code must not use up the real one, which is still accepted two lines further on.
  await assert.rejects(choose('wrong'), { name: 'CodeMismatchException' });
  const code = await lastCode(email);
  await choose(code);
  // A code works only once, so repeating it is refused as expired.
  await assert.rejects(choose(code), { name: 'ExpiredCodeException' });
  assert.equal((await signInAs(email, newPassword)).isSignedIn, true);
});

test('a signed-in user changes the password, knowing the old one', async () => {
  const { email } = accounts.newConsumer;
  await signInAs(email);
  // The user is signed in here, and still has to give the right old password.
  await assert.rejects(updatePassword({ oldPassword: 'Wrong#123', newPassword }), {
    name: 'NotAuthorizedException',
  });
  await updatePassword({ oldPassword: demoPassword, newPassword });
  await signOut();
  assert.equal((await signInAs(email, newPassword)).isSignedIn, true);
});

test('a sign-up is complete at once, or after its code for some addresses', async () => {
  assert.equal((await signUp({ username: 'a@example.com', password: newPassword })).isSignUpComplete, true);

  const username = 'confirm@example.com';
  // This address needs a code, unlike the one above. Until it is confirmed, a sign-in with the
  // right password leads back to the confirmation.
  assert.equal((await signUp({ username, password: newPassword })).isSignUpComplete, false);
  assert.equal((await signInAs(username, newPassword)).nextStep.signInStep, 'CONFIRM_SIGN_UP');
  await confirmSignUp({ username, confirmationCode: await lastCode(username) });
  assert.equal((await signInAs(username, newPassword)).isSignedIn, true);
});
