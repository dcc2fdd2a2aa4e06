import { leadsTo } from '../../machine/answer.ts';
import { buy } from '../../machine/kit/buy.ts';
import { coinGrab } from '../../machine/kit/coin-grab.ts';
import { freeSpins } from '../../machine/kit/free-spins.ts';
import { twinkle } from '../../machine/kit/icons.ts';
import { jackpots, type Tiers, usualTiers } from '../../machine/kit/jackpots.ts';
import { captions } from '../../machine/kit/marks.ts';
import { megaWin } from '../../machine/kit/mega-win.ts';
import { type Options as PrecogOptions, precog } from '../../machine/kit/precog.ts';
import { machine, type Recipe } from '../../machine/machine.ts';
import { picturesByKind } from '../../machine/symbols.ts';
import { cashIcons, iconFor, majorJackpot } from './cash-icons.ts';

interface Options {
  readonly tiers: Tiers;
  readonly precog?: PrecogOptions;
  readonly spins: number;
  /** Of the coin grab that is sold, in bets. */
  readonly price: number;
}

const scatter = 1;
/** Of fuel, in bets. */
const values = [1, 2, 3, 5, 10];

/** Cadets who win by ways: fuel of four kinds stays on the reels for a countdown. */
const launchPad = ({ tiers, precog: announced, spins, price }: Options): Recipe[] => [
  {
    lines: 'ways',
    panel: { welcome: 'machine_ways_to_win' },
    pictures: picturesByKind(cashIcons, (kind) => `fuel-${kind}`),
    marks: Object.fromEntries(
      Object.entries(cashIcons).map(([kind, icon]) => [
        kind,
        captions({ icons: [icon], fakes: values.filter((bets) => iconFor(bets) === icon) }),
      ]),
    ),
    features: {
      jackpots: jackpots(tiers, { fallsByLuck: false }),
      majorJackpot,
      coinGrab: coinGrab({ icon: Object.values(cashIcons), values, jackpots: tiers, blank: -1 }),
      scatterStop: twinkle({ icons: [scatter] }),
      freeSpins: freeSpins({ count: spins }),
      precog: precog(announced),
      megaWin: megaWin(),
    },
  },
  buy({ name: 'buyFeature', bets: price, deal: 'coinGrab' }),
];

export const m614 = machine(614, ...launchPad({ tiers: usualTiers, spins: 8, price: 19 }));

/** Its cadets are in orbit already, and hear of every countdown beforehand. */
export const m641 = machine(
  641,
  ...launchPad({
    tiers: { mini: 15, minor: 50, major: 200, grand: 2000 },
    precog: { detectors: [leadsTo('coinGrab')] },
    spins: 12,
    price: 19,
  }),
);
