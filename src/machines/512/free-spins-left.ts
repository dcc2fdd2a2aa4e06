import type { Spin } from '../../machine/answer.ts';
import { feature } from '../../machine/machine.ts';
import { set, setText } from '../../machine/screen.ts';

/** How panel and reels are dressed: 0 for regular spins, 1 for free spins, 2 for respins. */
export const dress = (look: 0 | 1 | 2) => [set('info_panel', `info_${look}`), set('reels_bg', `reels_bg_${look}`)];

const update = ({ freeSpins: { left } }: Spin) =>
  left > 0 && [setText('numm_fs', left), set('free_spin', left === 1 ? 'fs_one' : 'fs_many')];

export const freeSpinsLeft = feature({
  play: {
    beginFreeSpinsEntered: (spin) => [dress(1), update(spin)],
    freeSpinsRestore: (spin) => [dress(1), update(spin)],
    beginMakeRequestEntering: update,
  },
});
