import { background } from '../../../assets/draw/background.ts';
import { at } from '../../../assets/draw/svg.ts';
import { landscape } from '../../../assets/faces/landscape.ts';
import { songIn } from '../../../assets/faces/song.ts';
import { themeOf } from '../../../assets/faces/theme.ts';
import { art, drawing, symbolDrawing } from '../../../assets/package.ts';
import { bell, mallet as marimba, run, sparkle, thump } from '../../../assets/sounds/instruments.ts';
import { effect, loop, play } from '../../../assets/sounds/track.ts';
import { basket, drum, lion, mallet, pointer, wolf } from './heroes.art.ts';

const forest = { machine: 32, scenery: 'forest', light: 'blue moonlight' } as const;
const raised = (width: number, height: number, by: number) =>
  drawing(width, height, () => at(0, -by, 1, background(themeOf({ ...forest, frame: 'brass' }), width, height + by + 8)), {
    over: 0,
    maxScale: 1,
  });

export default [
  art('Heroes/MiniGame/Lion', {
    pictures: {
      ...landscape('savanna', { machine: 31, scenery: 'savanna', light: 'golden sunset' }),
      drum: symbolDrawing(300, drum),
      mallet: symbolDrawing(200, mallet),
      pointer: drawing(120, 100, pointer, { over: 12 }),
    },
    songs: { music: songIn('savanna', 31, 116) },
    sounds: {
      hit: effect(1, -17, (into) => {
        thump(into, { level: 1.3, note: 45 });
        run(into, [60, 67, 72], 0.05, marimba, { at: 0.05 });
      }),
      counter: loop(0.4, -26, (into) => run(into, [84, 88, 91, 96], 0.1, bell)),
    },
  }),
  art('Heroes/MiniGame/Wolf', {
    pictures: {
      ...landscape('forest', forest),
      // The ribbon hides the moon, so that no words lie on it.
      forest: raised(1600, 720, 272),
      'forest-upright': raised(720, 1600, 130),
      'basket-closed': symbolDrawing(230, () => basket(true)),
      'basket-open': symbolDrawing(230, () => basket(false)),
    },
    songs: { music: songIn('forest', 32, 88) },
    sounds: {
      howl: effect(1.8, -21, (into) => {
        play(into, { wave: 'triangle', note: 60, to: 72, length: 0.7, attack: 0.1, fall: 0, cut: 1400 });
        play(into, { at: 0.7, wave: 'triangle', note: 72, to: 64, length: 1, attack: 0.02, fall: 1, cut: 1400 });
      }),
      open: effect(0.8, -21, (into) => sparkle(into, 0, 0.6, 12)),
    },
  }),
  art('Heroes/Indication', { pictures: { hero_0: symbolDrawing(260, lion), hero_1: symbolDrawing(260, wolf) } }),
];
