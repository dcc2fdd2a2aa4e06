import { feature } from '../../machine/machine.ts';
import { set } from '../../machine/screen.ts';

const superFreeSpins = 1;
const lookIn = (mode: number) => (mode === superFreeSpins ? 'superFS' : 'fs');

/** The frame of the reels has a light of its own in free spins, and another one in super free spins. */
export const frames = feature({
  play: {
    beginFreeSpinsExited: ({ freeSpins: { first, mode } }) => first && set('slot_frames', `default_${lookIn(mode)}`),
    freeSpinsRestore: ({ freeSpins: { mode } }) => set('slot_frames', `default_${lookIn(mode)}`),
    freeSpinsEnd: ({ freeSpins: { mode } }) => set('slot_frames', `${lookIn(mode)}_default`),
  },
});
