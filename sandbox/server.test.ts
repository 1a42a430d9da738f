/*
 * Sends real HTTP and WebSocket requests to a sandbox that runs in the same process, and checks
 * what comes back. Most tests make their tokens directly instead of signing in, so a failure
 * points at the door under test. All tests share one server, and requests without a cookie share
 * one visitor, so what a test changes there stays for the tests after it.
 */
import assert from 'node:assert/strict';
import { test } from 'node:test';
import { AwsClient } from 'aws4fetch';
import { WebSocket } from 'ws';
import { accounts, demoPassword } from './accounts.ts';
import { bearer, client, host, post } from './server.testing.ts';
import { passwordToken, seconds, sessionToken, signToken } from './tokens.ts';

const consumer = bearer(sessionToken(accounts.consumer));

test('the backend answers a path only for the right credentials', async () => {
  const { userId, email } = accounts.consumer;
  const identity = { iss: 'identity', userid: userId } as const;
  // The expiry lies a minute ahead, so that the id token below can't be refused for its age.
  const fresh = { exp: seconds() + 60 };
  // Each row holds a label, a path, the authorization, the expected status and sometimes extra
  // headers. The foreign token keeps its length, because four characters of the signature are
  // replaced by four others, so it is the comparison of signatures that has to refuse it.
  const cases: [string, string, string, number, Record<string, string>?][] = [
    ['the client', '/user/getapplicationconstants', client, 200],
    ['another client', '/user/getapplicationconstants', `Basic ${btoa('someone:else')}`, 401],
    ['a user in place of the client', '/user/getapplicationconstants', consumer, 401],
    ['nobody', '/user/getcontacts', '', 401],
    ['the client in place of a user', '/user/getcontacts', client, 401],
    ['a user', '/user/getcontacts', consumer, 200],
    ['an expired token', '/user/getcontacts', bearer(signToken({ ...identity, exp: seconds() - 1 })), 401],
    ['a foreign token', '/user/getcontacts', `${consumer.slice(0, -4)}AAAA`, 401],
    ['an id token', '/user/getcontacts', bearer(signToken({ ...identity, ...fresh, aud: 'client' })), 401],
    ['a link token', '/user/getcontacts', bearer(passwordToken(email)), 401],
    [
      'a backend token said to be the identity service’s',
      '/user/getcontacts',
      consumer,
      401,
      { cognito_sso: 'true' },
    ],
    ['a user in place of an administrator', '/user/getaccounts', consumer, 401],
    ['an administrator', '/user/getaccounts', bearer(sessionToken(accounts.administrator)), 200],
    [
      'an account that is not activated',
      '/user/getcontacts',
      bearer(sessionToken(accounts.notActivated)),
      420,
    ],
  ];
  // The label is the message of the assertion, since otherwise a failure would show two numbers
  // but not the row.
  for (const [who, path, authorization, status, headers] of cases) {
    assert.equal((await post(path, {}, authorization, headers)).status, status, who);
  }

  const unknown = await post('/user/nosuchpath', {}, client);
  assert.equal(unknown.status, 404);
  assert.match(String(unknown.body['message']), /\/user\/nosuchpath/);
});

test("a visitor's changes are invisible to other visitors", async () => {
  const count = async (visitor: string) => {
    const reply = await post('/user/getlocations', {}, consumer, { cookie: `sandbox=${visitor}` });
    return (reply.body['locations'] as unknown[]).length;
  };
  const before = await count('one');
  const added = { address: '7 New Street', zip: '98101' };
  await post('/user/addlocation', added, consumer, { cookie: 'sandbox=one' });
  // Visitor "two" is first seen here, after the change. Its count equals the earlier one only if
  // new visitors start from records that the addition has not touched.
  assert.deepEqual([await count('one'), await count('two')], [before + 1, before]);
});

test('a user who has chosen a password with a link signs in with it', async () => {
  const { email: username } = accounts.notActivated;
  // The token of the link is not a session: it is exchanged here for the token that authorizes the
  // next request.
  const link = await post('/user/login', { token: passwordToken(username), tokenType: 'reset' }, client);
  const password = 'Chosen#123';
  await post('/user/resetlogin', { username, password }, bearer(String(link.body['token'])));

  const signIn = (typed: string) => post('/user/login', { username, password: typed }, client);
  // The refusal is read from the response code in the body, not from the HTTP status. The old
  // password has to stop working as soon as the new one is set.
  assert.equal((await signIn(demoPassword)).body['responseCode'], 203);
  const session = bearer(String((await signIn(password)).body['token']));
  assert.equal((await post('/user/getcontacts', {}, session)).status, 200);

  // A lifetime of -1 puts the expiry one second into the past, while the signature stays valid.
  const expired = { token: passwordToken(username, -1), tokenType: 'reset' };
  assert.equal((await post('/user/login', expired, client)).body['responseCode'], 202);
});

test('the photo store shows a photo only for a signed link', async () => {
  const store = new AwsClient({
    accessKeyId: 'id',
    secretAccessKey: 'secret',
    region: 'us-west-2',
    service: 's3',
  });
  const address = `http://${host}/sandbox/photos/bucket/2026/0305/photo.jpeg`;
  assert.equal((await store.fetch(address, { method: 'PUT', body: 'picture' })).status, 200);

  // The photo exists by now, so the 403 can only come from the lack of a signature.
  assert.equal((await fetch(address)).status, 403);
  // This puts the signature into the address instead of the headers, so that a plain fetch can use
  // the link.
  const link = await store.sign(address, { aws: { signQuery: true } });
  assert.equal(await (await fetch(link.url)).text(), 'picture');
});

test('a look-up of vehicles ends its subscription', async () => {
  const socket = new WebSocket(`ws://${host}/sandbox/vehicles`);
  // Takes only the next message, so it has to be called before that message can arrive.
  const reply = () =>
    new Promise((resolve) => socket.once('message', (data) => resolve(JSON.parse(String(data)))));
  await new Promise((resolve) => socket.once('open', resolve));

  const event = { name: 'user.bulkVehicleLookup', params: { socketEventIdentifier: 'abc' } };
  socket.send(JSON.stringify({ action: 'subscribe', event, token: sessionToken(accounts.consumer) }));
  assert.deepEqual(await reply(), { response: 'subscribed' });

  // The listener is set before the look-up is posted, because the message may arrive before the
  // HTTP reply does. A later listener would miss it and the test would wait forever.
  const ended = reply();
  await post('/user/lookupvehicles', { vehicles: [], socketEventIdentifier: 'abc' }, consumer);
  assert.deepEqual(await ended, { response: 'unsubscribed' });
  socket.close();
});
