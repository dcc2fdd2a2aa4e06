import { cellOf, type Spin } from '../../machine/answer.ts';
import { inGrab } from '../../machine/kit/coin-grab-model.ts';
import { coinAt, coinsOf } from '../../machine/kit/coins.ts';
import { feature } from '../../machine/machine.ts';
import { flight, play, set } from '../../machine/screen.ts';
import type { Slot } from '../../machine/slot.ts';
import { par, type Step, wait } from '../../runtime/steps.ts';

/** The more fuel is worth, the hotter it burns. */
export const cashIcons = { green: 11, blue: 12, cash: 13, red: 14 } as const;
export const iconFor = (bets: number): number =>
  bets <= 1 ? cashIcons.green : bets <= 2 ? cashIcons.blue : bets <= 5 ? cashIcons.cash : cashIcons.red;

export const major = 'major';
export const flame = 'slot/coinGrab/flame.object';
/** For so long at least a state is seen. */
const statesDuration: Readonly<Record<string, number>> = { [`${major} show`]: 900 };

const waitState = (node: string, state: string): Step<Slot> => {
  const ms = statesDuration[`${node} ${state}`];
  return ms ? par(play(node, state), wait(ms)) : play(node, state);
};

const reelIdOf = (position: string) => {
  const { reel, line } = cellOf(position);
  return line * 5 + reel;
};

/** Fuel that carries the major jackpot feeds its sign before anything else is collected, in the order of the reels. */
export const majorJackpot = feature({
  model: (spin: Spin) => {
    const sticky = inGrab(spin) && spin.next !== 'respin' ? coinsOf(spin) : [];
    return sticky.filter(({ value }) => value === major).sort((a, b) => reelIdOf(a.position) - reelIdOf(b.position));
  },
  play: {
    respinsEnd: (icons) =>
      icons.length > 0 && [
        waitState(major, 'show'),
        icons.map(({ position }) => [
          play(coinAt(position), 'cheer'),
          flight(flame, { from: position, to: major, ms: 420, before: 'show' }),
          set(major, 'fed'),
        ]),
        waitState(major, 'hide'),
      ],
  },
});
