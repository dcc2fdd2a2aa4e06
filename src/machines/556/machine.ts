import { freeSpins } from '../../machine/kit/free-spins.ts';
import { megaWin } from '../../machine/kit/mega-win.ts';
import { machine } from '../../machine/machine.ts';
import { bigIcon } from '../../machine/reels/tiles.ts';
import { restoreAnnouncer } from './restore-announcer.ts';

export const [day, night] = [0, 1];
/** Sweets that lie in heaps, and how many cells a heap covers. */
export const iconIdToSizeMap = { 2: 3, 3: 3, 4: 2 } as const;
const clusters = Object.entries(iconIdToSizeMap).map(([icon, size]) => bigIcon(Number(icon), size));

/** Sweets of one kind stick together. Free spins are played by day, or with one scatter more by night, when all lines pay twice. */
export const m556 = machine(556, {
  fields: [{ reels: 5, rows: 5, lines: 40 }],
  bigIcons: clusters,
  pictures: Object.fromEntries(clusters.map(({ icon, complexIndex }) => [complexIndex, `heap-${icon}`])),
  freeSpinModes: { 'freeSpin/day': day, 'freeSpin/night': night },
  features: {
    heaps: {},
    freeSpins: freeSpins({
      modes: [day, night],
      modeByScatters: true,
      multiplier: (mode) => (mode === night ? 2 : 1),
      startTexts: ({ freeSpins: { mode } }) => ({ sky: { state: mode === night ? 'night' : 'day' } }),
    }),
    nightSpins: {},
    restoreAnnouncer,
    megaWin: megaWin(),
  },
});
