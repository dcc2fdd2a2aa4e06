/*
 * Draws and sounds the forge where a dragon heats chests: the anvil, the flame, the dragon in
 * separate pieces, and three effects. Pictures are functions that return SVG text, in which later
 * shapes cover earlier ones, and the package at the end gives each its size. Those sizes belong to
 * the coordinates inside the functions, so one cannot change without the other. Head, neck, paw
 * and rock are separate pictures, so they can be placed and moved on their own.
 */
import { INK } from '../../../../assets/draw/colours.ts';
import { halo } from '../../../../assets/draw/light.ts';
import { noto } from '../../../../assets/draw/noto.ts';
import { oval, poly } from '../../../../assets/draw/shapes.ts';
import { solid } from '../../../../assets/draw/solid.ts';
import { at, each, lin, line, path, type Svg } from '../../../../assets/draw/svg.ts';
import { landscape } from '../../../../assets/faces/landscape.ts';
import { art, drawing, symbolDrawing } from '../../../../assets/package.ts';
import { bell, brass, run, sparkle, thump } from '../../../../assets/sounds/instruments.ts';
import { effect, play } from '../../../../assets/sounds/track.ts';

const iron = ['#c8c0e8', '#6c6490', '#2c2448'];
/**
 * The foot comes first and its top edge, at 118, lies under the block, which reaches down to 122,
 * so no gap shows between them.
 */
const anvil = (): Svg =>
  solid([
    { d: poly([[120, 118], [360, 118], [330, 176], [400, 210], [80, 210], [150, 176]]), c: iron, soft: 7 }, // prettier-ignore
    { d: 'M20 40H420Q470 44 476 74Q430 118 330 122H150Q60 118 20 40z', c: iron, soft: 8, seam: 7 },
  ]);
/**
 * From back to front: a glow, the orange flame and a smaller pale one as its hot core. The flame's
 * tip is at the left and it widens to the right.
 */
const breath = (): Svg =>
  halo(130, 90, 128, '#ffd050', 0.8, 88) +
  solid([
    { d: 'M8 90Q70 10 190 22Q150 50 250 60Q190 86 256 112Q170 118 196 160Q70 170 8 90z', c: ['#ffd84a', '#ff7a1c', '#d0201c'], soft: 6 },
    { d: 'M20 90Q80 48 150 60Q130 84 196 92Q130 104 146 126Q70 132 20 90z', c: ['#fffbe0', '#ffe46a', '#ffb01c'], soft: 5 },
  ]);
/**
 * One drawing for both sizes, 300 in the game and 150 at the entrance.
 */
const dragon = () => at(0, 0, 1, noto('dragon-face'));
/** From below the head down into the rock, 190 × 460. */
const neck = (): Svg =>
  solid([
    { d: 'M30 452C-20 330 110 240 34 10H158C230 220 100 330 166 452z', c: ['#7ae06a', '#1e9c50', '#0a5c38'], soft: 8 },
    { d: 'M84 452C40 340 160 240 96 10H150C212 220 84 330 146 452z', c: ['#f4f0a0', '#c8c850', '#7c8c2c'], soft: 4, seam: 5 },
  ]) +
  each(10, (i) => {
    // The middle of each tenth, from 0.05 to 0.95, so no line falls on the very ends of the neck.
    const share = (i + 0.5) / 10;
    // A point on a cubic Bézier curve for one coordinate, with its four control values in order
    // from the top.
    const along = ([a, b, c, d]: readonly number[]) =>
      a! * (1 - share) ** 3 + 3 * b! * share * (1 - share) ** 2 + 3 * c! * share ** 2 * (1 - share) + d! * share ** 3;
    // The numbers follow the edges of the pale belly above, so a new shape there needs new ones
    // here. The ends are drawn in by 7 to stay clear of the outline. For the first line, at 0.05,
    // that gives roughly (111, 44) to (147, 41).
    const [left, right] = [[96, 160, 40, 84], [146, 212, 84, 146]].map(along); // prettier-ignore
    return line(`M${left! + 7} ${along([10, 240, 340, 452])}L${right! - 7} ${along([10, 220, 330, 452])}`, '#5c7420', 5, { opacity: 0.7 });
  });
