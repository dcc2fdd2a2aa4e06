import { INK, type Tones } from '../../../../assets/draw/colours.ts';
import { label } from '../../../../assets/draw/letters.ts';
import { shadow } from '../../../../assets/draw/light.ts';
import { random } from '../../../../assets/draw/random.ts';
import { box, oval } from '../../../../assets/draw/shapes.ts';
import { solid } from '../../../../assets/draw/solid.ts';
import { each, group, ink, lin, line, path, rad, type Svg, turn } from '../../../../assets/draw/svg.ts';
import { songIn } from '../../../../assets/faces/song.ts';
import { art, drawEach, drawing, icon, symbolDrawing } from '../../../../assets/package.ts';
import { bell, pluck, run } from '../../../../assets/sounds/instruments.ts';
import { effect } from '../../../../assets/sounds/track.ts';
import { worldOf } from '../../look/world.art.ts';

const petals: Readonly<Record<string, Tones>> = {
  pink: ['#ffd0ec', '#ff6ab4', '#a81c68'],
  blue: ['#d8ecff', '#5a9cff', '#1c3ca8'],
  gold: ['#fff6b8', '#ffb628', '#b85408'],
};
const blossom = (tones: Tones): Svg => {
  const petal = 'M64 62C40 44 42 8 64 6C86 8 88 44 64 62z';
  const around = (draw: Svg) => each(7, (i) => turn((360 / 7) * i, 64, 64, draw));
  return (
    group({ filter: shadow(3, 4, 0.4) }, around(ink(petal, 9))) +
    around(
      path(petal, { fill: lin([...tones].reverse()), stroke: tones[2], 'stroke-width': 2 }) +
        line('M64 14V44', tones[0], 4, { opacity: 0.7 }),
    ) +
    path(oval(64, 64, 20), { fill: rad(['#fff6a0', '#ffb020', '#9c4a08'], [0.4, 0.3, 0.8]), stroke: INK, 'stroke-width': 4 })
  );
};
const stem = (): Svg =>
  solid(
    [
      { d: 'M26 0H36V70H26z', c: ['#8ae86a', '#2c9c3c', '#0c5424'], soft: 2 },
      { d: 'M30 52C10 52 2 36 2 26C20 26 30 36 30 52z', c: ['#a8f07a', '#3cac44', '#0c5c28'], soft: 3, seam: 3 },
      { d: 'M32 60C52 60 60 44 60 32C44 32 32 44 32 60z', c: ['#a8f07a', '#3cac44', '#0c5c28'], soft: 3, seam: 3 },
    ],
    { line: 6 },
  );
const can = (): Svg =>
  solid(
    [
      {
        d: 'M150 104C196 74 226 96 216 140C210 172 180 182 156 176L154 158C182 160 196 148 198 128C200 108 184 104 154 124z',
        c: ['#9ae8ff', '#2c9cd8', '#0c4c88'],
        seam: 6,
      },
      { d: 'M74 150L28 84L12 92L6 74L44 54L50 72L42 78L92 124z', c: ['#9ae8ff', '#2c9cd8', '#0c4c88'], seam: 6 },
      { d: 'M74 92H164L172 208Q118 224 66 208z', c: ['#b8f4ff', '#34aae8', '#0c5494'], soft: 8, seam: 8 },
    ],
    { line: 12 },
  );

/** Upright the bed is so high that trees and sunflowers would stand among the flowers. */
const lawn = (): Svg => {
  const chance = random(295);
  const blade = () => {
    const [x, y] = [chance() * 720, 60 + chance() * 1540];
    return line(`M${x} ${y}q-6 -12 -12 -16M${x} ${y}q0 -14 2 -22M${x} ${y}q6 -10 14 -14`, '#b4ec9a', 4, { opacity: 0.22 });
  };
  const speck = (i: number) =>
    path(oval(chance() * 720, 60 + chance() * 1540, 3 + chance() * 3), { fill: ['#ff9ac8', '#ffe27a', '#ffffff'][i % 3], opacity: 0.85 });
  return path(box(0, 0, 720, 1600, 0), { fill: lin(['#9cd47c', '#5cac64', '#3c9458', '#2c7c4c']) }) + each(90, blade) + each(110, speck);
};

export const flowers = art('RoundFlowers', {
  pictures: {
    ...worldOf(295, 'meadow', 'pastel spring', { horizon: 'high' }),
    'world-upright': drawing(720, 1600, lawn, { over: 0, maxScale: 1 }),
    ...drawEach(petals, 'flower-', (tones) => drawing(128, 128, () => blossom(tones), { over: 6 })),
    stem: drawing(62, 72, stem, { over: 6 }),
    'watering-can': symbolDrawing(90, can),
    'times-two': symbolDrawing(90, () => label('×2', 128, 128, 150, { max: 240 })),
    beetle: icon('lady-beetle', 290),
  },
  songs: { music: songIn('meadow', 295, 116) },
  sounds: {
    open: effect(0.7, -20, (into) => (run(into, [74, 79, 83], 0.06, pluck), bell(into, { note: 86, at: 0.18, level: 0.4 }))),
  },
});
