import { container, full, on, par, sound, sprite, text, to, wait } from '../../engine/scenes/source.ts';
import { halo } from '../../framework/look/parts.ts';
import { goldenWild } from '../../machine/kit/wilds.look.ts';
import { cellsOf, type Look, plaque } from '../../machine/look/parts.ts';
import { litLantern } from './lanterns.ts';

const hold = [
  to({ visible: true }),
  sound('scatter-2'),
  par(to({ scale: [1.4, 1] }, 360, 'spring'), on('flash', to({ alpha: [1, 0] }, 500))),
  wait(400),
];

/** It flares up where it hangs, and takes its coins along. */
const lantern = (theme: string) =>
  container(
    {
      size: [150, 138],
      states: {
        light: [
          sound('scatter-1', 0.7),
          par(on('lantern', to({ scale: [0.4, 1] }, 360, 'spring')), on('light', to({ alpha: [0, 1] }, 260))),
        ],
        fly: on('lantern', to({ angle: 14 }, 350), to({ angle: -8 }, 350)),
      },
    },
    halo(250, '#ffb02e', { id: 'light', alpha: 1, blend: 'add' }),
    sprite(`${theme}/lantern`, { id: 'lantern', size: [110, 110] }),
    text('', 'amount', { id: 'value', y: 4, size: [130, 48], fontSize: 40 }),
  );

/** The wilds that stay in a respin, and the sign that tells why. */
export const look: Look = (theme, machine) => ({
  around: {
    symbols: cellsOf(machine, (cell) => goldenWild(theme, `heldWild_${cell}`, { hold })),
    reels: plaque('respinSign', 380, 'ui/meter-blue', text('machine_wild_respin', 'title', { size: full, margin: 6, fontSize: 32 })),
  },
  scenes: machine.features?.['duskLanterns'] ? { [litLantern]: lantern(theme) } : {},
});
