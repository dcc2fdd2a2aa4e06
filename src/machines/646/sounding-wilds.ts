import { cells, keyOf, type Test } from '../../machine/answer.ts';
import { feature } from '../../machine/machine.ts';
import { play, playSound, set, stopSound } from '../../machine/screen.ts';
import { par } from '../../runtime/steps.ts';

/** Wilds that help to win jump and sound before anything else is shown. */
export const soundingWilds = (wild: number, when: Test) =>
  feature({
    when,
    model: (spin) =>
      cells(spin, wild)
        .map(keyOf)
        .filter((cell) => spin.lines.some(({ positions }) => positions.includes(cell))),
    play: {
      beforeWinLines: (found) => [
        playSound('wild_sound'),
        par(...found.map((cell) => play(cell, 'win'))),
        stopSound('wild_sound'),
        found.map((cell) => set(cell, 'default')),
      ],
    },
    brings: { sounds: { wild_sound: 'scatter-2' } },
  });
