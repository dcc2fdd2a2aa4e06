import { halo, tinted } from '../../../assets/draw/light.ts';
import { noto } from '../../../assets/draw/noto.ts';
import { at, group } from '../../../assets/draw/svg.ts';
import { symbols } from '../../../assets/draw/symbols.ts';
import type { Face } from '../../../assets/faces/face.ts';
import { clink } from '../../../assets/sounds/instruments.ts';
import { effect } from '../../../assets/sounds/track.ts';

export default [
  {
    machine: 543,
    name: 'Rattling Dice Room',
    level: 70,
    scenery: 'vault',
    light: 'green baize',
    frame: 'bulbs',
    symbols: ['game-die', 'spade-suit', 'heart-suit', 'club-suit', 'diamond-suit'],
    tune: { beatsAMinute: 110, root: 58, scale: 'dorian', lead: 'mallet', beat: 'club', seed: 543 },
    moreSymbols: {
      crown: 'crown',
      'blue-die': () => halo(128, 128, 126, '#7ad8ff', 0.9) + at(0, 0, 1, symbols.dice()),
      'gold-die': () => halo(128, 128, 126, '#ffd84a', 1) + at(18, 18, 0.86, group({ filter: tinted('#ffc83a') }, noto('game-die'))),
    },
    sounds: {
      rattle: effect(0.9, -20, (into) => {
        for (let i = 0; i < 9; i++) clink(into, { at: 0.06 * i + 0.004 * i * i, note: 70 + (i % 3), level: 0.9 - 0.07 * i });
      }),
    },
  },
] satisfies Face[];
