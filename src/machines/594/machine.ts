import { buy } from '../../machine/kit/buy.ts';
import { freeSpins } from '../../machine/kit/free-spins.ts';
import { jackpots } from '../../machine/kit/jackpots.ts';
import { megaWin } from '../../machine/kit/mega-win.ts';
import { swapped } from '../../machine/kit/strips.ts';
import { machine } from '../../machine/machine.ts';
import { ranks } from '../../machine/symbols.ts';
import { goneIcons, goldenEgg, upgradeIconsConfig, upgrades } from './upgrades.ts';

/** Golden eggs hatch: one low symbol after the other becomes a better one for good, until the nest is empty. */
export const m594 = machine(
  594,
  {
    icons: { paying: [2, 3, 4, 5, 6, ...Object.values(upgradeIconsConfig), 7, 8, 9, 10, 11] },
    pictures: {
      [goldenEgg]: '594-golden-egg',
      ...Object.fromEntries(['rooster', 'duck', 'goose', 'turkey'].map((bird, i) => [28 + i, `594-${bird}`])),
      ...Object.fromEntries(ranks.map((rank, i) => [7 + i, rank])),
    },
    strips: [swapped(goneIcons)],
    panel: { messages: ['machine_eggs_hatch', 'machine_eggs_nest', 'machine_lines_to_win'], messageMs: 12_000 },
    features: {
      upgrades,
      jackpotIcons: jackpots(
        { mini: 10, minor: 25, major: 100, grand: 400 },
        { fallsByLuck: false, tierIcons: { mini: 20, minor: 21, major: 22, grand: 23 } },
      ),
      freeSpins: freeSpins({ count: 15 }),
      megaWin: megaWin(),
    },
  },
  buy({ name: 'buyFreeSpins', bets: 8, deal: 'freeSpins' }),
);
