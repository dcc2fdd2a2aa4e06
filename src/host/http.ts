import { clientHeaders } from './editions.ts';
import { edition } from './environment.ts';

/** No answer came: the network has gone, or the server. */
export class NoAnswer extends Error {
  override name = 'NoAnswer';
}
/** The server has answered, but not with what was asked for. */
export class BadAnswer extends Error {
  override name = 'BadAnswer';
}

interface Wanted {
  /** So often more when the server says that it can't. */
  readonly retries?: number;
  readonly timeout?: number;
  /** Sent as JSON. */
  readonly post?: object;
}

/** What the server answers, read as JSON. */
export async function load(address: string, { retries = 0, timeout = 10_000, post }: Wanted = {}): Promise<unknown> {
  const request = post && { method: 'POST', body: JSON.stringify(post) };
  const headers = { ...clientHeaders[edition.platform], ...(post && { 'Content-Type': 'application/json' }) };
  const answer = await fetch(address, { ...request, headers, signal: AbortSignal.timeout(timeout) }).catch((error: Error) => {
    throw new NoAnswer(`${address} does not answer: ${error.message}`);
  });
  if (!answer.ok) {
    if (retries > 0) return load(address, { retries: retries - 1, timeout, ...(post && { post }) });
    throw new BadAnswer(`${address} answers with status ${answer.status} (${answer.headers.get('x-grn') ?? 'no trace'}).`);
  }
  return answer.json().catch((error: Error) => {
    throw new BadAnswer(`${address} answers with something that is no JSON: ${error.message}`);
  });
}

/** Whether anybody answers there. */
export const isOnline = (address: string): Promise<boolean> =>
  fetch(`${address}${address.includes('?') ? '&' : '?'}rand=${Math.floor(Math.random() * 65_536)}`, { method: 'HEAD' }).then(
    ({ ok, status }) => ok || status === 304,
    () => false,
  );
