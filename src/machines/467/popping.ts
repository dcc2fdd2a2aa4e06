import { par } from '../../runtime/steps.ts';
import { cells, keyOf } from '../../machine/answer.ts';
import { feature } from '../../machine/machine.ts';
import { play, playSound, set, stopSound } from '../../machine/screen.ts';

export const cob = 13;
export const fewestCobs = 7;
const sound = `icon_${cob}`;

/** Enough cobs pop together, to one long crackle, before any win is shown. */
export const popping = feature({
  model: (spin) => cells(spin, cob).map(keyOf),
  play: {
    beforeWinLines: (found) =>
      found.length >= fewestCobs && [
        playSound(sound),
        par(...found.map((cell) => play(cell, 'win'))),
        stopSound(sound),
        found.map((cell) => set(cell, 'default')),
      ],
  },
  takes: [cob],
  brings: { pictures: { [cob]: 'cob' }, sounds: { [sound]: '467/popping-loop' } },
});
