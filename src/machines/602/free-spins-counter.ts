import type { Spin } from '../../machine/answer.ts';
import { feature } from '../../machine/machine.ts';
import { play, set, setText } from '../../machine/screen.ts';

export const counter = 'freeSpinsCounter';
const lastText = 'last';

const write = ({ freeSpins: { left } }: Spin) => [
  set('txt_freeSpins', left === 1 ? 'spin' : 'spins'),
  setText('txt_freeSpinsCount', left === 1 ? lastText : left),
];
const update = (spin: Spin) => spin.next === 'freeSpin' && write(spin);

/** It counts down, and says when the last free spin has come. */
export const freeSpinsCounter = feature({
  play: {
    freeSpinsBegin: (spin) => [update(spin), play(counter, spin.freeSpins.first ? 'show' : 'more')],
    freeSpinsRestore: (spin) => [write(spin), set(counter, 'show')],
    beforeReelsStart: update,
    freeSpinsEnd: () => set(counter, 'hide'),
  },
});
