import type { Face } from '../../../assets/faces/face.ts';
import { icon } from '../../../assets/package.ts';
import { effect, play } from '../../../assets/sounds/track.ts';

const quack = effect(0.9, -20, (into) => {
  for (const at of [0, 0.24, 0.42]) play(into, { at, wave: 'saw', note: 62, to: 55, length: 0.16, band: 1500, sharpness: 3, fall: 3 });
});
const croak = effect(1, -20, (into) => {
  for (const [at, note] of [
    [0, 55],
    [0.36, 62],
  ] as const)
    play(into, { at, wave: 'square', note, to: note + 5, length: 0.3, cut: 2400, tremolo: [34, 0.9], fall: 1.5 });
});

export default [
  {
    machine: 477,
    name: 'Puddle Derby',
    level: 33,
    scenery: 'stadium',
    light: 'emerald morning',
    frame: 'bulbs',
    symbols: ['soccer-ball', 'trophy', 'megaphone', 'goal-net', 'running-shoe'],
    tune: { beatsAMinute: 124, root: 62, scale: 'major', lead: 'reed', beat: 'hand', seed: 477 },
    moreSymbols: { ticket: 'admission-tickets', medal: '1st-place-medal' },
    pictures: { ducks: icon('duck', 256), frogs: icon('frog', 256) },
    sounds: { quack, croak },
  },
] satisfies Face[];
