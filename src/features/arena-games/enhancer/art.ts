import { halo } from '../../../../assets/draw/light.ts';
import { noto } from '../../../../assets/draw/noto.ts';
import { oval, poly } from '../../../../assets/draw/shapes.ts';
import { solid } from '../../../../assets/draw/solid.ts';
import { at, type Svg } from '../../../../assets/draw/svg.ts';
import { landscape } from '../../../../assets/faces/landscape.ts';
import { art, drawing, symbolDrawing } from '../../../../assets/package.ts';
import { bell, brass, run, sparkle, thump } from '../../../../assets/sounds/instruments.ts';
import { effect, play } from '../../../../assets/sounds/track.ts';

const iron = ['#c8c0e8', '#6c6490', '#2c2448'];
const anvil = (): Svg =>
  solid([
    { d: poly([[120, 118], [360, 118], [330, 176], [400, 210], [80, 210], [150, 176]]), c: iron, soft: 7 }, // prettier-ignore
    { d: 'M20 40H420Q470 44 476 74Q430 118 330 122H150Q60 118 20 40z', c: iron, soft: 8, seam: 7 },
  ]);
const breath = (): Svg =>
  halo(130, 90, 128, '#ffd050', 0.8, 88) +
  solid([
    { d: 'M8 90Q70 10 190 22Q150 50 250 60Q190 86 256 112Q170 118 196 160Q70 170 8 90z', c: ['#ffd84a', '#ff7a1c', '#d0201c'], soft: 6 },
    { d: 'M20 90Q80 48 150 60Q130 84 196 92Q130 104 146 126Q70 132 20 90z', c: ['#fffbe0', '#ffe46a', '#ffb01c'], soft: 5 },
  ]);
const dragon = () => at(0, 0, 1, noto('dragon-face'));
const ember = () => solid([{ d: oval(128, 128, 90), c: ['#fffbe0', '#ffb01c', '#e0401c'], round: true }]);

export default [
  art('EnhancerMiniGame', {
    pictures: {
      ...landscape('forge', { machine: 21, scenery: 'cave', light: 'copper firelight' }),
      anvil: drawing(490, 220, anvil, { over: 12 }),
      breath: drawing(260, 180, breath, { over: 14 }),
      dragon: symbolDrawing(300, dragon),
      ember: symbolDrawing(40, ember),
    },
    sounds: {
      fire: effect(1, -20, (into) => {
        play(into, { wave: 'noise', length: 0.9, attack: 0.15, fall: 2, band: 500, cutTo: 1800, sharpness: 0.7, level: 1 });
        thump(into, { note: 40, to: 30, length: 0.5, level: 0.7 });
      }),
      better: effect(0.8, -21, (into) => {
        bell(into, { note: 84, bend: [5.4, 2], length: 0.5 }); // a hammer on iron
        bell(into, { at: 0.13, note: 91, bend: [5.4, 2], length: 0.6, level: 0.7 });
      }),
      best: effect(1.5, -18, (into) => {
        run(into, [55, 62, 67, 74], 0.1, brass, { length: 0.4 });
        sparkle(into, 0.5, 0.8, 14);
      }),
    },
  }),
  art('EnhancerMiniGame/Entrance', { pictures: { dragon: symbolDrawing(150, dragon) } }),
];
