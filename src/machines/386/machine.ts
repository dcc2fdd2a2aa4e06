import { freeSpins } from '../../machine/kit/free-spins.ts';
import { jackpots, winAfterJackpots } from '../../machine/kit/jackpots.ts';
import { megaWin } from '../../machine/kit/mega-win.ts';
import { mixed, notAbove, swapped } from '../../machine/kit/strips.ts';
import { machine } from '../../machine/machine.ts';
import { bigIcon } from '../../machine/reels/tiles.ts';
import { elephant, frames, framesByIcon, giraffe, rows } from './frames.ts';

export const [scatter, nightScatter] = [1, 14];
const scatterIcons = [scatter, nightScatter];
const [highIcons, lowIcons] = [
  [4, 5, 6],
  [7, 8, 9, 10, 11],
]; // without a sound of their own
const tall = bigIcon(giraffe, rows);
const borderedIcons = [...framesByIcon.keys()];
const framed = [...framesByIcon].map(([icon, who]) => ({ who, big: bigIcon(icon, who.length) }));

const soundOf = (icons: readonly number[], sound: number) => Object.fromEntries(icons.map((icon) => [icon, sound]));

/** Giraffes are as tall as their reel. Elephants beside them on the last one win jackpots. */
export const m386 = machine(386, winAfterJackpots, {
  fields: [{ reels: 5, rows, lines: 50 }],
  scatterIcons: [nightScatter],
  anticipation: [{ icons: scatterIcons, needs: 3 }],
  bigIcons: [tall, ...framed.map(({ big }) => big)],
  pictures: {
    [tall.complexIndex]: 'tall-giraffe',
    [elephant]: '386-gold-elephant',
    [nightScatter]: 'night-scatter',
    ...Object.fromEntries(framed.flatMap(({ who, big }) => [big.icon, big.complexIndex].map((icon) => [icon, `frame-${who}`]))),
  },
  winLineOptions: {
    winLineFrameIdToIconIdsMapping: { empty_frame: borderedIcons },
    iconIdSoundMapping: { ...soundOf([3, ...highIcons], 3), ...soundOf(lowIcons, 8), ...soundOf(scatterIcons, 1), [giraffe]: giraffe },
  },
  strips: [
    mixed([elephant], lowIcons, { reels: [0, 1, 2, 3] }),
    swapped({ [scatter]: nightScatter }, { when: ({ next }) => next === 'freeSpin' }),
  ],
  aboveResult: notAbove(scatterIcons, (_, { random }) => random.pick(lowIcons)!),
  panel: { welcome: 'machine_lines_and_feature' },
  features: {
    frames,
    jackpots: jackpots({ minor: 20, major: 100, grand: 1000 }, { fallsByLuck: false, grows: 0.002 }),
    nightScatters: {},
    freeSpins: freeSpins(),
    megaWin: megaWin(),
  },
});
