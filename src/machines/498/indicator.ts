import type { Spin } from '../../machine/answer.ts';
import { feature } from '../../machine/machine.ts';
import { play, set, setText } from '../../machine/screen.ts';
import type { Slot } from '../../machine/slot.ts';
import { words } from '../../runtime/words.ts';

export const counter = 'freeSpinsCounter';
export const holder = 'counterHolder';
export const modes = [0, 1, 2];
/** One that the machine doesn't know looks like its first. */
export const lookOf = (mode: number): string => `fs_${modes.includes(mode) ? mode : modes[0]}`;

/** What stands behind no, one and more spins. Without any, the plate goes, too. */
const remaining = ['', 'panels_Top_scene_freeSpinTxt_FreeSpin', 'panels_Top_scene_freeSpinsTxt_FreeSpin'] as const;

const tell =
  (left: number) =>
  ({ host }: Slot) => {
    const key = remaining[Math.min(left, 2)]!;
    return [setText('txt_freeSpinsCount', left || ''), setText('txt_spins', key && words(host, key)), left < 1 && set(counter, 'hide')];
  };
const dress = ({ freeSpins: { mode } }: Spin) => set(holder, lookOf(mode));

/** Counts the free spins that are left, each kind on a plate of its own. */
export const freeSpinsIndicator = feature({
  play: {
    freeSpinsBegin: (spin) => [dress(spin), tell(spin.freeSpins.left), play(counter, spin.freeSpins.first ? 'show' : 'more')],
    freeSpinsRestore: (spin) => [dress(spin), set(counter, 'show'), tell(spin.freeSpins.left)],
    beforeReelsStart: ({ next, freeSpins }) => next === 'freeSpin' && tell(freeSpins.left - 1),
    freeSpinsEnd: () => set(counter, 'hide'),
  },
});
