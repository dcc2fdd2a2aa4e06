import { answer } from '../../../runtime/bus.ts';
import { segments } from '../../../runtime/server/flags.ts';
import { switchFor } from '../../../stand-in/flags.ts';
import { operatorsStandIn } from '../../../stand-in/operators.ts';
import { paymentPageStandIn } from '../../../store/pages/stand-in.ts';
import type { ArenaGame } from '../../../tests/arena-game.ts';
import { Boosters } from '../../shared/boosters/api.ts';
import { boardGamesStandIn } from '../board-games/stand-in.ts';
import { openBoard } from './entrance.ts';
import { snakesAndLadders } from './module.ts';
import palaceScenes from './palace.scene.ts';
import { SnakesServer } from './server.ts';
import { snakesRules, snakesStandIn } from './stand-in.ts';

export default {
  'snakes and ladders': {
    modules: [snakesAndLadders],
    standIns: [boardGamesStandIn, snakesStandIn, paymentPageStandIn, operatorsStandIn],
    scenes: palaceScenes,
    won(player) {
      switchFor(player, { [segments.SNAKES_AND_LADDERS]: true });
      snakesRules.giveDice(player, 80);
    },
    opens({ session }) {
      answer(Boosters, { getActiveBoosters: () => ({}) })(session);
      return openBoard(session);
    },
    moves: /#moveBtn$/,
    stays: /sceneBoard@|ProgressionMap/,
    plays: SnakesServer.roll.path,
    isOver: (player) => snakesRules.stateOf(player).board > 0,
    almostWon: { given: (player) => void Object.assign(snakesRules.stateOf(player), { position: 28 }) },
  },
} satisfies Record<string, ArenaGame>;
