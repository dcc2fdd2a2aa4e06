import type { Deal, ServerRules } from '../../machine/stand-in/rules.ts';
import { modeOf, modes, reelArraysIn, wildReelsIn } from './modes.ts';

/** The better, the rarer. */
const weights = modes.map((mode): [number, number] => [mode, 1 / (reelArraysIn(mode) * wildReelsIn(mode).length ** 4)]);
const asked = new WeakMap<object, number>();

const inMode =
  (mode: number): Deal =>
  (spin) => {
    if (spin.kind === 'spin') spin.winFreeSpins(4);
    asked.set(spin, mode);
  };

export const serverRules: ServerRules = {
  features: {
    pitches: {
      always: (spin) => {
        if (spin.kind === 'spin' && spin.freeSpinsWon) spin.state.freeSpins.mode = asked.get(spin) ?? spin.random.weighted(weights);
      },
      deals: { onePitch: inMode(modeOf(1, 1)), threePitches: inMode(modeOf(6, 3)) },
    },
  },
};
