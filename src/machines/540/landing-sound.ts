import { cells } from '../../machine/answer.ts';
import { lastActiveReel } from '../../machine/kit/reel-selector.ts';
import { feature } from '../../machine/machine.ts';
import { playSound, stopSound } from '../../machine/screen.ts';
import { range } from '../../runtime/numbers.ts';

const [fsMinIcon, fsMaxIcon] = [36, 38];
const freeSpinIcons = range(fsMaxIcon - fsMinIcon + 1).map((i) => fsMinIcon + i);

/** A lantern that lands on one of the woken reels is heard. */
export const landingSound = feature({
  play: {
    afterReelsStop: (spin, { entries }) =>
      cells(spin, ...freeSpinIcons).some(({ reel }) => reel <= entries.get(lastActiveReel)) && playSound('icon_fs_landing'),
    beforeReelsStart: () => stopSound('icon_fs_landing'),
  },
  brings: { sounds: { icon_fs_landing: 'scatter-3' } },
});
