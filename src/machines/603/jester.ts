import type { Spin } from '../../machine/answer.ts';
import { feature } from '../../machine/machine.ts';
import { play, playSound, set } from '../../machine/screen.ts';
import { sum } from '../../runtime/numbers.ts';
import { Random } from '../../runtime/random.ts';
import { par } from '../../runtime/steps.ts';
import { coinsWithWild } from './jackpot-coins.ts';

/** For what only has to look or sound a little different each time. */
export function randomizer(probability: number, random = new Random()) {
  if (!Number.isFinite(probability)) throw new Error('Probability should be defined');
  return {
    /** The higher the probability, the more rarely it is met. */
    isProbabilityMet: () => random.nextDouble() > probability,
    value<T>(values: readonly T[]): T {
      if (values.length === 0) throw new Error("Random values can't be empty");
      return values[random.next(values.length)]!;
    },
  };
}

export const jesterNode = 'jester';
const sounds = ['jingle_high', 'jingle_low', 'jingle_twice'] as const;
/** The same answer always sounds the same. */
const luckOf = ({ reels, win }: Spin) => randomizer(0.4, new Random(1 + win + sum(reels.flat())));

/** His cap jingles whenever coins pay, and at some of the other wins. */
export const jester = feature({
  play: {
    beforeWinLines: (spin) => {
      const luck = luckOf(spin);
      const jingles = coinsWithWild(spin).isEnabled || (spin.win > 0 && luck.isProbabilityMet());
      return jingles && ((m) => m.beside(jesterNode, par(playSound(luck.value(sounds)), play(jesterNode, 'jingle'))));
    },
    idle: () => set(jesterNode, 'default'),
  },
  brings: { sounds: { jingle_high: '603/jingle-high', jingle_low: '603/jingle-low', jingle_twice: '603/jingle-twice' } },
});
