import { halo } from '../../../assets/draw/light.ts';
import { noto } from '../../../assets/draw/noto.ts';
import { box } from '../../../assets/draw/shapes.ts';
import { at, lin, path } from '../../../assets/draw/svg.ts';
import { symbols } from '../../../assets/draw/symbols.ts';
import { coin } from '../../../assets/draw/treasure.ts';
import type { Face } from '../../../assets/faces/face.ts';
import { icon } from '../../../assets/package.ts';
import { reed, run } from '../../../assets/sounds/instruments.ts';
import { effect } from '../../../assets/sounds/track.ts';

const tip = (light: string) => () => halo(128, 128, 126, light, 0.9) + coin(128, 128, 116) + at(66, 66, 0.48, noto('musical-note'));
const pane = (light: string, dark: string) => () =>
  path(box(64, 48, 128, 160, 10), { fill: lin([light, dark]), opacity: 0.7 }) +
  path('M128 50V206M66 124H190', { stroke: '#181038', 'stroke-width': 9, opacity: 0.7 });
const carrying = (tier: 'mini' | 'minor' | 'major') => () => halo(128, 128, 126, '#ffe46a', 1) + at(10, 10, 0.92, symbols[tier]());

export default [
  {
    machine: 553,
    name: 'Rooftop Saxophone',
    level: 30,
    scenery: 'city',
    light: 'indigo rain',
    frame: 'neon',
    symbols: ['saxophone', 'musical-keyboard', 'trombone', 'studio-microphone', 'cocktail-glass'],
    tune: { beatsAMinute: 96, root: 58, scale: 'dorian', lead: 'reed', beat: 'soft', seed: 553 },
    moreSymbols: {
      tip: tip('#8ab8ff'),
      'dark-tip': tip('#4a3c8a'),
      window: pane('#6a5aa8', '#3a2c70'),
      'dark-window': pane('#3c3470', '#241c4c'),
      'mini-tip': carrying('mini'),
      'minor-tip': carrying('minor'),
      'major-tip': carrying('major'),
    },
    pictures: { saxophone: icon('saxophone', 210) },
    sounds: {
      riff: effect(1.5, -19, (into) => run(into, [58, 61, 63, 65, 63, 68, 70], 0.16, reed, { length: 0.22, tremolo: [6, 0.3] })),
      solo: effect(1.1, -19, (into) => run(into, [70, 73, 75, 77, 82], 0.14, reed, { length: 0.26, tremolo: [6, 0.3] })),
    },
  },
] satisfies Face[];
