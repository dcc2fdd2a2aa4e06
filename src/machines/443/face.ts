import { GOLD, label } from '../../../assets/draw/letters.ts';
import { halo } from '../../../assets/draw/light.ts';
import { noto } from '../../../assets/draw/noto.ts';
import { oval } from '../../../assets/draw/shapes.ts';
import { solid } from '../../../assets/draw/solid.ts';
import { at, each, type Svg } from '../../../assets/draw/svg.ts';
import type { Face } from '../../../assets/faces/face.ts';
import { icon, symbolDrawing } from '../../../assets/package.ts';
import { thump } from '../../../assets/sounds/instruments.ts';
import { effect, play } from '../../../assets/sounds/track.ts';

/** A wild berry that multiplies. */
const berries = (turned: number, light: string) => (): Svg =>
  halo(128, 118, 126, light, 0.9) + at(30, -6, 0.76, noto('blueberries', turned)) + label('WILD', 128, 208, 74, { fill: GOLD, max: 230 });

const green = ['#8ad860', '#3a8a34', '#144a20'] as const;
const blue = ['#a8b8ff', '#4a58c8', '#1c2470'] as const;
const places = [[70, 120], [118, 84], [170, 112], [98, 168], [150, 172], [196, 160]] as const; // prettier-ignore
const bush = (): Svg =>
  solid(
    [
      { d: 'M20 236C4 176 28 120 70 110C78 60 150 44 176 92C226 92 254 160 236 236z', c: green, soft: 8 },
      ...places.map(([x, y]) => ({ d: oval(x, y, 15), c: blue, seam: 4, round: true as const })),
    ],
    { line: 12 },
  );
const earth = ['#e8d08a', '#b0a04a', '#5a5a24'] as const;
const hill = (): Svg =>
  solid([{ d: 'M4 236C50 140 90 100 136 100C186 100 226 150 252 236z', c: earth, soft: 9 }], { line: 12 }) +
  each(3, (i) => at(50 + i * 52, 104 + (i % 2) * 44, 0.26, noto('blueberries')));

const growl = effect(0.7, -19, (into) => {
  thump(into, { note: 62, to: 50, length: 0.4 });
  play(into, { wave: 'saw', note: 57, to: 50, length: 0.6, fall: 2, cut: 2400, tremolo: [26, 0.6] });
});

export default [
  {
    machine: 443,
    name: 'Blueberry Bear',
    level: 64,
    scenery: 'forest',
    light: 'golden afternoon',
    frame: 'timber',
    symbols: ['bear', 'honey-pot', 'blueberries', 'fish', 'honeybee'],
    tune: { beatsAMinute: 92, root: 62, scale: 'major', lead: 'reed', beat: 'hand', seed: 443 },
    moreSymbols: { 'double-wild': berries(40, '#d8b0ff'), 'triple-wild': berries(120, '#ffb0c0') },
    pictures: { bush: symbolDrawing(280, bush), hill: symbolDrawing(280, hill), bear: icon('bear', 320) },
    sounds: { growl },
  },
] satisfies Face[];
