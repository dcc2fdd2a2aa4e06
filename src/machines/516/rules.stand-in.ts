import type { Deal, ServerRules } from '../../machine/stand-in/rules.ts';
import type { ServerSpin } from '../../machine/stand-in/server-spin.ts';
import { wholeFieldOf } from '../../machine/wire/whole-field.ts';
import { ofScatters } from './compass-rose.ts';

/** By mode, how many times the lines of free spins pay. */
const multipliers = [2, 3] as const;
const multiplierOf = (mode: number): number => multipliers[mode] ?? multipliers[ofScatters];

const chance = 0.05;
const promised = new WeakSet<ServerSpin>();

/** The reels follow the first one, so some of its symbols win. The answer tells both: what the spin has brought, and what is seen. */
const follow: Deal = (spin) => {
  const { grid, random, rulebook } = spin;
  const leaders = grid[0]!.filter((icon) => rulebook.paying.includes(icon));
  const followers = grid.slice(1, 3 + random.next(2));
  if (!leaders.length || !followers.flat().every((icon) => rulebook.paying.includes(icon))) return;
  spin.own['viewReels'] = wholeFieldOf(rulebook.machine).join(spin);
  const leader = random.pick(leaders)!;
  for (const lines of followers) lines.fill(leader);
};

export const serverRules: ServerRules = {
  features: {
    fortune: {
      always: (spin) => {
        const isDue = promised.has(spin) || (!spin.deal && spin.kind === 'spin' && spin.random.chance(chance));
        if (isDue) follow(spin);
      },
      // The mode always has its reels, whether or not they differ from the spin's.
      afterWins: ({ kind, own, grid }) => void (kind === 'spin' && (own['currentViewReels'] = grid.map((lines) => [...lines]))),
      deals: { fortune: (spin) => void promised.add(spin) },
    },
    compassRose: {
      afterWins: (spin) => spin.kind === 'freeSpin' && spin.multiplyLines(() => multiplierOf(spin.state.freeSpins.mode)),
      tell: ({ own, state: { freeSpins } }) => void (freeSpins.total && (own['winFreeSpinsMultiplier'] = multiplierOf(freeSpins.mode))),
    },
  },
};
