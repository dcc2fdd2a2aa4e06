/*
 * Puts together the art package of the people: their body pictures, a shadow, a speech bubble, a
 * smile and two short sounds. `character.ts` plays the sounds as `SocialLiftCharacters/sit` and
 * `SocialLiftCharacters/rise`, so the package name and these keys must stay in step with it.
 * Sitting down plays the notes 76 and 69, getting up the same two in reverse.
 */
import { oval } from '../../../../../assets/draw/shapes.ts';
import { solid } from '../../../../../assets/draw/solid.ts';
import { path, rad } from '../../../../../assets/draw/svg.ts';
import { art, drawing, icon } from '../../../../../assets/package.ts';
import { mallet, run } from '../../../../../assets/sounds/instruments.ts';
import { effect } from '../../../../../assets/sounds/track.ts';
import { peoplePictures } from './people.art.ts';

/**
 * The opacity falls from 0.55 in the middle to 0 at the rim, so the shadow has no hard edge.
 */
const shadow = () =>
  path(oval(46, 16, 44, 15), {
    fill: rad([
      ['#1a0430', 0, 0.55],
      ['#1a0430', 0.6, 0.4],
      ['#1a0430', 1, 0],
    ]),
  });
const bubble = () =>
  solid(
    [
      {
        d: 'M39 4C62 4 74 16 74 34C74 52 60 62 48 63L39 76L32 63C16 62 4 52 4 34C4 16 16 4 39 4z',
        c: ['#ffffff', '#fff8ec', '#ecd4e4'],
        soft: 3,
      },
    ],
    { line: 6 },
  );

export default art('SocialLiftCharacters', {
  pictures: {
    ...peoplePictures,
    shadow: drawing(92, 32, shadow),
    bubble: drawing(78, 78, bubble, { over: 6 }),
    smile: icon('smiling-face-with-smiling-eyes', 52),
  },
  sounds: {
    sit: effect(0.35, -24, (into) => run(into, [76, 69], 0.08, mallet, { level: 0.5 })),
    rise: effect(0.3, -26, (into) => run(into, [69, 76], 0.08, mallet, { level: 0.5 })),
  },
});
