/*
 * Computes the server's side of an SRP sign-in, in which the client proves that it knows the
 * password without sending it. startProof makes the salt and the public value for the client, and
 * the verify that it returns keeps the matching secrets until the signature arrives.
 */
import { createHash, createHmac, getDiffieHellman, randomBytes, timingSafeEqual } from 'node:crypto';

/** The server's half of a secure remote password proof, as the identity service's client expects it. */

const N = BigInt(`0x${getDiffieHellman('modp15').getPrime('hex')}`);
const g = 2n;

const toHex = (bytes: Buffer | string) => (typeof bytes === 'string' ? bytes : bytes.toString('hex'));

/**
 * Writes a number with an even count of digits and 0 as its first bit, so that it can't be taken for a negative one.
 */
function padded(value: bigint): string {
  const hex = value.toString(16);
  // Buffer.from reads hex in pairs, so 5 becomes "05". 0x80 is even already but starts with a 1
  // bit, and becomes "0080".
  const even = hex.length % 2 ? `0${hex}` : hex;
  return /^[89a-f]/.test(even) ? `00${even}` : even;
}

/**
 * Text parts must be hex with an even count of digits, or the bytes of later parts would shift.
 */
const hash = (...parts: (Buffer | string)[]): string =>
  createHash('sha256')
    .update(Buffer.from(parts.map(toHex).join(''), 'hex'))
    .digest('hex');

const number = (hex: string) => BigInt(`0x${hex}`);

const random = () => number(randomBytes(32).toString('hex'));

/**
 * Squares and multiplies, one round per bit of the exponent. For 3 to the 5th, binary 101, it
 * takes the factors 3 and 81 and skips 9, which gives 243.
 */
function power(base: bigint, exponent: bigint): bigint {
  let result = 1n;
  let factor = base % N;
  for (let rest = exponent; rest > 0n; rest >>= 1n) {
    if (rest & 1n) result = (result * factor) % N;
    factor = (factor * factor) % N;
  }
  return result;
}

const k = number(hash(padded(N), padded(g)));

export interface Proof {
  readonly salt: string;
  readonly publicValue: string;
  /** Returns whether the signature was made with the password. */
  verify(signature: string, ...signed: (string | Buffer)[]): boolean;
}

export function startProof(identity: string, password: string, clientPublicValue: string): Proof {
  const A = number(clientPublicValue);
  const salt = random();
  const identityHash = createHash('sha256').update(`${identity}:${password}`).digest('hex');
  const verifier = power(g, number(hash(padded(salt), identityHash)));
  const b = random();
  const B = (k * verifier + power(g, b)) % N;

  return {
    salt: salt.toString(16),
    publicValue: B.toString(16),
    verify(signature, ...signed) {
      // Such a value would make the secret 0 for every password, and the signature would prove
      // nothing.
      if (A % N === 0n) return false;
      const u = number(hash(padded(A), padded(B)));
      const secret = power(A * power(verifier, u), b);
      const derived = createHmac('sha256', Buffer.from(padded(u), 'hex'))
        .update(Buffer.from(padded(secret), 'hex'))
        .digest();
      const sessionKey = createHmac('sha256', derived)
        .update('Caldera Derived Key\x01')
        .digest()
        .subarray(0, 16);
      const expected = createHmac('sha256', sessionKey);
      for (const part of signed) expected.update(part);
      const given = Buffer.from(signature, 'base64');
      const wanted = expected.digest();
      // timingSafeEqual throws when the lengths differ, so they are compared first.
      return given.length === wanted.length && timingSafeEqual(given, wanted);
    },
  };
}
