/** The server's no, in the player's words. */

import { tellFailure } from '../../../framework/popups/busy.ts';
import { GenericErrorPopup, troubles } from '../../../framework/popups/generic-error.ts';
import { GenericPopup, type Message } from '../../../framework/popups/generic.ts';
import { covered } from '../../../framework/popups/waiting.ts';
import type { Host } from '../../../runtime/host.ts';
import { isRefusal } from '../../../runtime/server.ts';
import { words } from '../../../runtime/words.ts';
import { type ClanError, clanErrors } from './server.ts';

export const refusalOf = (host: Host, error: ClanError): Message => ({
  title: words(host, 'clans_title'),
  lines: [words(host, `clans_error_${error}`)],
  picture: 'ui/shield',
  buttons: [words(host, 'popups_btnName_Ok')],
});

const errorWith = (code: number) => (Object.keys(clanErrors) as ClanError[]).find((name) => clanErrors[name] === code);

export async function showRefusal(host: Host, code: number): Promise<void> {
  const error = errorWith(code);
  await (error ? host.show(GenericPopup, refusalOf(host, error)) : host.show(GenericErrorPopup, troubles.refused));
}

/** Asks the server for something that it may refuse. The player then reads why, and there is no answer. */
export async function orRefused<R>(host: Host, work: (me: Host) => Promise<R>): Promise<R | undefined> {
  try {
    return await covered(host, work);
  } catch (error) {
    if (host.ended) throw error;
    const isNo = isRefusal(error);
    if (!isNo || !errorWith(error.code)) host.report(error);
    await (isNo ? showRefusal(host, error.code) : tellFailure(host, error));
    return undefined;
  }
}
