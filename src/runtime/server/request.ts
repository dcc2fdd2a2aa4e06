/** How a call is written as an HTTP request. */

import { queryOf } from '../base/uri.ts';
import { lenient, list, text } from '../record.ts';
import { type Call, type IdNames, Refused } from '../server.ts';

export interface SessionIds {
  readonly userId: string;
  readonly sessionId: string;
  /** As the platform of the login knows the player. */
  readonly userSnId?: string;
}

export interface Sender {
  readonly config: Readonly<Record<string, unknown>>;
  /** Who asks; without it the calls are for everybody. The id changes when the player logs in again. */
  readonly session?: SessionIds;
  /** Go with every request, except to the hosts of plain files. */
  readonly headers?: Readonly<Record<string, string>>;
}

type Fields = Readonly<Record<string, unknown>>;

const idFields: Readonly<Record<IdNames, (session: SessionIds) => Fields>> = {
  camel: ({ userId, sessionId }) => ({ userId, sessionId }),
  underscore: ({ userId, sessionId }) => ({ user_id: userId, session_id: sessionId }),
  both: ({ userId, sessionId }) => ({ userId, sessionId, user_id: userId, session_id: sessionId }),
  mixed: ({ userId, sessionId }) => ({ user_id: userId, sessionId }),
  none: () => ({}),
};
const hosts = lenient(list(text));
const form = 'application/x-www-form-urlencoded';
const placeholder = /\{(\w+)\}/g;

/** Hosts of plain files need not know who asks, and their answers may be old. */
export const isForFiles = ({ config }: Sender, address: string): boolean =>
  hosts(config['CDN_HOSTS'])?.some((host) => host !== '' && address.includes(host)) ?? false;

export function requestFor(call: Call, sender: Sender, signal: AbortSignal): Request {
  const { config, session, headers: common = {} } = sender;
  const { http, envelope, isInQuery = http === 'GET', ids = envelope === 'MAIN' ? 'underscore' : 'camel' } = call;
  if (Array.isArray(call.args)) throw new Error(`${call.path} has a list for its arguments. Declare them as { wholeBody: list(…) }.`);
  const { wholeBody, ...args } = call.args as Record<string, unknown>;
  const address = addressOf(call, config);
  for (const [, name] of call.path.matchAll(placeholder)) delete args[name!];

  const isFile = isForFiles(sender, address.href);
  const asker = isFile || call.isSessionLess ? undefined : session;
  const fields = { ...(asker && idFields[ids](asker)), ...(asker && call.withUserSnId && { userSnId: asker.userSnId }), ...args };
  const headers = { ...(!isFile && common), ...(asker && ids === 'none' && { 'X-Session-Id': asker.sessionId }) };
  const init = { method: http, headers, signal, ...(call.withoutCache && { cache: 'no-store' as const }) };
  const typed = (type: string) => ({ ...init, headers: { ...headers, 'content-type': type } });
  const withBody = (type: string, body: string) => new Request(address, { ...typed(type), body });

  if (isInQuery || wholeBody !== undefined) {
    for (const [name, value] of pairsOf(fields)) address.searchParams.set(name, value);
    if (wholeBody !== undefined) return withBody('application/json', JSON.stringify(wholeBody));
    // Some services want the type of a form even where all its fields are in the query.
    return new Request(address, call.isForm ? typed(form) : init);
  }
  return call.isForm ? withBody(form, queryOf(pairsOf(fields))) : withBody('application/json', JSON.stringify(fields));
}

/** The service's address, then the path, with one slash between them whichever of the two brings it. */
function addressOf({ base, path, args }: Call, config: Sender['config']): URL {
  const service = config[base];
  // Not every game has every service: one without an address says no, like one that doesn't know the path. Its status is 0, as nobody was asked.
  if (!service || typeof service !== 'string') throw new Refused(path, 0, 0, `the configuration has no address under "${base}"`);
  const filled = path.replace(placeholder, (_, name: string) => {
    const value = String((args as Fields)[name] ?? '');
    if (/^\.{0,2}$/.test(value)) throw new Error(`${path} cannot have "${value}" for its ${name}.`);
    return encodeURIComponent(value);
  });
  return new URL(filled ? `${service.replace(/\/$/, '')}/${filled.replace(/^\//, '')}` : service);
}

/** Records and lists are written as JSON; what has no value is left out. */
const pairsOf = (fields: Fields): [string, string][] =>
  Object.entries(fields)
    .filter(([, value]) => value !== undefined && value !== null)
    .map(([name, value]) => [name, typeof value === 'object' ? JSON.stringify(value) : String(value)]);
