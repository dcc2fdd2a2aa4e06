import { cells, keyOf } from '../../machine/answer.ts';
import { feature } from '../../machine/machine.ts';
import { topMostHolder } from '../../machine/presentation.ts';
import { play, playOnce, playSound, set, stopSound } from '../../machine/screen.ts';
import type { Slot } from '../../machine/slot.ts';
import { par, type Step } from '../../runtime/steps.ts';

export const cob = 13;
export const fewestCobs = 7;
export const popcornScene = 'slot/popping/popcorn.object';
const sound = `icon_${cob}`;

const pop = (cell: string): Step<Slot> => par(play(cell, 'win'), playOnce(popcornScene, 'pop', { on: cell, holder: topMostHolder }));

/** Enough cobs pop together, to one long crackle, before any win is shown. */
export const popping = feature({
  model: (spin) => cells(spin, cob).map(keyOf),
  play: {
    beforeWinLines: (found) =>
      found.length >= fewestCobs && [playSound(sound), par(...found.map(pop)), stopSound(sound), found.map((cell) => set(cell, 'default'))],
  },
  takes: [cob],
  brings: { pictures: { [cob]: 'cob' }, sounds: { [sound]: '467/popping-loop' } },
});
