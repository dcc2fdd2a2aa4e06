import { GOLD, label } from '../../../assets/draw/letters.ts';
import { halo } from '../../../assets/draw/light.ts';
import { noto } from '../../../assets/draw/noto.ts';
import { at } from '../../../assets/draw/svg.ts';
import type { Face } from '../../../assets/faces/face.ts';
import { effect, play } from '../../../assets/sounds/track.ts';

const wildWith =
  (who: string, turned = 0) =>
  () =>
    halo(128, 118, 126, '#fff0c0', 0.9) + at(38, -10, 0.72, noto(who, turned)) + label('WILD', 128, 208, 74, { fill: GOLD, max: 230 });

const wind = effect(0.8, -24, (into) => {
  play(into, { wave: 'noise', length: 0.75, attack: 0.25, fall: 2, band: 900, cutTo: 400, level: 0.6 });
});

export default [
  {
    machine: 474,
    name: 'Soft Landing',
    level: 99,
    scenery: 'clouds',
    light: 'apricot sunset',
    frame: 'timber',
    symbols: ['parachute', 'small-airplane', 'balloon', 'bird', 'backpack'],
    tune: { beatsAMinute: 100, root: 65, scale: 'lydian', lead: 'bell', beat: 'soft', seed: 474 },
    moreSymbols: { jumper: wildWith('parachute', 150), landed: wildWith('parachute', -80) },
    sounds: { wind },
  },
] satisfies Face[];
