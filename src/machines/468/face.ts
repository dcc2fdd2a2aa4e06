import { noto } from '../../../assets/draw/noto.ts';
import type { Face } from '../../../assets/faces/face.ts';
import { clink, thump } from '../../../assets/sounds/instruments.ts';
import { effect, play } from '../../../assets/sounds/track.ts';

export default [
  {
    machine: 468,
    name: 'Dented Armour',
    level: 29,
    scenery: 'rampart',
    light: 'copper sunset',
    frame: 'stone',
    symbols: ['shield', 'castle', 'horse', 'trophy', 'scroll'],
    tune: { beatsAMinute: 106, root: 55, scale: 'minor', lead: 'reed', beat: 'hand', seed: 468 },
    moreSymbols: { sword: 'crossed-swords', dagger: 'dagger', goblin: () => noto('goblin', 250), ogre: 'ogre', dragon: 'dragon-face' },
    sounds: {
      swish: effect(0.5, -22, (into) => play(into, { wave: 'noise', band: 900, cutTo: 5200, sharpness: 1.4, length: 0.4, attack: 0.08 })),
      clang: effect(0.9, -18, (into) => {
        thump(into, { level: 0.8 });
        for (const at of [0, 0.05]) clink(into, { note: 72, at, length: 0.8 });
      }),
    },
  },
] satisfies Face[];
