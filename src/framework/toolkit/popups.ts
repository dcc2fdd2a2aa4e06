import type { BusRequest } from '../../runtime/bus.ts';
import type { Host } from '../../runtime/host.ts';
import { Category, logger } from '../../runtime/log.ts';
import { Unreachable } from '../../runtime/server.ts';
import { orTellFailure, troubleOf } from '../popups/busy.ts';
import { ConnectionLostPopup } from '../popups/connection-lost.ts';
import { GenericErrorPopup } from '../popups/generic-error.ts';
import { GenericPopup, type Message } from '../popups/generic.ts';
import { aboveAll } from '../screen/place.ts';

const log = logger('FeatureToolkit', Category.FEATURE);

/** Like `host.show(GenericPopup, …)`, but all that is no button counts as closed. */
export const showGenericPopupForResult = async (host: Host, message: Message) => (await host.show(GenericPopup, message)) ?? 'CLOSE_BUTTON';

/** Tells the player that something has failed. `title` and `line` are keys of texts. */
export async function showErrorPopup(host: Host, { err, ...texts }: { err?: unknown; title?: string; line?: string } = {}): Promise<void> {
  if (err !== undefined) log.error('Error popup triggered', err);
  await host.attempt(host.show(GenericErrorPopup, { ...troubleOf(err), ...texts })); // one that can't be shown must not be the next error
}

const showConnectionLostError = (host: Host): Promise<unknown> =>
  host.attempt(host.show(ConnectionLostPopup, { why: 'genericError', close: false }));

/** The popup that fits the error: a lost connection has its own. */
export const routeErrorPopup = (host: Host, error?: unknown): Promise<unknown> =>
  error instanceof Error && error.constructor === Unreachable ? showConnectionLostError(host) : showErrorPopup(host, troubleOf(error));

/** Awaits what the player waits for. A failure is told to them, above all that is open, and gives nothing. */
export const orErrorPopup = <R>(host: Host, work: Promise<R>): Promise<R | undefined> =>
  orTellFailure(host, work, (_, error) => routeErrorPopup(aboveAll(host), error));

const retryMs = 250;

/** For a feature that may be starting just now: without an answer it is asked once more. */
export async function requestWithRetry<A, R>(host: Host, request: BusRequest<A, R | undefined>, args: A): Promise<R | undefined> {
  const first = await host.wait(request.ask(host, args));
  if (first !== undefined) return first;
  await host.delay(retryMs);
  return host.wait(request.ask(host, args));
}
