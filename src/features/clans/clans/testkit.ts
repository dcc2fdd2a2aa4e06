import type { SceneSource } from '../../../engine/scenes/source.ts';
import { IFeatureProvider, type Module, startModule } from '../../../framework/feature.ts';
import { GameServer, startGame } from '../../../framework/testkit.ts';
import { IDeepLinks } from '../../../net/device.ts';
import { IGameSession } from '../../../net/session.ts';
import { provide } from '../../../runtime/inject.ts';
import { segments } from '../../../runtime/server/flags.ts';
import { Signal } from '../../../runtime/signal.ts';
import type { StandIn } from '../../../stand-in/stand-in.ts';
import { profileModule } from '../../social/profile/module.ts';
import { profileStandIn } from '../../social/profile/stand-in.ts';
import { clansModule } from './module.ts';
import { clanChestsStandIn, clansStandIn, clansStandIn2 } from './stand-in.ts';

/** The game server, as far as clans need it. A second player in its world: `new GameServer(server)`. */
export const clanServer = (...more: readonly StandIn[]): GameServer =>
  new GameServer(clansStandIn, clansStandIn2, clanChestsStandIn, profileStandIn, ...more);

/** A player in the lobby to whom clans are open, with the features that stand beside them. */
export async function clanGame(server: GameServer, drawn: readonly SceneSource[], ...beside: readonly Module[]) {
  server.change((player) => void (player.level = 100));
  const game = await startGame([profileModule], server, drawn);
  const userId = String(server.row.id);
  game.session.scope.add(
    provide(IGameSession, () => ({ userId }) as IGameSession),
    provide(IDeepLinks, () => new Signal<string>()),
  );
  const isSegmentIdEnabled = (segment: number) => segment !== segments.CLAN_UPDATE_VERSION;
  Object.assign(game.session.get(IFeatureProvider), { isSegmentIdEnabled });
  for (const module of [clansModule, ...beside]) await startModule(game.session, module);
  return { ...game, server, userId };
}
