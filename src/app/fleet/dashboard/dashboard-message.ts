/*
 * Turns the raw data of a window message into a typed request that a caller can switch on by its
 * "wants" field. Data that isn't a string with the prefix gives null, whereas a prefixed message
 * that can't be understood gives "nonsense" with a reason. Only the first query parameter decides
 * the kind of request.
 */
import { DASHBOARD_MESSAGE } from '../../core/constants/fleet';

const {
  SEPARATOR,
  PREFIX,
  QUERY_STRING_SEPARATOR,
  QUERY_PARAM_NAME_SEPARATOR,
  QUERY_PARAM_VALUES_SEPARATOR,
} = DASHBOARD_MESSAGE;

/** What a message of the fleet dashboard asks the client to do. */
export type DashboardMessage =
  | { readonly wants: 'page'; readonly path: string; readonly vehicleIds?: readonly number[] }
  | { readonly wants: 'avatar'; readonly avatarUrl: string }
  | { readonly wants: 'spinner' | 'scrolling'; readonly isOn: boolean }
  | { readonly wants: 'appointments' }
  | { readonly wants: 'nonsense'; readonly reason: string };

/**
 * Reads a message such as "webapp3__/fleet/vehicles?vehicleIds=12,15". Returns null for messages between other scripts
 * of the page.
 */
export function readDashboardMessage(data: unknown): DashboardMessage | null {
  if (typeof data !== 'string' || !data.includes(PREFIX)) return null;
  // Text before the separator is skipped. A second separator, as in "webapp3__/a__b", leaves "b"
  // in more, and the message is refused.
  const [, destination, ...more] = data.split(SEPARATOR);
  if (more.length > 0) return nonsense('Missing destination URL from Fleet Dashboard');

  const [path, query] = splitOnce(destination, QUERY_STRING_SEPARATOR);
  const [name, value] = splitOnce(query, QUERY_PARAM_NAME_SEPARATOR);
  switch (name) {
    case DASHBOARD_MESSAGE.NO_QS:
      return { wants: 'page', path };
    case 'vehicleIds':
      return { wants: 'page', path, vehicleIds: numbersIn(value) };
    case 'avatarUrl':
      return { wants: 'avatar', avatarUrl: value };
    case 'spinner':
      return { wants: 'spinner', isOn: value === 'true' };
    case 'scrollParent':
      return { wants: 'scrolling', isOn: value === 'true' };
    case 'refreshPage':
      return { wants: 'appointments' };
    default:
      return nonsense('Invalid query parameter in target URL');
  }
}

const nonsense = (reason: string): DashboardMessage => ({ wants: 'nonsense', reason });

/**
 * Splits at the first separator only, so "avatarUrl=/me?size=2&v=a=b" keeps everything after the
 * first "=" as its value. If the separator is missing, the slice starts past the end and the
 * second part is empty.
 */
function splitOnce(text: string, separator: string): readonly [string, string] {
  const [before] = text.split(separator, 1);
  return [before, text.slice(before.length + separator.length)];
}

/**
 * Parsing ignores leading spaces, and entries without a number are dropped: "12, 15,x" gives 12
 * and 15.
 */
const numbersIn = (list: string) =>
  list
    .split(QUERY_PARAM_VALUES_SEPARATOR)
    .map((text) => Number.parseInt(text, 10))
    .filter((id) => !Number.isNaN(id));
