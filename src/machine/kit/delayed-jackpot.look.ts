import { container, fill, full, sprite, text, to } from '../../engine/scenes/source.ts';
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
        at: 'left', // in place of the jackpot's name
        x: 8,
        size: [74, 32],
        hidden: true,
        states: { show: [to({ visible: true }), to({ scale: [0, 1] }, 320, 'spring')], hide: to({ visible: false }) },
      },
      fill('#1c0a30', { size: full, margin: 3 }), // so that the name doesn't shine through
      sprite('ui/inset', { size: full }),
      sprite(respins ? `symbols/${pictureOfIcon(machine, respins.icons[0]!)}` : 'ui/coin', { at: 'left', x: 2, size: [34, 34] }),
      text(String(needs[tier]), 'number', { at: 'right', x: -4, size: [36, 30], fontSize: 27 }),
    );
  return {
    around: {
      inside: Object.fromEntries(
        platesOf(jackpotsOf(machine)).map((tier) => [`jackpot_${tier}`, [!hasLights && plateLight(tier), tier in needs && goal(tier)]]),
      ),
    },
  };
};
