import { cellOf, cells, keyOf, type Spin, wonCells } from '../../machine/answer.ts';
import { fly } from '../../machine/kit/icons.ts';
import { persistentState } from '../../machine/kit/persistent-state.ts';
import { feature, wildsOf } from '../../machine/machine.ts';
import { play, setText } from '../../machine/screen.ts';
import type { Slot } from '../../machine/slot.ts';
import { clamp, range } from '../../runtime/numbers.ts';
import { int, list } from '../../runtime/record.ts';
import { par, type Step } from '../../runtime/steps.ts';

/** An elephant stands above each reel on which wilds land. Peanuts on its reel make its multiplier grow. */
export const peanuts = 12;
const wild = 0;
export const mostMultiplier = 5;
export const reelsCount = 5;
export const elephantAt = (reel: number): string => `multiplier_${reel}`;

/** Each bet has elephants of its own, which remember. */
const record = 'pumpItUp';
export const pumped = persistentState(record, { multipliers: list(int) });
/** Servers may write 0 for one that has rested. */
const multiplierOf = (multipliers: readonly number[], reel: number) => Math.max(1, multipliers[reel] ?? 1);

const write = (multipliers: readonly number[]): Step<Slot> =>
  range(reelsCount).map((reel) => reel > 0 && setText(`${elephantAt(reel)}.value`, `×${multiplierOf(multipliers, reel)}`));
const showChosen: Step<Slot> = (m) => write(pumped.chosen(m).multipliers);

/** How they stood while the lines paid: with what has just been eaten, and before anybody has trumpeted. */
const duringWins = (spin: Spin): number[] => {
  const before = pumped.at(spin.before ?? spin, spin.baseBet).multipliers;
  const eaten = cells(spin, peanuts);
  return range(reelsCount).map((reel) =>
    clamp(multiplierOf(before, reel) + eaten.filter((cell) => cell.reel === reel).length, 1, mostMultiplier),
  );
};

/** The reels on which a wild has a part in a win. */
const paying = (spin: Spin, wilds: readonly number[]): number[] => {
  const onLines = wonCells(spin);
  return [
    ...new Set(
      cells(spin, ...wilds)
        .filter((cell) => onLines.has(keyOf(cell)))
        .map(({ reel }) => reel),
    ),
  ];
};

/** Where the server keeps no such record, the reels tell it. An elephant that has trumpeted begins anew, except in free spins. */
function countPeanuts(spin: Spin): Partial<Spin> {
  const isTold = pumped.at(spin).multipliers.length > 0;
  if (isTold || (spin.was !== 'spin' && spin.was !== 'freeSpin')) return {};
  const tired = spin.was === 'spin' ? paying(spin, [wild]) : [];
  const multipliers = duringWins(spin).map((each, reel) => (tired.includes(reel) ? 1 : each));
  return { part: { ...spin.part, [record]: { [Math.round(spin.baseBet)]: { multipliers } } } };
}

export const multipliers = feature({
  play: {
    init: () => showChosen,
    betChosen: () => showChosen,
    afterReelsStop: (spin) => {
      const eaten = cells(spin, peanuts).map(keyOf);
      return (
        spin.was !== 'respin' &&
        eaten.length > 0 && [
          par(...eaten.map((cell) => [fly([cell], elephantAt(cellOf(cell).reel)), play(elephantAt(cellOf(cell).reel), 'grow')])),
          write(duringWins(spin)),
        ]
      );
    },
    duringWinLines: (spin, { machine }) => {
      const now = duringWins(spin);
      return par(...paying(spin, wildsOf(machine)).map((reel) => now[reel]! > 1 && play(elephantAt(reel), 'trumpet')));
    },
    afterWinLines: (spin) => write(pumped.at(spin, spin.baseBet).multipliers),
    idle: () => showChosen,
  },
  takes: [peanuts],
  brings: { converters: [countPeanuts, pumped.keep], pictures: { [peanuts]: 'peanut-bag' } },
});
