import type { Spin } from '../../machine/answer.ts';
import { feature } from '../../machine/machine.ts';
import { play, set, setText } from '../../machine/screen.ts';

const counters = [0, 1] as const;
const update = ({ freeSpins: { left } }: Spin) =>
  counters.map((n) => [set(`txt_counter_${n}`, left === 1 ? 'spin' : 'spins'), setText(`fs_counter_${n}`, left)]);

/** One for each shape of screen. */
export const spinCounters = feature({
  play: {
    freeSpinsBegin: (spin) => [update(spin), spin.freeSpins.first && play('freeSpinsCounter', 'show')],
    freeSpinsRestore: (spin) => [update(spin), set('freeSpinsCounter', 'show')],
    afterWinLines: (spin) => spin.was === 'freeSpin' && update(spin),
    freeSpinsEnd: () => set('freeSpinsCounter', 'hide'),
  },
});
