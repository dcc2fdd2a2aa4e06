import { hasFlag } from '../../framework/feature.ts';
import type { Host } from '../../runtime/host.ts';
import { segments } from '../../runtime/server/flags.ts';
import { wallet } from '../../runtime/wallet.ts';
import { Lobby } from '../api.ts';
import { games } from '../catalogue/catalogue.ts';
import { noteLaunch, tellLevel } from './launch.ts';

/** The machine that a link asks for, if it is open to the player. Otherwise they land in the lobby. */
export async function follow(session: Host, machine: number | undefined): Promise<number | undefined> {
  const game = machine === undefined ? undefined : session.get(games).getById(machine);
  if (!game) return undefined;
  if (game.isUnlocked(session.get(wallet).status.level)) {
    if (!game.canOpen) return undefined;
    noteLaunch(session, { machineId: game.gameId, launchSource: 'DEEP_LINK' });
    return machine;
  }
  if (hasFlag(session, segments.COLLECTIBLESFTUE))
    session.start(async (me) => {
      await me.next(Lobby.opened);
      await tellLevel(me, game);
    });
  return undefined;
}
