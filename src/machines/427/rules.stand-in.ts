import { fillsMap } from '../../bonus/progress-map/fills-map.stand-in.ts';
import { meterOfBet } from '../../machine/kit/meter.stand-in.ts';
import { iconsOf } from '../../machine/machine.ts';
import { keptForBet } from '../../machine/stand-in/kept.ts';
import { shareFor } from '../../machine/stand-in/reels.ts';
import type { ServerRules } from '../../machine/stand-in/rules.ts';
import { m427 } from './machine.ts';
import { stops } from './shore-map.ts';

const sail = fillsMap('BOATS_MAP');
const map = keptForBet('map', () => ({ stop: 0 }));
const share = shareFor(3, m427) / 2;

export const serverRules: ServerRules = {
  opening: { mapPrizes: stops },
  icons: { 0: share, [iconsOf(m427).scatter]: share },
  features: {
    pearls: {
      deals: {
        nextStop: (spin) => {
          const mine = map(spin);
          mine.stop = (mine.stop % stops.length) + 1;
          spin.give(stops[mine.stop - 1]!);
          sail(spin);
        },
        fullMeter: (spin) => {
          meterOfBet('pearls')(spin).level = 39;
          spin.grid[2]![1] = 16;
        },
      },
    },
    mapTransition: { tell: (spin) => map.tell(spin, ({ stop }) => ({ mapStop: stop })) },
  },
};
