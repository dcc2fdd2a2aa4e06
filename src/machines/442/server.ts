import { meterOf } from '../../machine/kit/meter.server.ts';
import { kept } from '../../machine/server/kept.ts';
import type { Deal, ServerRules } from '../../machine/server/rules.ts';
import { firstProgressive, ribbons } from './ribbons.ts';
import { breeze } from './wind.ts';

const kites = kept('ribbons', () => ({ tied: ribbons.map(() => 0), complete: ribbons.map(() => false) }));

export const serverRules: ServerRules = {
  features: {
    wind: {
      deals: {
        strongWind: (spin) => {
          meterOf('wind')(spin).level = 29;
          spin.put(breeze, 1);
        },
      },
    },
    ribbons: {
      icons: Object.fromEntries(ribbons.map(({ icon }, i) => [icon, 0.008 - 0.0025 * i])),
      always: (spin) => {
        const { tied, complete } = kites(spin);
        complete.fill(false);
        ribbons.forEach(({ icon, needs, tier }, i) => {
          const found = spin.kind === 'spin' ? spin.find(icon).length : 0;
          if (!found) return;
          tied[i]! += found;
          spin.trigger('ICON', 'CHANGED_PROGRESS', [{ delta: found }], { targetId: i, targetType: 'COLLECTIBLE' });
          if (tied[i]! < needs) return;
          tied[i]! -= needs;
          complete[i] = true;
          spin.give({ jackpot: tier });
        });
      },
      tell: (spin) => {
        const { tied, complete } = kites(spin);
        ribbons.forEach(({ needs }, i) => {
          spin.states.push({ featureType: 'COLLECTION_FEATURE', featureId: i, values: { COMPLETE: complete[i] } });
          spin.progressive(firstProgressive + i, { PROGRESS: tied[i]!, PROGRESS_SIZE: needs });
        });
      },
      deals: Object.fromEntries(
        ribbons.map(({ icon, needs, tier }, i): [string, Deal] => [
          `${tier}Ribbons`,
          (spin) => {
            kites(spin).tied[i] = needs - 1;
            spin.put(icon, 1);
          },
        ]),
      ),
    },
  },
};
