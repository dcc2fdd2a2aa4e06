/*
 * Makes the pictures and sounds of the offers: a train, a padlock, a whistle and an unlocking
 * sound for RollingOffer, and three plain icons for FeatureOffer. The train and the padlock are
 * drawn by the functions here, the icons are taken as they are.
 */
import { COLOURS } from '../../../assets/draw/colours.ts';
import { GOLD } from '../../../assets/draw/letters.ts';
import { noto } from '../../../assets/draw/noto.ts';
import { box, oval } from '../../../assets/draw/shapes.ts';
import { solid } from '../../../assets/draw/solid.ts';
import { group, type Svg } from '../../../assets/draw/svg.ts';
import { art, drawing, icon } from '../../../assets/package.ts';
import { bell, brass, run, sparkle, thump } from '../../../assets/sounds/instruments.ts';
import { effect } from '../../../assets/sounds/track.ts';

/** 160 × 190. */
const padlock = (): Svg =>
  solid(
    [
      { d: 'M38 96V62C38 6 122 6 122 62V96H98V64C98 36 62 36 62 64V96z', c: ['#ffffff', '#b4bccc', '#5a6478'], soft: 4 },
      { d: box(20, 84, 120, 94, 22), c: GOLD, soft: 6, seam: 6 },
      { d: `${oval(80, 120, 14)}${box(73, 122, 14, 34, 5)}`, c: [COLOURS.gold[3], '#5a2404', '#3a1404'], seam: 2, soft: 2 },
    ],
    { line: 12 },
  );

/** It pulls the gifts to the right. */
const train = (): Svg => group({ transform: 'translate(256 0) scale(-1 1)' }, noto('locomotive'));

/**
 * The train is mirrored within its own frame: scaling by -1 and moving by 256 sends x to 256 - x,
 * so 0 lands on 256 and nothing leaves the picture. The padlock's shackle reaches down to 96 while
 * its body begins at 84, so no gap opens between them.
 */
export default [
  art('RollingOffer', {
    pictures: {
      train: drawing(256, 256, train, { over: 16 }),
      lock: drawing(160, 190, padlock),
    },
    sounds: {
      whistle: effect(1.6, -17, (into) => {
        // Two blasts of three notes each, a short one and a long one. The second starts at 0.4,
        // just after the first has ended at 0.3, and is over at 1.3, within the effect's 1.6.
        for (const [time, length] of [
          [0, 0.3],
          [0.4, 0.9],
        ] as const)
          for (const note of [74, 77, 81]) brass(into, { note, at: time, length });
      }),
      unlock: effect(
        1.2,
        -16,
        (into) => (thump(into, {}), run(into, [67, 72, 76, 79, 84], 0.07, bell, { at: 0.15 }), sparkle(into, 0.4, 0.7, 16)),
      ),
    },
  }),
  art('FeatureOffer', {
    pictures: {
      cherries: icon('cherries', 256),
      scales: icon('balance-scale', 256),
      gem: icon('gem-stone', 256),
    },
  }),
];
