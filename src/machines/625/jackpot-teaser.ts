import { feature } from '../../machine/machine.ts';
import { play, set } from '../../machine/screen.ts';

const teaser = 'jackpotTeaser';

/** It swings beside the reels, jumps for joy when scatters open the temple, and makes room for free spins and the coin grab. */
export const jackpotTeaser = feature({
  play: {
    show: () => play(teaser, 'show'),
    hide: () => play(teaser, 'hide'),
    reset: () => set(teaser, 'default'),
    afterWinLines: ({ next }) => next === 'bonus' && play(teaser, 'anim'),
    scatterEntered: () => set(teaser, 'default'), // also where the doors led to no game
    freeSpinsRestore: () => set(teaser, 'hide'),
    respinsRestore: () => set(teaser, 'hide'),
  },
});
