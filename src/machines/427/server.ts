import { iconsOf } from '../../machine/machine.ts';
import { meterOf } from '../../machine/kit/meter.server.ts';
import { kept } from '../../machine/server/kept.ts';
import { shareFor } from '../../machine/server/reels.ts';
import type { ServerRules } from '../../machine/server/rules.ts';
import type { ServerSpin } from '../../machine/server/server-spin.ts';
import { m427 } from './machine.ts';
import { mysteryIcons } from './mysteries.ts';
import { stops } from './shore-map.ts';

const map = kept('map', () => ({ stop: 0 }));
const share = shareFor(3, m427) / 2;

function open(spin: ServerSpin): void {
  for (const icon of mysteryIcons) {
    const into = spin.random.pick(spin.rulebook.paying)!;
    for (const cell of spin.find(icon)) spin.change(cell, into, 'mysteryIcon');
  }
}

export const serverRules: ServerRules = {
  icons: { 0: share, [iconsOf(m427).scatter]: share },
  features: {
    mysteries: {
      icons: { 12: 0.025, 13: 0.025 },
      always: open,
      deals: {
        mysteries: ({ grid }) => grid.forEach((reel, i) => reel.fill(mysteryIcons[i % 2]!, 1, 3)),
      },
    },
    pearls: {
      deals: {
        nextStop: (spin) => {
          const mine = map(spin);
          mine.stop = (mine.stop % stops.length) + 1;
          spin.give(stops[mine.stop - 1]!);
        },
        fullMeter: (spin) => {
          meterOf('pearls')(spin).level = 39;
          spin.grid[2]![1] = 16;
        },
      },
    },
    mapTransition: { tell: (spin) => void (spin.own['mapStop'] = map(spin).stop) },
  },
};
