import { freeSpins } from '../../machine/kit/free-spins.ts';
import { jackpots, type Tiers, usualTiers } from '../../machine/kit/jackpots.ts';
import { megaWin } from '../../machine/kit/mega-win.ts';
import { type Feature, machine, type Recipe } from '../../machine/machine.ts';
import { closedIcons, jackpotIconReveal } from './jackpot-icons.ts';
import { snowedIn } from './mystery-icons.ts';
import { type Settings, trains } from './trains.ts';

interface Options extends Settings {
  readonly tiers: Tiers;
  readonly freeSpins: number;
  readonly messages: readonly string[];
  readonly more?: Readonly<Record<string, Feature>>;
}

/** Trains cross a viaduct: blue ones carry coins, and green ones let them pay again. */
const railway = ({ tiers, freeSpins: count, messages, more, delays }: Options): Recipe => ({
  panel: { messages },
  features: {
    jackpots: jackpots(tiers, {
      tierIcons: Object.fromEntries(Object.keys(tiers).map((tier, i) => [tier, closedIcons[i]!])),
      fallsByLuck: false,
    }),
    jackpotIconReveal,
    trains: trains({ delays }),
    ...more,
    freeSpins: freeSpins({ count }),
    megaWin: megaWin(),
  },
});

export const m626 = machine(
  626,
  railway({
    tiers: usualTiers,
    freeSpins: 8,
    messages: ['machine_rails_blue', 'machine_rails_green', 'machine_rails_luggage'],
    delays: { beforeReveal: 400, collectRestart: 500, winMeterUpdated: 300 },
  }),
);

/** The same line in winter: snow lies on some of the symbols. */
export const m675 = machine(
  675,
  railway({
    tiers: { mini: 15, minor: 40, major: 150, grand: 1500 },
    freeSpins: 10,
    messages: ['machine_rails_blue', 'machine_rails_green', 'machine_rails_snow'],
    delays: { beforeReveal: 300, collectRestart: 400, winMeterUpdated: 250 },
    more: { snowedIn: {} },
  }),
  snowedIn,
);
