import { container, full, sprite, text, to } from '../../engine/scenes/source.ts';
import type { Look } from '../../machine/look/parts.ts';
import { coinsFor, neededFor, tierNames } from './delayed-jackpot.ts';

/** How many coins reach each jackpot, on its plate. */
export const look: Look = () => ({
  around: {
    inside: Object.fromEntries(
      tierNames.map((tier) => [
        `jackpot_${tier}`,
        container(
          {
            id: neededFor(tier),
            at: 'top left',
            x: -22,
            y: 5, // beside the name, below the bar above
            size: [34, 34],
            hidden: true,
            states: { show: [to({ visible: true }), to({ scale: [0, 1] }, 320, 'spring')], hide: to({ visible: false }) },
          },
          sprite('ui/coin', { size: full }),
          text(String(coinsFor[tier]), 'label', { size: full, margin: [2, 2, 2, 2], fontSize: 20 }),
        ),
      ]),
    ),
  },
});
