import type { Spin } from '../../machine/answer.ts';
import { feature } from '../../machine/machine.ts';
import { play, set, setText } from '../../machine/screen.ts';

export const [trigger, counter] = ['free_spinTriggered', 'freeSpinsCount'] as const;

const write = ({ freeSpins: { left, total } }: Spin, running = 0) => setText(`${counter}.value`, `${total - left + running} / ${total}`);

/** The sign stays where it is; only what it counts comes and goes. List it before the free spins. */
export const freeSpinsSign = feature({
  play: {
    freeSpinsBegin: (spin) => [spin.was !== 'start' && play(trigger, 'play'), write(spin), set(counter, 'show')],
    freeSpinsRestore: (spin) => [write(spin), set(counter, 'show')],
    beforeReelsStart: (spin) => spin.next === 'freeSpin' && write(spin, 1),
    freeSpinsEnd: () => set(counter, 'hide'),
  },
});
