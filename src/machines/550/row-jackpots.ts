import { own, type Spin } from '../../machine/answer.ts';
import { idOf, jackpotsOf, jackpotsWon, jackpotWon } from '../../machine/kit/jackpots.ts';
import { feature } from '../../machine/machine.ts';
import { play, set } from '../../machine/screen.ts';
import type { Slot } from '../../machine/slot.ts';
import { byKey, list, text } from '../../runtime/record.ts';

/** Each row of the island has a jackpot, the highest in the second one. The grand one wants all heads awake. */
export const rowOf = { mini: 3, minor: 2, major: 1 } as const;
export const grandJackpotId = 0;
const zeroPosition = 0;

const byId = byKey(list(text));
const toldJackpots = own('wonJackpots', { alreadyWonJackpots: byId, justWonJackpots: byId });

/** The first text of each list holds a cell, whose last part is the row. The grand jackpot lies on the first one. */
const positionsOf = (told: Readonly<Record<string, readonly string[]>>): Readonly<Record<string, number>> =>
  Object.fromEntries(
    Object.entries(told).map(([id, [first = '']]) => [id, Number(id) === grandJackpotId ? zeroPosition : Number(first.split('_')[2])]),
  );
export function wonJackpots(spin: Spin) {
  const { alreadyWonJackpots, justWonJackpots } = toldJackpots(spin);
  return { alreadyWonJackpots: positionsOf(alreadyWonJackpots), justWonJackpots: positionsOf(justWonJackpots) };
}

export const rowNode = (row: number): string => `jackpot_row_${row}`;
const all = [zeroPosition, ...Object.values(rowOf)];
const mark = (spin: Spin) => {
  const { alreadyWonJackpots, justWonJackpots } = wonJackpots(spin);
  const won = new Set([...Object.values(alreadyWonJackpots), ...Object.values(justWonJackpots)]);
  return all.map((row) => set(rowNode(row), won.has(row) ? 'static' : 'default'));
};

export const rowJackpots = feature({
  play: {
    respinsBegin: mark,
    respinsRestore: mark,
    afterReelsStop: (spin: Spin, { machine }: Slot) => {
      const settings = jackpotsOf(machine);
      const { justWonJackpots } = wonJackpots(spin);
      return jackpotsWon(spin, settings).flatMap(({ tier, win }) => {
        const row = justWonJackpots[idOf(tier, settings)];
        return row === undefined ? [] : [[play(rowNode(row), 'won'), jackpotWon(tier, win)]];
      });
    },
    respinsEnd: () => all.map((row) => set(rowNode(row), 'default')),
  },
});
