import { container, full, looks, sprite, text } from '../../engine/scenes/source.ts';
import { type Look, plaque } from '../../machine/look/parts.ts';
import { wonFreeSpins } from '../../machine/look/popups.ts';
import { counter, holder, lookOf, modes } from './indicator.ts';

const grounds = ['ui/meter-red', 'ui/meter-purple', 'ui/meter-green'];

export const look: Look = (theme) => ({
  around: {
    reels: plaque(
      counter,
      360,
      'ui/meter-red',
      looks({ id: holder, size: full }, Object.fromEntries(modes.map((mode) => [lookOf(mode), sprite(grounds[mode]!, { size: full })]))),
      text('', 'amount', { id: 'txt_freeSpinsCount', at: 'left', x: 20, size: [70, 40], fontSize: 34 }),
      text('', 'label', { id: 'txt_spins', at: 'right', x: -18, size: [230, 36], fontSize: 27 }),
    ),
  },
  scenes: {
    'slot/popups/freespins/start@.object': wonFreeSpins(
      theme,
      'machine_congratulations',
      'machine_free_spins',
      container({ at: 'bottom', y: -22, size: ['100%', 40] }, text('', 'body', { id: 'RepeatWin', size: full, fontSize: 27 })),
    ),
  },
});
