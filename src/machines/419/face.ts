import { GOLD, label } from '../../../assets/draw/letters.ts';
import { halo, rays } from '../../../assets/draw/light.ts';
import { noto } from '../../../assets/draw/noto.ts';
import { solid } from '../../../assets/draw/solid.ts';
import { at, each, line, type Svg } from '../../../assets/draw/svg.ts';
import { symbols } from '../../../assets/draw/symbols.ts';
import type { Face } from '../../../assets/faces/face.ts';
import { icon } from '../../../assets/package.ts';
import { brass, thump } from '../../../assets/sounds/instruments.ts';
import { effect } from '../../../assets/sounds/track.ts';

/** A sheet of music with a corner turned down. */
const sheet = (): Svg =>
  solid(
    [
      { d: 'M40 26H176L216 66V230H40Z', c: ['#fffdf0', '#f8e8c0', '#d8b070'], soft: 6 },
      { d: 'M176 26V66H216Z', c: ['#fff0c8', '#e0b878', '#b08040'], seam: 5 },
    ],
    { line: 13 },
  ) +
  each(5, (i) => line(`M58 ${92 + 27 * i}H198`, '#b89868', 5)) +
  at(54, 76, 0.56, symbols.notes());

/** So many of them win each jackpot. */
const goldenHorn = (): Svg =>
  rays(128, 104, 126, 14, '#ffd84a', 0.9) +
  halo(128, 104, 110, '#fff6c0', 0.9) +
  at(34, 4, 0.74, noto('postal-horn')) +
  label('JACKPOT', 128, 222, 56, { fill: GOLD, max: 240 });

/** One step higher for each reel. */
const fanfare = Object.fromEntries(
  [62, 66, 69, 74, 78].map((note, reel) => [
    `fanfare-${reel}`,
    effect(0.8, -20, (into) => {
      thump(into, { level: 0.5 });
      brass(into, { note, length: 0.5 });
      brass(into, { note: note + 12, at: 0.08, length: 0.5, level: 0.5 });
    }),
  ]),
);

export default [
  {
    machine: 419,
    name: 'Oompah Overture',
    level: 9,
    scenery: 'stage',
    light: 'lilac mist',
    frame: 'brass',
    symbols: ['own:trumpet', 'trombone', 'drum', 'accordion', 'own:notes'],
    tune: { beatsAMinute: 97, root: 62, scale: 'lydian', lead: 'reed', beat: 'none', seed: 419 },
    moreSymbols: { sheet, 'golden-horn': goldenHorn },
    pictures: { solo: icon('saxophone', 170), trio: icon('violin', 170), orchestra: icon('harp', 170) },
    sounds: fanfare,
  },
] satisfies Face[];
