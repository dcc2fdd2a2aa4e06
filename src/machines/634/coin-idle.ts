import type { Spin } from '../../machine/answer.ts';
import { grabGoesOn, inGrab } from '../../machine/kit/coin-grab-model.ts';
import { coinAt, coinsOf } from '../../machine/kit/coins.ts';
import { feature } from '../../machine/machine.ts';
import { set } from '../../machine/screen.ts';

const run = (spin: Spin) => grabGoesOn(spin) && coinsOf(spin).map(({ position }) => set(coinAt(position), 'idle'));

/** Coins that wait for the end of a coin grab glint now and then, new ones too. */
export const coinIdle = feature({ play: { run, afterReelsStop: (spin) => inGrab(spin) && run(spin) } });
