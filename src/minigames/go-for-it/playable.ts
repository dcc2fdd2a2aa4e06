import { range } from '../../runtime/numbers.ts';
import { bundleOf } from '../../stand-in/inventory.ts';
import { bundlesStandIn } from '../../store/bundles/stand-in.ts';
import type { MiniGame } from '../../tests/mini-game.ts';
import { asks } from '../../tests/random-play.ts';
import { GoForIt } from './api.ts';
import goForItScenes from './go4it.scene.ts';
import { go4It } from './module.ts';
import { bundleId, collectionOf, gameOf, goForItStandIn } from './stand-in.ts';

export default {
  'go for it': {
    modules: [go4It],
    standIns: [goForItStandIn, bundlesStandIn],
    scenes: goForItScenes,
    won: () => {}, // new cards each day
    opens: asks(GoForIt.open, undefined),
    isOver: (player) => gameOf(player).isOver,
    prizes: (player) => [
      Object.entries(collectionOf(player).counts).flatMap(([set, count]) => range(count).flatMap(() => bundleOf(player, bundleId(set))!)),
    ],
  },
} satisfies Record<string, MiniGame>;
