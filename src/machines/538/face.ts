import { halo } from '../../../assets/draw/light.ts';
import { box, oval, star } from '../../../assets/draw/shapes.ts';
import { solid } from '../../../assets/draw/solid.ts';
import { each, lin, line, path, rad } from '../../../assets/draw/svg.ts';
import type { Face } from '../../../assets/faces/face.ts';
import { icon } from '../../../assets/package.ts';
import { bell, run } from '../../../assets/sounds/instruments.ts';
import { effect } from '../../../assets/sounds/track.ts';

/** As wide as two reels and as high as three rows. */
const wholePlanet = () =>
  halo(270, 404, 268, '#b08aff', 0.9) +
  path('M-6 470Q270 250 546 330L540 372Q290 300 20 512z', { fill: lin(['#ffe8a0', '#e88a3a']), opacity: 0.9 }) +
  solid([{ d: oval(270, 400, 196), c: ['#ffd8f0', '#b05ad8', '#4a1c88'], round: true, soft: 16 }], { line: 12 }) +
  each(5, (i) =>
    line(`M${100 + i * 8} ${300 + i * 48}Q270 ${350 + i * 48} ${440 - i * 8} ${290 + i * 48}`, '#fff0ff', 14, { opacity: 0.25 }),
  ) +
  path('M-6 470Q250 620 546 330L556 362Q280 680 2 512z', { fill: lin(['#fff6c8', '#f0a04a', '#8a3c1c']) }) +
  each(6, (i) => path(star(60 + ((i * 97) % 430), i % 2 ? 90 + i * 14 : 690 - i * 12, 4, 20, 6), { fill: '#fffbe0' }));

/** A page with a star pasted on it. */
const note = () =>
  halo(128, 128, 122, '#8ab8ff', 0.7) +
  solid([{ d: box(40, 24, 176, 208, 16), c: ['#fffdf0', '#f0e4c0', '#c0a878'], soft: 6 }]) +
  each(4, (i) => line(`M62 ${74 + i * 38}H194`, '#7a9ad8', 5, { opacity: 0.55 })) +
  path(star(128, 112, 5, 64, 30), { fill: rad(['#fffbd0', '#ffd23a', '#f09010']), stroke: '#8a4a08', 'stroke-width': 6 });

export default [
  {
    machine: 538,
    name: "Stargazer's Notebook",
    level: 51,
    scenery: 'space',
    light: 'indigo starlight',
    frame: 'brass',
    symbols: ['telescope', 'glowing-star', 'ringed-planet', 'crescent-moon', 'open-book'],
    tune: { beatsAMinute: 92, root: 61, scale: 'lydian', lead: 'bell', beat: 'soft', seed: 538 },
    moreSymbols: { note, coin: note },
    largeSymbols: { 'whole-planet': wholePlanet },
    pictures: { telescope: icon('telescope', 190), star: icon('glowing-star', 130) },
    sounds: { twinkle: effect(1.1, -20, (into) => run(into, [79, 83, 86, 91, 95], 0.09, bell, { length: 0.3 })) },
  },
] satisfies Face[];
