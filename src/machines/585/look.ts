import { full, on, par, sound, text, to, wait } from '../../engine/scenes/source.ts';
import { goldenWild } from '../../machine/kit/wilds.look.ts';
import { cellsOf, type Look, plaque } from '../../machine/look/parts.ts';

const hold = [
  to({ visible: true }),
  sound('scatter-2'),
  par(to({ scale: [1.4, 1] }, 360, 'spring'), on('flash', to({ alpha: [1, 0] }, 500))),
  wait(400),
];

/** The wilds that stay in a respin, and the sign that tells why. */
export const look: Look = (theme, machine) => ({
  around: {
    symbols: cellsOf(machine, (cell) => goldenWild(theme, `heldWild_${cell}`, { hold })),
    reels: plaque('respinSign', 380, 'ui/meter-blue', text('machine_wild_respin', 'title', { size: full, margin: 6, fontSize: 32 })),
  },
});
