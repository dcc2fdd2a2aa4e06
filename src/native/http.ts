import { withQuery } from '../runtime/base/uri.ts';
import { clientHeader } from './client-type.ts';

/** No answer came: the network has gone, or the server. */
export class NoAnswer extends Error {
  override name = 'NoAnswer';
}
/** The server has answered, but not with what was asked for. */
export class BadAnswer extends Error {
  override name = 'BadAnswer';
  /** It has refused, with this. */
  status?: number;
  response?: string;
}

interface Wanted {
  /** So often more when the server says that it can't. */
  readonly retries?: number;
  readonly timeout?: number;
  /** Without the header that names the kind of client, about which a browser would first have to ask the server. */
  readonly isAnonymous?: boolean;
  /** Caches on the way may keep it until the next full hour only. */
  readonly isFresh?: boolean;
}

const getNoCacheId = () => new Date().setMinutes(0, 0, 0);

/** What the server answers, read as JSON. */
export async function load(address: string, wanted: Wanted = {}): Promise<unknown> {
  const { retries = 0, timeout = 10_000, isAnonymous, isFresh } = wanted;
  const answer = await fetch(isFresh ? withQuery(address, `cache=${getNoCacheId()}`) : address, {
    headers: isAnonymous ? {} : clientHeader(),
    signal: AbortSignal.timeout(timeout),
  }).catch(silence);
  const { status } = answer;
  const response = await answer.text().catch(silence);
  if (status >= 400) {
    if (retries > 0) return load(address, { ...wanted, retries: retries - 1 });
    const why = `Unable to load json. X-Grn: ${answer.headers.get('x-grn')}, Status: ${status}, Url: ${address}`;
    throw Object.assign(new BadAnswer(why), { status, response });
  }
  try {
    return JSON.parse(response);
  } catch (error) {
    throw new BadAnswer(`${address} answers with something that is no JSON: ${(error as Error).message}`);
  }

  function silence({ message }: Error): never {
    throw new NoAnswer(`Unable to load json. Network error: ${message}, Url: ${address}`);
  }
}

/** Posts JSON, and gives the JSON that comes back. Its errors go to analytics, so they don't name the address. */
export async function sendHttpRequest(address: string, body: object): Promise<unknown> {
  const answer = await fetch(address, {
    method: 'POST',
    headers: { 'Content-Type': 'application/json' },
    body: JSON.stringify(body),
    signal: AbortSignal.timeout(10_000),
  }).catch(({ errorCode }: { readonly errorCode?: number }) => {
    throw new NoAnswer(`HttpRequest error. ErrorCode: ${errorCode}`);
  });
  if (answer.status < 200 || answer.status >= 400) throw new BadAnswer(`HttpRequest failed. Status: ${answer.status}`);
  return JSON.parse(await answer.text());
}

/** Whether anybody answers there. */
export const isOnline = (address: string): Promise<boolean> =>
  fetch(withQuery(address, `rand=${Math.floor(Math.random() * 65_536)}`), { method: 'HEAD' }).then(
    ({ ok, status }) => ok || status === 304,
    () => false,
  );
