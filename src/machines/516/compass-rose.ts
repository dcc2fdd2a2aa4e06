import type { Spin } from '../../machine/answer.ts';
import { feature } from '../../machine/machine.ts';
import { play, set, text } from '../../machine/screen.ts';

/** The two kinds of free spins. */
export const [ofScatters, ofWheel] = [0, 1] as const;
/** By mode, how many times their lines pay. */
const multipliers = [2, 3] as const;
export const multiplierOf = (mode: number): number => multipliers[mode] ?? multipliers[ofScatters];

export const rose = 'multiplayer';
export const display = 'multiplayer_display';
const write = ({ freeSpins: { mode } }: Spin) => text(display, `×${multiplierOf(mode)}`);

/** It turns, and only when it has come to rest the number is there. */
export const compassRose = feature({
  play: {
    freeSpinsBegin: (spin) => spin.freeSpins.first && [text(display, ''), play(rose, 'turn'), write(spin), play(display, 'show')],
    freeSpinsRestore: (spin) => [set(rose, 'static'), write(spin)],
    freeSpinsEnd: () => set(rose, 'default'),
  },
});
