import { feature } from '../../machine/machine.ts';
import { play, set, setText } from '../../machine/screen.ts';

const counter = 'bubbling_counter';
const count = (left: number) => setText(`${counter}.count`, left);

/** The pot tells how many free spins are left. It counts each when that has been played; the last one goes without. */
export const bubbles = feature({
  play: {
    freeSpinsBegin: ({ freeSpins: { left, first } }) => [count(left), first ? play(counter, 'show') : play(counter, 'bubble')],
    freeSpinsRestore: ({ freeSpins }) => [count(freeSpins.left), set(counter, 'show')],
    afterReelsStop: ({ was, freeSpins: { left } }) => was === 'freeSpin' && left > 0 && [count(left), play(counter, 'bubble')],
    freeSpinsEnd: () => set(counter, 'hide'),
  },
});
