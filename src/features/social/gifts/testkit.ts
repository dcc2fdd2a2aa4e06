import type { SceneSource } from '../../../engine/scenes/source.ts';
import type { Module } from '../../../framework/feature.ts';
import { startModule } from '../../../framework/feature.ts';
import { GameServer, startGame } from '../../../framework/testkit.ts';
import { loginModes } from '../../../net/login-modes.ts';
import { IGameSession } from '../../../net/session.ts';
import { provide } from '../../../runtime/inject.ts';
import { IAppSettingsProvider, settingsInMemory } from '../../../runtime/settings.ts';
import type { StandIn } from '../../../stand-in/stand-in.ts';
import { userBonusStandIn } from '../../../store/user-bonuses/stand-in.ts';
import { friendsStandIn } from '../friends/stand-in.ts';
import giftScenes from './gifts.scene.ts';
import { giftCouponModule } from './module.ts';
import { giftStandIn } from './stand-in.ts';

/** The game server, as far as gifts need it. A second player in its world: `new GameServer(server)`. */
export const giftServer = (...more: readonly StandIn[]): GameServer =>
  new GameServer(friendsStandIn, giftStandIn, userBonusStandIn, ...more);

/** A player in the lobby who can send and collect gifts. */
export async function giftGame(server: GameServer, modules: readonly Module[] = [], drawn: readonly SceneSource[] = []) {
  const game = await startGame([], server, [...giftScenes, ...drawn]);
  const gameSession = { loginMode: loginModes.WEB_GUEST, userId: String(server.row.id), sessionId: '', clientType: 0 };
  const kept = new Map<string, string | undefined>();
  game.session.scope.add(
    provide(IAppSettingsProvider, () => settingsInMemory(kept)),
    provide(IGameSession, () => gameSession as IGameSession),
  );
  for (const module of [giftCouponModule, ...modules]) await startModule(game.session, module);
  return game;
}
