import type { Tones } from '../../../assets/draw/colours.ts';
import { label } from '../../../assets/draw/letters.ts';
import { glint } from '../../../assets/draw/light.ts';
import { box, oval } from '../../../assets/draw/shapes.ts';
import { solid } from '../../../assets/draw/solid.ts';
import type { Svg } from '../../../assets/draw/svg.ts';
import type { Face } from '../../../assets/faces/face.ts';
import { symbolDrawing } from '../../../assets/package.ts';
import { clink, thump } from '../../../assets/sounds/instruments.ts';
import { effect } from '../../../assets/sounds/track.ts';

const glazes = {
  multiplier: ['#ff9c8c', '#e0344a', '#8a0c34'],
  respins: ['#8fe6ff', '#2794d5', '#144890'],
  booster: ['#e2a8ff', '#9a44de', '#4a1490'],
} as const satisfies Record<string, Tones>;
const gold = ['#fff08a', '#ffbe1c', '#b8660a'] as const;

/** A glazed jar with a golden neck, and on its belly what it brings. */
const pot = (glaze: Tones, mark: string) => (): Svg =>
  solid([
    { d: oval(42, 128, 26, 34), c: gold, soft: 4 },
    { d: oval(214, 128, 26, 34), c: gold, soft: 4 },
    {
      d: 'M84 60C20 96 14 190 74 240H182C242 190 236 96 172 60z',
      c: glaze,
      soft: 9,
      gloss: ['M78 84C48 108 40 146 50 174C58 140 70 112 96 92z'],
    },
    { d: box(70, 34, 116, 34, 14), c: gold, soft: 5 },
  ]) + label(mark, 128, 186, 86);

const token = (glaze: Tones, mark: string, size: number) => (): Svg =>
  solid([
    { d: oval(128, 128, 112), c: gold, soft: 7 },
    { d: oval(128, 128, 88), c: glaze, round: true, seam: 6 },
  ]) +
  label(mark, 128, 128 + size * 0.36, size) +
  glint(196, 60, 24);

export default [
  {
    machine: 580,
    name: "Smuggler's Cellar",
    level: 111,
    scenery: 'harbour',
    light: 'teal night',
    frame: 'stone',
    symbols: ['treasure-chest', 'old-key', 'own:lantern', 'amphora', 'own:pearl'],
    tune: { beatsAMinute: 104, root: 63, scale: 'major', lead: 'mallet', beat: 'soft', seed: 580 },
    moreSymbols: { booster: token(glazes.booster, '+', 104), multiplier: token(glazes.multiplier, '×', 104) },
    pictures: {
      'pot-multiplier': symbolDrawing(120, pot(glazes.multiplier, '×')),
      'pot-respins': symbolDrawing(120, pot(glazes.respins, '+')),
      'pot-booster': symbolDrawing(120, pot(glazes.booster, '%')),
    },
    sounds: {
      // Lids that are lifted from stoneware.
      pots: effect(0.9, -20, (into) => {
        for (const [i, at] of [0, 0.14, 0.28].entries()) {
          thump(into, { at, level: 0.5 });
          clink(into, { at: at + 0.05, note: 76 + 4 * i, level: 0.5 });
        }
      }),
    },
  },
] satisfies Face[];
