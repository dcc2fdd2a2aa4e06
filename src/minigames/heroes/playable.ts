import { heldMiniGames, miniGamesStandIn } from '../../bonus/one-click/stand-in.ts';
import { range } from '../../runtime/numbers.ts';
import { item } from '../../stand-in/inventory.ts';
import { type MiniGame, spin } from '../../tests/mini-game.ts';
import heroesScenes from './heroes.scene.ts';
import { heroesMiniGamesModule } from './module.ts';
import { heroGameTypes } from './server.ts';
import { spinsBetweenGames } from './stand-in.ts';

export default {
  'lion and wolf': {
    modules: [heroesMiniGamesModule],
    standIns: [miniGamesStandIn],
    scenes: heroesScenes,
    won: (player) => range(2 * spinsBetweenGames).forEach(() => spin(player, 664)),
    isOver: (player) => heldMiniGames(player).length === 0,
    /** The wolf has cards only. */
    prizes: (player) =>
      heldMiniGames(player, heroGameTypes.LION).flatMap(({ wedges }) =>
        wedges.map(({ rewards }) => rewards.map(({ info: { skuId, skuValue } }) => item(skuId, skuValue))),
      ),
  },
} satisfies Record<string, MiniGame>;
