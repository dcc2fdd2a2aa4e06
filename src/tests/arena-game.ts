import { FeatureGameServer } from '../features/arena-games/kit/server.ts';
import { arenaGamesStandIn, type StandInArena } from '../features/arena-games/kit/stand-in.ts';
import { lifecycleStandIn } from '../features/shared/feature-lifecycle/stand-in.ts';
import { skipTutorial } from '../framework/tutorial/progress.ts';
import { switchFor } from '../stand-in/flags.ts';
import { listMachines } from '../stand-in/machines.ts';
import { operatorsStandIn } from '../stand-in/operators.ts';
import type { Player } from '../stand-in/player.ts';
import { paymentPageStandIn } from '../store/pages/stand-in.ts';
import type { Page, PlayableGame } from './random-play.ts';

listMachines([{ id: 7, level: 1 }]);

export interface ArenaGame extends PlayableGame {
  readonly opens?: (page: Page) => unknown;
  readonly moves: RegExp;
  /** The request that plays a move. */
  readonly plays: string;
  /** The next move wins; of an event that ends. */
  readonly almostWon?: { readonly given: (player: Player) => unknown; readonly move?: RegExp };
}

/** Whoever plays often knows how. */
export const explained =
  (tutorial: string, opens: (page: Page) => unknown, where: 'Local' | 'Remote' = 'Remote') =>
  async (page: Page) => {
    await skipTutorial(page.session, tutorial, where);
    return opens(page);
  };

/** One of those that take tokens, on the server that most of them share. */
export const withTokens = <S extends object>(
  flag: string,
  { giveTokens, takeToken, stateOf }: StandInArena<S>,
  hasPaid: (state: S) => boolean,
) => ({
  won(player: Player) {
    switchFor(player, { [flag]: true });
    giveTokens(player, 60);
  },
  isOver: (player: Player) => hasPaid(stateOf(player)),
  plays: FeatureGameServer.play.path,
  /** Leaves the player one token for this board. */
  lastToken: (state: object) => (player: Player) => {
    Object.assign(stateOf(player), state);
    for (let hasMore = true; hasMore;) hasMore = takeToken(player);
    giveTokens(player, 1);
  },
});
export const served = [arenaGamesStandIn, lifecycleStandIn, paymentPageStandIn, operatorsStandIn];
