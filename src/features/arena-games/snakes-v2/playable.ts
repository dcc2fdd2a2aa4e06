import { switchFor } from '../../../stand-in/flags.ts';
import { operatorsStandIn } from '../../../stand-in/operators.ts';
import { paymentPageStandIn } from '../../../store/pages/stand-in.ts';
import type { ArenaGame } from '../../../tests/arena-game.ts';
import { asks } from '../../../tests/random-play.ts';
import { BoardGameServer } from '../board-games/server.ts';
import { boardGamesStandIn } from '../board-games/stand-in.ts';
import { SnakesAndLadders } from './api.ts';
import galaxyScenes from './galaxy.scene.ts';
import { snakesV2 } from './module.ts';
import { snakesV2Rules } from './stand-in.ts';

export default {
  'snakes and ladders in a galaxy': {
    modules: [snakesV2],
    standIns: [boardGamesStandIn, paymentPageStandIn, operatorsStandIn],
    scenes: galaxyScenes,
    won(player) {
      switchFor(player, { SnakesV2: true });
      snakesV2Rules.giveDice(player, 60);
    },
    opens: asks(SnakesAndLadders.openArena, undefined),
    moves: /#rollBtn$/,
    stays: /sceneSnlV2Arena@/,
    plays: BoardGameServer.play.path,
    isOver: (player) => snakesV2Rules.stateOf(player).board > 0,
    almostWon: { given: (player) => void Object.assign(snakesV2Rules.stateOf(player), { position: 28 }) },
  },
} satisfies Record<string, ArenaGame>;
