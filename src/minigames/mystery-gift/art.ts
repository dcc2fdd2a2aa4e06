import { COLOURS } from '../../../assets/draw/colours.ts';
import { noto } from '../../../assets/draw/noto.ts';
import { landscape } from '../../../assets/faces/landscape.ts';
import { songIn } from '../../../assets/faces/song.ts';
import { art, drawEach, drawing, symbolDrawing } from '../../../assets/package.ts';
import { bell, brass, crash, mallet, run, sparkle, thump } from '../../../assets/sounds/instruments.ts';
import { effect, play } from '../../../assets/sounds/track.ts';
import { giftPieces } from '../../framework/look/boxes.art.ts';

const { gold } = COLOURS;

export default art('MysteryGift/MiniGame', {
  pictures: {
    ...landscape('sky', { machine: 43, scenery: 'clouds', light: 'rosy morning' }),
    ...drawEach({ ...giftPieces(['#c8ff9a', '#48c23c', '#12702c'], [gold[0]!, gold[1]!, gold[2]!]) }, 'box-', (draw) =>
      drawing(256, 256, draw),
    ),
    joker: symbolDrawing(140, () => noto('joker')),
    cloud: symbolDrawing(260, () => noto('cloud')),
  },
  songs: { music: songIn('clouds', 43, 104) },
  sounds: {
    appear: effect(0.9, -22, (into) => run(into, [67, 71, 74, 79], 0.1, bell)),
    normal: effect(0.8, -21, (into) => run(into, [72, 76, 79], 0.08, mallet)),
    multiplier: effect(1, -20, (into) => run(into, [64, 69, 73, 76, 81], 0.08, mallet)),
    joker: effect(1.4, -19, (into) => {
      run(into, [60, 64, 67, 72, 76], 0.1, brass);
      sparkle(into, 0.5, 0.8, 12);
    }),
    joker_multiplier: effect(1.6, -19, (into) => {
      run(into, [60, 65, 69, 72, 77, 81], 0.1, brass);
      sparkle(into, 0.5, 1, 16);
    }),
    stamp: effect(0.6, -17, (into) => {
      thump(into, { level: 0.6 });
      mallet(into, { note: 67, length: 0.2 });
      play(into, { wave: 'noise', length: 0.12, band: 1100, sharpness: 0.8, level: 0.9 });
    }),
    counting: effect(2.4, -25, (into) =>
      run(
        into,
        Array.from({ length: 24 }, (_, i) => 72 + (i % 12)),
        0.1,
        mallet,
      ),
    ),
    explosion: effect(0.7, -19, (into) => {
      thump(into, { note: 44 });
      crash(into, { level: 0.5 });
    }),
    congratulations: effect(1.8, -18, (into) => {
      run(into, [72, 76, 79, 84, 88, 91], 0.09, bell);
      sparkle(into, 0.3, 1.4, 24);
    }),
  },
});
