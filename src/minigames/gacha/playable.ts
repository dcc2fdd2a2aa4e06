import { LevelledUp, raise } from '../../stand-in/events.ts';
import { paymentPageStandIn } from '../../store/pages/stand-in.ts';
import type { MiniGame } from '../../tests/mini-game.ts';
import gachaScenes from './gacha.scene.ts';
import { gachaGameModule } from './module.ts';
import { capsulesOf, gachaGameStandIn } from './stand-in.ts';

export default {
  gacha: {
    modules: [gachaGameModule],
    standIns: [gachaGameStandIn, paymentPageStandIn],
    scenes: gachaScenes,
    won: (player) => raise(player, LevelledUp, { level: 10 }),
    // Collecting removes the game from the held ones.
    isOver: (player) => capsulesOf(player).held.length === 0,
    prizes: (player) => capsulesOf(player).held.map((game) => game.opened.map((capsule) => game.prizes[capsule]!)),
  },
} satisfies Record<string, MiniGame>;
