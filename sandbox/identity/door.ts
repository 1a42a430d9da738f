/*
 * Turns a request to the identity service into a method call on `world.identity`, and its result
 * or refusal into JSON.
 */
import type { Exchange } from '../exchange.ts';
import { readBody, sendJson } from '../http.ts';
import { Identity, Refusal } from './identity.ts';

type Operation = (input: unknown) => object;

const refuse = ({ response }: Exchange, { name, message }: Refusal) =>
  sendJson(response, 400, { __type: name, message });

/** Replies to requests to the identity service: each names one operation of `Identity`. */
export async function answerIdentity(exchange: Exchange): Promise<void> {
  const { request, response, world } = exchange;
  // The operation is the part after the last dot, so a target ending in ".InitiateAuth" gives
  // "InitiateAuth".
  const name = String(request.headers['x-amz-target']).split('.').at(-1) ?? '';
  // Only methods declared in the class itself count, which leaves out inherited ones such as
  // `toString`. The constructor is among them and has to be excluded by name.
  if (!Object.getOwnPropertyNames(Identity.prototype).includes(name) || name === 'constructor') {
    const message = `The sandbox has no operation ${name}. Add it to sandbox/identity/identity.ts.`;
    return refuse(exchange, new Refusal('UnknownOperationException', message));
  }
  const operation = world.identity[name as keyof Identity] as Operation;
  try {
    const input: unknown = JSON.parse((await readBody(request)).toString());
    // The method was taken off its object, so `call` has to give it back its `this`.
    sendJson(response, 200, operation.call(world.identity, input));
  } catch (failure) {
    // Only a `Refusal` is an answer for the client. Other failures, such as a body that is not
    // JSON, go on to the caller.
    if (!(failure instanceof Refusal)) throw failure;
    refuse(exchange, failure);
  }
}
