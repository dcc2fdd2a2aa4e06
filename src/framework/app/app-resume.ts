import { Game } from '../../engine/game/game.ts';
import { type Host, perSession } from '../../runtime/host.ts';
import { Category, logger } from '../../runtime/log.ts';
import { latest } from '../../runtime/turns.ts';

const log = logger('AppResume', Category.APPLICATION);

/** Milliseconds within which the system has taken the screen, if it does so at all. */
const leaveMs = 600;

/** A new wait ends the one before, so that only the last caller goes on. */
const resumeWaits = perSession((session) =>
  latest(session, async (me) => {
    const game = me.get(Game);
    log.trace(game.gameState === 'Running' ? 'App is running' : 'App is not running, wait when OnResume will be called');
    while (game.gameState !== 'Running') await me.delay(200);
    return true;
  }),
);

/** True once the game is in front again. */
const waitForAppResume = async (host: Host): Promise<boolean> => (await host.wait(host.get(resumeWaits)())) ?? false;

/** Lasts until the player is back from a page of the system's settings. */
export async function visitSystemSettings(host: Host, open: () => unknown): Promise<boolean> {
  await open();
  await host.delay(leaveMs);
  return waitForAppResume(host);
}
