import { SkuId } from '../../../runtime/server/kinds.ts';
import { switchFor } from '../../../stand-in/flags.ts';
import { grant, item } from '../../../stand-in/inventory.ts';
import { operatorsStandIn } from '../../../stand-in/operators.ts';
import { paymentPageStandIn } from '../../../store/pages/stand-in.ts';
import type { ArenaGame } from '../../../tests/arena-game.ts';
import { openArena as openRink } from './arena.ts';
import { rollerWins } from './module.ts';
import rinkScenes from './rink.scene.ts';
import { RollerWinsServer } from './server.ts';
import { boardOf, rollerWinsStandIn } from './stand-in.ts';

export default {
  'roller board': {
    modules: [rollerWins],
    standIns: [rollerWinsStandIn, paymentPageStandIn, operatorsStandIn],
    scenes: rinkScenes,
    won(player) {
      switchFor(player, { RollerWins: true });
      grant(player, [item(SkuId.ROLLER_WINS_GAME, 1)]);
    },
    opens: ({ session }) => openRink(session),
    moves: /#rollBtn$/,
    plays: RollerWinsServer.play.path,
    isOver: (player) => boardOf(player) === undefined,
    almostWon: { given: () => {} }, // each throw wins something
  },
} satisfies Record<string, ArenaGame>;
