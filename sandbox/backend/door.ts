import { RESPONSE_CODE } from '../../src/app/core/constants/response-code.ts';
import { ACCOUNT_STATUS } from '../../src/app/core/constants/users.ts';
import { ownValue } from '../../src/app/core/utilities/records.ts';
import type { Exchange } from '../exchange.ts';
import { readBody, send, sendJson } from '../http.ts';
import { linkAudience, readValidToken } from '../tokens.ts';
import type { World } from '../world.ts';
import type { Credentials } from './operation.ts';
import { Pdf } from './operation.ts';
import { operations } from './operations.ts';
import { writePdf } from './pdf.ts';
import type { User } from './record-types.ts';

const clientCredentials = `Basic ${Buffer.from('sandbox-client:sandbox-client').toString('base64')}`;

/** Returns who sent the request: the client itself, a user, or null if the credentials are unknown. */
function caller({ request, world }: Exchange): 'client' | User | null {
  const { authorization = '', cognito_sso: fromIdentity } = request.headers;
  if (authorization === clientCredentials) return 'client';
  const claims = readValidToken(authorization.replace('Bearer ', ''));
  // An id token, or a link that has not been exchanged for a session, has another audience.
  if (!claims || (claims.aud && claims.aud !== linkAudience)) return null;
  // The header says which service made the token, and then only tokens of that service are accepted.
  if (fromIdentity === 'true' && claims.iss !== 'identity') return null;
  const userId = claims.userid ?? world.logins.known(claims.sub ?? '')?.userId;
  return world.records.users.get(Number(userId)) ?? null;
}

function isAllowed(wanted: Credentials, from: 'client' | User, world: World): boolean {
  if (wanted === 'any of them') return true;
  if (wanted === 'client' || from === 'client') return wanted === from;
  return wanted === 'user' || world.logins.find(({ userId }) => userId === from.id)?.overlord === true;
}

/** Replies to requests to the backend, both that of migrated organisations and that of all others. */
export async function answerBackend(exchange: Exchange): Promise<void> {
  const { request, response, url, world } = exchange;
  const path = url.pathname.replace(/^\/sandbox\/\w+/, '') as `/${string}`;
  const operation = ownValue(operations, path);
  if (!operation) {
    const message = `The sandbox does not answer ${path} yet. Add it to a file in sandbox/backend.`;
    console.error(message);
    return sendJson(response, 404, { responseCode: RESPONSE_CODE.UNEXPECTED_ERROR, message });
  }

  const from = caller(exchange);
  if (!from || !isAllowed(operation.credentials, from, world)) {
    const message = `${path} wants the credentials of: ${operation.credentials}`;
    return sendJson(response, 401, { responseCode: RESPONSE_CODE.ACCESS_DENIED, message });
  }
  if (from !== 'client' && from.status === ACCOUNT_STATUS.TEMPORARY && !path.endsWith('/resetlogin')) {
    const message = 'The account has to be activated first.';
    return sendJson(response, 420, { responseCode: RESPONSE_CODE.ACCESS_DENIED, message });
  }

  const body = JSON.parse((await readBody(request)).toString() || '{}') as never;
  const user = (from === 'client' ? undefined : from) as User;
  const answer = operation.answer(body, { world, records: world.records, user });
  if (answer instanceof Pdf) return send(response, 200, 'application/pdf', writePdf(answer));
  sendJson(response, 200, answer);
}
