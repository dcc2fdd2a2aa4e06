import { Game } from '../../engine/game/game.ts';
import { SceneNode } from '../../engine/nodes/node.ts';
import { middleOf } from '../../framework/views/nodes.ts';
import { range } from '../../runtime/numbers.ts';
import { segments } from '../../runtime/server/flags.ts';
import { usualBet } from '../../stand-in/economy.ts';
import { switchFor } from '../../stand-in/flags.ts';
import { bundlesStandIn } from '../../store/bundles/stand-in.ts';
import { type MiniGame, coins, spin } from '../../tests/mini-game.ts';
import { playMiniGame } from './game.ts';
import { hiddenObjectModule } from './module.ts';
import searchScenes from './round.scene.ts';
import { hiddenObjectStandIn, isComplete, stateOf } from './stand-in.ts';

export default {
  'hidden object': {
    modules: [hiddenObjectModule],
    standIns: [hiddenObjectStandIn, bundlesStandIn],
    scenes: searchScenes,
    won(player) {
      switchFor(player, { [segments.HIDDEN_OBJECT]: true });
      while (!isComplete(stateOf(player).round)) spin(player, 664);
    },
    opens: ({ session }) => playMiniGame(session),
    things({ session, screen }, server) {
      const { items, found } = server.change((player) => stateOf(player).round);
      const { touches } = session.get(Game);
      const wanted = new Set(items.filter((id) => !found.includes(id)).slice(0, 6));
      const shown = screen.game.screen.all(SceneNode).filter(({ id }) => wanted.has(id.replace('item_', '')));
      return shown.map((thing) => ({
        name: thing.id,
        async tap() {
          const point = middleOf(thing);
          touches.down(1, point, 0);
          touches.up(1, point, 60);
        },
      }));
    },
    isOver: (player) => stateOf(player).found.length > 0,
    prizes(player) {
      const bet = usualBet(player);
      return range(151).map((secondsLeft) => coins(20 * bet + secondsLeft * Math.round(bet / 10)));
    },
  },
} satisfies Record<string, MiniGame>;
