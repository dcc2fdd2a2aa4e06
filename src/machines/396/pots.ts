import type { Spin } from '../../machine/answer.ts';
import { eachBet } from '../../machine/kit/each-bet.ts';
import { feature } from '../../machine/machine.ts';
import { type Progressive, progressive } from '../../machine/progressive.ts';
import { play, set, setText } from '../../machine/screen.ts';
import type { Slot } from '../../machine/slot.ts';
import { money } from '../../machine/steps/money.ts';
import { shareOf } from '../../runtime/numbers.ts';
import { int, list } from '../../runtime/record.ts';
import { par } from '../../runtime/steps.ts';

/** By the ids of their progressives, in the order in which they fill: so many series of free spins each. */
export const potSizes: Readonly<Record<number, number>> = { 1: 2, 2: 3, 3: 4 };
export const potIds = Object.keys(potSizes).map(Number);

/** Each bet has pots of its own, if the server tells them. */
const gardens = eachBet('gardens', { pots: list(int) });

export function potsIn(spin: Spin) {
  const before = gardens.before(spin)?.pots;
  const told = potIds.map((id, i) => {
    const now = progressive(spin, id);
    return { id, ...now, delta: before ? now.progress - (before[i] ?? 0) : now.delta };
  });
  return potsFrom(told);
}

/** As they stand at the bet that the panel shows. */
function potsAtBet(m: Slot) {
  if (!gardens.isTold(m.spin)) return potsIn(m.spin);
  return potsFrom(
    potIds.map((id, i) => {
      const progress = gardens.chosen(m).pots[i] ?? 0;
      const { size } = progressive(m.spin, id);
      return { id, progress, size, delta: 0, isFilled: size > 0 && progress >= size, isJustFinished: false };
    }),
  );
}

type Pot = Pick<Progressive, 'progress' | 'size' | 'delta' | 'isFilled' | 'isJustFinished'> & { readonly id: number };

function potsFrom(told: readonly Pot[]) {
  const sum = { filled: 0, size: 0 };
  const pots = told.map(({ id, progress, size, delta, isJustFinished }) => {
    const percentsToStart = shareOf(sum.filled, sum.size);
    sum.filled += progress;
    sum.size += size;
    return { id, percentsToStart, isJustFinished, level: shareOf(progress, size), isGrowing: delta > 0 || isJustFinished };
  });
  const activePot = told.find(({ isFilled }) => !isFilled)?.id ?? Infinity;
  return {
    pots,
    activePot,
    isAvailable: pots.some(({ isGrowing }) => isGrowing),
    isAnyJustFinished: pots.some((pot) => pot.isJustFinished),
  };
}

/** Those before the active one are in bloom, those after it wait for their turn. */
export function potState(pot: number, activePot: number, hidesFinished: boolean): 'active' | 'progressive' | 'hide' | 'static' {
  if (pot === activePot) return 'active';
  if (pot > activePot) return 'progressive';
  return hidesFinished ? 'hide' : 'static';
}

const show = ({ pots, activePot }: ReturnType<typeof potsIn>, hidesFinished = false) =>
  pots.map(({ id, level, percentsToStart }) => [
    set(`pot_${id}`, potState(id, activePot, hidesFinished)),
    setText(`pot_${id}.level`, id > activePot ? percentsToStart : level),
  ]);

/** Each series of free spins makes the active pot grow. While it runs, what was in bloom stands on fields of its own. */
export const pots = feature({
  model: potsIn,
  play: {
    init: (_, m) => show(potsAtBet(m)),
    betChosen: (_, m) => show(potsAtBet(m)),
    afterWinLines: (model) =>
      model.isAvailable && [
        par(
          ...model.pots
            .filter(({ isGrowing }) => isGrowing)
            .map(({ id, level, isJustFinished }) => [
              setText(`pot_${id}.level`, level),
              play(`pot_${id}`, isJustFinished ? 'finish' : 'grow'),
            ]),
        ),
        show(model),
        money.catchUp,
      ],
    freeSpinsBegin: (model) => show(model, true),
    freeSpinsRestore: (model) => show(model, true),
    freeSpinsEnd: (model) => show(model),
  },
});
