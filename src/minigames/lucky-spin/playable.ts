import { sum } from '../../runtime/numbers.ts';
import { SkuId } from '../../runtime/server/kinds.ts';
import { LoggedIn } from '../../stand-in/events.ts';
import { grant, item } from '../../stand-in/inventory.ts';
import { type MiniGame, coins } from '../../tests/mini-game.ts';
import { luckySpinModule } from './module.ts';
import { luckySpinStandIn, prizes as spinPrizes, spinsOf } from './stand-in.ts';

export default {
  'lucky spin': {
    modules: [luckySpinModule],
    standIns: [luckySpinStandIn],
    won: (player) => grant(player, [item(SkuId.MGAP_PAID, 2)]),
    opens: (_, server) => server.raise(LoggedIn, undefined),
    isOver: (player) => spinsOf(player).games.length === 0,
    prizes: (player) =>
      spinsOf(player).games.flatMap(({ wins, amount }) =>
        spinPrizes.flatMap(({ multiplier }) => [1, 2].map((times) => coins(sum(wins) + times * Math.round(amount * multiplier)))),
      ),
  },
} satisfies Record<string, MiniGame>;
