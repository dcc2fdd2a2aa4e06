import { ConnectionLostPopup } from '../framework/popups/connection-lost.ts';
import { GenericErrorPopup } from '../framework/popups/generic-error.ts';
import { interrupt } from '../framework/screen/interrupt.ts';
import { Screen } from '../framework/screen/screen.ts';
import { type Host, perSession } from '../runtime/host.ts';
import { stillHere } from '../runtime/leaving.ts';
import { Category, logger } from '../runtime/log.ts';
import { CodeMissing, logEvent } from '../runtime/server.ts';
import { shared } from '../runtime/turns.ts';
import { restart } from './restart.ts';

const log = logger('Root', Category.APPLICATION);

const aboveAll = (host: Host) => host.at(host.get(Screen).errors);

/** Without the lobby the game can't go on. When the player has read why, everything begins from the start. */
export async function giveUp(session: Host, error: unknown): Promise<never> {
  await session.wait(stillHere());
  log.error('The game can not go on', error);
  const message = error instanceof Error ? error.message : String(error);
  logEvent(session, 'LOBBY_LOAD_ERROR', { error_message: message }, { isUrgent: true });
  await aboveAll(session).show(ConnectionLostPopup, { why: 'localConnectionError', close: false });
  return restart(session);
}

/** The player is on their way back to the lobby, and reads why. */
export function tellOfMachine(session: Host, error: unknown): void {
  if (error instanceof CodeMissing) tellOfMissingCode(session);
  else
    session.start(async (me) => {
      await me.wait(stillHere());
      await aboveAll(me).show(GenericErrorPopup, { line: 'machine_failed' });
    });
}

/** Only a new start brings code that has not come. The player decides whether it is worth one, and never during a spin. */
export function tellOfMissingCode(session: Host): void {
  session.start(session.get(offerRestart));
}
const offerRestart = perSession((session) =>
  shared(session, async (me) => {
    await me.wait(stillHere());
    const answer = await interrupt(me, { rank: 'recovery' }, (lobby) => lobby.show(ConnectionLostPopup, { why: 'missingCode' }));
    if (answer === 'OK') await restart(session);
  }),
);
