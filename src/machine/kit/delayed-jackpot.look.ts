import { container, full, sprite, text, to } from '../../engine/scenes/source.ts';
import type { KitLook } from '../look/kit.ts';
import { pictureOfIcon } from '../look/parts.ts';
import { optionsOf } from '../machine.ts';
import { neededFor } from './delayed-jackpot.ts';
import { plateLight } from './jackpot-indication.look.ts';
import { jackpotsOf, platesOf } from './jackpots.ts';

/** How many icons reach each jackpot, on its plate. */
export const delayedJackpot: KitLook<'delayedJackpot'> = ({ needs }, _theme, machine) => {
  const [respins] = optionsOf(machine, 'iconRespins');
  const hasLights = optionsOf(machine, 'jackpotIndication').length > 0;
  const goal = (tier: string) =>
    container(
      {
        id: neededFor(tier),
        at: 'bottom left',
        x: 14,
        y: 30, // beneath the plate's name, above the reels
        size: [46, 46],
        upright: { at: 'left', x: -24, y: 0, size: [40, 40] },
        hidden: true,
        states: { show: [to({ visible: true }), to({ scale: [0, 1] }, 320, 'spring')], hide: to({ visible: false }) },
      },
      sprite(respins ? `symbols/${pictureOfIcon(machine, respins.icons[0]!)}` : 'ui/coin', { size: full }),
      text(String(needs[tier]), 'label', { size: full, margin: 1, fontSize: 30 }),
    );
  return {
    around: {
      inside: Object.fromEntries(
        platesOf(jackpotsOf(machine)).map((tier) => [`jackpot_${tier}`, [!hasLights && plateLight(tier), tier in needs && goal(tier)]]),
      ),
    },
  };
};