/** A paw that holds on to the rock, 100 × 76. */
const paw = (): Svg =>
  solid([
    ...[20, 50, 80].map((x) => ({ d: `M${x - 9} 46L${x} 74L${x + 9} 46z`, c: ['#fffbe0', '#ffe08a', '#b8842c'], soft: 2 })),
    ...[22, 78, 50].map((x) => ({ d: oval(x, 36, 18, 24), c: ['#7ae06a', '#1e9c50', '#0a5c38'], soft: 5, seam: 5 })),
  ]);
/** The floor on which dragon and anvil stand, 1000 × 300. */
const rock = (): Svg => {
  // The lighter surface below repeats this edge from 96,92 to 930,104, and the cracks start at its
  // front corners. Moving a point here means moving it there too.
  const top = 'M0 300L40 150L96 92L190 60L330 44L520 52L700 40L840 66L930 104L968 170L1000 300z';
  return (
    path(top, { fill: lin(['#8c4038', '#4c1c2c', '#24081c']), stroke: INK, 'stroke-width': 8, 'stroke-linejoin': 'round' }) +
    path('M96 92L190 60L330 44L520 52L700 40L840 66L930 104L760 92L520 104L260 88z', { fill: '#ffb070', opacity: 0.4 }) +
    line('M260 88L210 190L250 300M520 104L560 200L530 300M760 92L820 190L790 300', INK, 5, { opacity: 0.35 })
  );
};
/**
 * Drawn on a large square and shown at 40, so finer detail would be lost.
 */
const ember = () => solid([{ d: oval(128, 128, 90), c: ['#fffbe0', '#ffb01c', '#e0401c'], round: true }]);

export default [
  art('EnhancerMiniGame', {
    pictures: {
      ...landscape('forge', { machine: 21, scenery: 'cave', light: 'copper firelight' }),
      anvil: drawing(490, 220, anvil, { over: 12 }),
      breath: drawing(260, 180, breath, { over: 14 }),
      dragon: symbolDrawing(300, dragon),
      neck: drawing(190, 460, neck, { over: 12 }),
      paw: drawing(100, 76, paw, { over: 12 }),
      rock: drawing(1000, 300, rock, { over: 6 }),
      ember: symbolDrawing(40, ember),
    },
    sounds: {
      fire: effect(1, -20, (into) => {
        // Noise whose band rises from 500 to 1800, with a soft start, makes the rush of the fire.
        play(into, { wave: 'noise', length: 0.9, attack: 0.15, fall: 2, band: 500, cutTo: 1800, sharpness: 0.7, level: 1 });
        // A low falling note under the noise gives the flame weight.
        thump(into, { note: 40, to: 30, length: 0.5, level: 0.7 });
      }),
      better: effect(0.8, -21, (into) => {
        bell(into, { note: 84, bend: [5.4, 2], length: 0.5 }); // a hammer on iron
        // The second blow follows 0.13 later, seven semitones higher and softer, and ends at 0.73.
        bell(into, { at: 0.13, note: 91, bend: [5.4, 2], length: 0.6, level: 0.7 });
      }),
      best: effect(1.5, -18, (into) => {
        // Four rising notes 0.1 apart; the last begins at 0.3 and, with a length of 0.4, lasts
        // until 0.7.
        run(into, [55, 62, 67, 74], 0.1, brass, { length: 0.4 });
        // Begins at 0.5, while the brass still sounds, so the two run into each other without a
        // pause.
        sparkle(into, 0.5, 0.8, 14);
      }),
    },
  }),
  art('EnhancerMiniGame/Entrance', { pictures: { dragon: symbolDrawing(150, dragon) } }),
];
