import { feature } from '../../machine/machine.ts';
import { play, set } from '../../machine/screen.ts';

export const jukeboxNode = 'jukebox';
const on = () => set(jukeboxNode, 'playing');

/** It plays as long as free spins last, and every win in them makes it hop. */
export const jukebox = feature({
  play: {
    freeSpinsBegin: on,
    freeSpinsRestore: on,
    duringWinLines: ({ was, win }) => was === 'freeSpin' && win > 0 && play(jukeboxNode, 'hop'),
    freeSpinsEnd: () => set(jukeboxNode, 'default'),
  },
});
