import { halo } from '../../../assets/draw/light.ts';
import { noto } from '../../../assets/draw/noto.ts';
import { oval } from '../../../assets/draw/shapes.ts';
import { at, each, path, rad, type Svg, turn } from '../../../assets/draw/svg.ts';
import { symbols } from '../../../assets/draw/symbols.ts';
import { coin } from '../../../assets/draw/treasure.ts';
import type { Face } from '../../../assets/faces/face.ts';
import { drawing } from '../../../assets/package.ts';
import { bell, run } from '../../../assets/sounds/instruments.ts';
import { effect } from '../../../assets/sounds/track.ts';

/** By what they are worth, in bets. */
const rims: Readonly<Record<number, string>> = { 1: '#5ab0ff', 2: '#4ad88a', 3: '#ffb03a', 5: '#ff5a6a', 10: '#c86aff' };
const chip = (rim: string) => (): Svg =>
  halo(128, 128, 126, rim, 0.9) +
  coin(128, 128, 118) +
  path(oval(128, 128, 92), { fill: 'none', stroke: rim, 'stroke-width': 17 }) +
  at(66, 44, 0.48, symbols.bell());

/** Glass in lead, with a light behind it. */
const windowGlass = (): Svg =>
  path(oval(60, 60, 56), { fill: '#3a2418' }) +
  each(8, (i) => turn(45 * i, 60, 60, path('M60 56L44 18Q60 2 76 18z', { fill: ['#ffd85a', '#ff7a6a', '#6ad0ff', '#8af09a'][i % 4]! }))) +
  path(oval(60, 60, 15), { fill: rad(['#ffffff', '#ffe88a', '#ffb02a']) });

export default [
  {
    machine: 502,
    name: 'Belfry Square',
    level: 13,
    scenery: 'village',
    light: 'golden sunset',
    frame: 'stone',
    symbols: ['own:bell', 'dove', 'mantelpiece-clock', 'candle', 'old-key'],
    tune: { beatsAMinute: 100, root: 62, scale: 'major', lead: 'bell', beat: 'soft', seed: 502 },
    moreSymbols: {
      ...Object.fromEntries(Object.entries(rims).map(([bets, rim]) => [`chip-${bets}`, chip(rim)])),
      coin: chip(rims[1]!),
      scroll: 'scroll',
      'golden-bell': () => halo(128, 128, 126, '#ffe46a', 1) + at(2, 0, 0.98, symbols.bell()) + at(150, 4, 0.38, noto('musical-notes')),
    },
    pictures: {
      lamp: drawing(40, 40, () =>
        path(oval(20, 20, 17), { fill: rad(['#ffffff', '#f4f0ff', '#a8a0c0']), stroke: '#2a1a12', 'stroke-width': 4 }),
      ),
      window: drawing(120, 120, windowGlass, { over: 4 }),
    },
    sounds: {
      bells: effect(1.5, -18, (into) => run(into, [74, 69, 71, 62, 74], 0.2, bell, { length: 0.7 })),
    },
  },
] satisfies Face[];
