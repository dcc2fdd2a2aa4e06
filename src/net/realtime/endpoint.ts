import { anyOf } from '../../runtime/base/abort.ts';
import { queryOf } from '../../runtime/base/uri.ts';
import type { Life } from '../../runtime/life.ts';
import { Category, logger } from '../../runtime/log.ts';
import { type Field, must, reader, text } from '../../runtime/record.ts';

const log = logger('Authorization', Category.MESSAGING);

/** Both transports start from the same address, and the ticket is renewed there, too. */
const address: Field<string> = (raw, at) => must(text)(raw, at).replace(/^ws/i, 'http').replace(/\/$/, '');

/** What a matcher answers: where to connect, and with which ticket. */
export const Match = { address, token: must(text), destination: must(text) };

export interface Endpoint {
  readonly address: string;
  readonly token: string;
  readonly destination: string;
  /** Below the address; there an old ticket is changed for a new one. */
  readonly authPath: string;
  readonly clientInfo?: ClientInfo;
  readonly extraParams?: Readonly<Record<string, string>>;
}

/** Tells the server who is calling. */
export interface ClientInfo {
  readonly version: string;
  readonly runtime: string;
  readonly osName: string;
  readonly osVersion: string;
  readonly browser?: string | undefined;
}
const veltraneVersion = '1.0.0';

const clientInfoText = ({ version, runtime, osName, osVersion, browser = 'not applicable' }: ClientInfo): string =>
  `RQX Client SDK. Version ${version}. Veltrane version ${veltraneVersion} ` +
  `[runtime="${runtime}", osName="${osName}", osVersion="${osVersion}", browser="${browser}"]`;

export function addressOf({ address, token, clientInfo, extraParams }: Endpoint, path: string): string {
  const query = queryOf(Object.entries({ token, ...(clientInfo && { client: clientInfoText(clientInfo) }), ...extraParams }));
  return `${address}${path}?${query}`;
}

/** The server no longer knows the ticket; only a new match helps. */
export class TicketRefused extends Error {
  override name = 'TicketRefused';
}

const http = { timeoutMs: 10_000, retriesCount: 3, retryDelayMs: 200 };
const Prolonged = reader({ token: must(text) });

/** The same endpoint with a new ticket. */
export async function prolongSession(life: Life, endpoint: Endpoint): Promise<Endpoint> {
  const failures: unknown[] = [];
  for (;;) {
    try {
      return { ...endpoint, ...(await life.wait(newTicket(life, endpoint))) };
    } catch (error) {
      if (life.ended || error instanceof TicketRefused) throw error;
      if (failures.push(error) === http.retriesCount)
        throw new AggregateError(failures, 'The session could not be prolonged', { cause: error });
      log.debug('Asking again for a new ticket', error);
      await life.delay(http.retryDelayMs);
    }
  }
}

async function newTicket(life: Life, { address, authPath, token }: Endpoint) {
  const either = anyOf(life.signal, AbortSignal.timeout(http.timeoutMs));
  try {
    const answer = await fetch(address + authPath, {
      method: 'POST',
      headers: { 'content-type': 'application/json' },
      body: JSON.stringify({ token }),
      signal: either.signal,
    });
    if (answer.status === 401) throw new TicketRefused('The realtime server does not know the ticket');
    if (!answer.ok) throw new Error(`A new ticket was refused with status ${answer.status}`);
    return Prolonged(await answer.json(), authPath);
  } finally {
    either.abort();
  }
}
