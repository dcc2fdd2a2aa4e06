import { SkuId } from '../../../runtime/server/kinds.ts';
import { switchFor } from '../../../stand-in/flags.ts';
import { grant, item } from '../../../stand-in/inventory.ts';
import { operatorsStandIn } from '../../../stand-in/operators.ts';
import type { Player } from '../../../stand-in/player.ts';
import { paymentPageStandIn } from '../../../store/pages/stand-in.ts';
import type { ArenaGame } from '../../../tests/arena-game.ts';
import { asks } from '../../../tests/random-play.ts';
import { SmashAhead } from './api.ts';
import { smashAhead } from './module.ts';
import { SmashAheadServer } from './server.ts';
import smashScenes from './smash.scene.ts';
import { buildWall, smashAheadStandIn, wallsOf } from './stand-in.ts';

export default {
  'smash-ahead': {
    modules: [smashAhead],
    standIns: [smashAheadStandIn, paymentPageStandIn, operatorsStandIn],
    scenes: smashScenes,
    won(player) {
      switchFor(player, { SmashAhead: true });
      buildWall(player, false);
    },
    opens: asks(SmashAhead.openArena, undefined),
    things(_, server) {
      const isStopped = server.change((player) => wallsOf(player)[0]?.ogre === 'waits');
      const pay = (player: Player) => void grant(player, [item(SkuId.SMASH_AHEAD_GAME, { paysOgre: true })]);
      return isStopped ? [{ name: 'pay the ogre', tap: async () => server.change(pay) }] : [];
    },
    moves: /#stoneBtn$|^pay the ogre$/,
    plays: SmashAheadServer.play.path,
    isOver: (player) => wallsOf(player).length === 0,
    almostWon: { given: (player) => void Object.assign(wallsOf(player)[0]!, { picked: [0, 0, 0, 0, 0, 0] }), move: /never/ },
  },
} satisfies Record<string, ArenaGame>;
