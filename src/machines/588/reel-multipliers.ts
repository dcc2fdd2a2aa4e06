import { cellOf, own, type Spin } from '../../machine/answer.ts';
import { grabGoesOn, inGrab } from '../../machine/kit/coin-grab-model.ts';
import { coinsOf } from '../../machine/kit/coins.ts';
import { feature } from '../../machine/machine.ts';
import { play, set, setText } from '../../machine/screen.ts';
import { sum } from '../../runtime/numbers.ts';
import { list, num } from '../../runtime/record.ts';
import { par } from '../../runtime/steps.ts';

/** By reel: how many times its coins pay when it is full of them. */
const multipliersIn = own('reelsMultipliers', list(num));
export const badge = (reel: number): string => `reelMultiplier_${reel}`;

const coinsOn = (spin: Spin, reel: number) => coinsOf(spin).filter(({ position }) => cellOf(position).reel === reel);
const isFull = (spin: Spin, reel: number) => coinsOn(spin, reel).length === spin.reels[reel]!.length;

/** What full reels make of all coins together. */
export function factorOf(spin: Spin): number {
  const sums = spin.reels.map((_, reel) => sum(coinsOn(spin, reel).map(({ coins }) => coins)));
  const all = sum(sums);
  const multiplied = sums.reduce((sum, each, reel) => sum + each * (isFull(spin, reel) ? (multipliersIn(spin)[reel] ?? 1) : 1), 0);
  return all ? multiplied / all : 1;
}

const all = ({ reels }: Spin) => [...reels.keys()];
const write = (spin: Spin) => multipliersIn(spin).map((multiplier, reel) => setText(`${badge(reel)}.txt_multiplier`, `×${multiplier}`));

export const reelMultipliers = feature({
  play: {
    respinsBegin: (spin) => grabGoesOn(spin) && [write(spin), all(spin).map((reel) => set(badge(reel), 'waiting'))],
    respinsRestore: (spin) =>
      grabGoesOn(spin) && [write(spin), all(spin).map((reel) => set(badge(reel), isFull(spin, reel) ? 'lit' : 'waiting'))],
    afterReelsStop: (spin) =>
      inGrab(spin) &&
      par(
        ...all(spin).map(
          (reel) => isFull(spin, reel) && !(spin.before && inGrab(spin.before) && isFull(spin.before, reel)) && play(badge(reel), 'light'),
        ),
      ),
    // They leave with the board, before the reels show what the lines have won.
    beforeWinLines: (spin) => inGrab(spin) && !grabGoesOn(spin) && all(spin).map((reel) => set(badge(reel), 'default')),
  },
});
