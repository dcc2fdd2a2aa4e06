import { cells, foundBySpin, keyOf, type Spin } from '../../machine/answer.ts';
import { fly } from '../../machine/kit/icons.ts';
import { persistentState } from '../../machine/kit/persistent-state.ts';
import { feature } from '../../machine/machine.ts';
import { add, play, reelStands, removeAll, set, setText } from '../../machine/screen.ts';
import type { Slot } from '../../machine/slot.ts';
import { int, maybe } from '../../runtime/record.ts';
import { par, type Step, wait } from '../../runtime/steps.ts';

export const ladle = 12;
const [scatter, scattersNeeded] = [1, 3];
/** At the lower one the soup is lukewarm, at the upper one it boils over. */
export const [minThreshold, maxThreshold] = [1, 10];
export const meterNode = 'pots_meter';
export const frameScene = 'slot/frames/frame.object';

/** Each bet has a cauldron of its own. */
export const meters = persistentState('potsMeter', { current: maybe(int) });
const currentOf = (spin: Spin) => meters.at(spin, spin.baseBet).current ?? 0;
export const isMaxThresholdReached = (value: number): boolean => value >= maxThreshold;

/** From where to where the soup rises. What has boiled over begins at 0. */
export function updateOf(spin: Spin): readonly [from: number, to: number] {
  const current = currentOf(spin);
  const before = spin.before && meters.at(spin.before, spin.baseBet).current;
  const previous = before ?? current - 1;
  return [isMaxThresholdReached(previous) ? 0 : previous, current];
}

const show = (value: number): Step<Slot> => [
  setText(`${meterNode}.value`, `${value}/${maxThreshold}`),
  setText(`${meterNode}.level`, value / maxThreshold),
  set(`${meterNode}.soup`, isMaxThresholdReached(value) ? 'boiling' : value >= minThreshold ? 'warm' : 'cold'),
];
/** Who comes back finds it as it will go on: one that has boiled over is empty. */
const rest: Step<Slot> = (m) => {
  const { current = 0 } = meters.chosen(m);
  return show(m.spin.freeSpins.total > 0 && m.spin.next === 'freeSpin' ? current : isMaxThresholdReached(current) ? 0 : current);
};

const frameOn = (cell: string) => `frame_${cell}`;

/** Where the server keeps no meter, the free spins say it, unless scatters have brought them. */
const boilsOver = (spin: Spin, to: number): boolean =>
  meters.at(spin, spin.baseBet).current === undefined
    ? spin.freeSpins.won > 0 && cells(spin, scatter).length < scattersNeeded
    : isMaxThresholdReached(to);

/** Spoons of magic fall into the cauldron beside the reels. With the tenth it boils over. */
export const potsMeter = feature({
  play: {
    init: () => rest,
    betChosen: () => rest,
    beforeReelsStart: () => removeAll('frame_'),
    duringReelsStop: (spin) =>
      spin.was === 'spin' &&
      par(
        ...cells(spin, ladle).map((cell) => [
          reelStands(cell),
          add(frameScene, { as: frameOn(keyOf(cell)), on: keyOf(cell) }),
          play(frameOn(keyOf(cell)), 'show'),
        ]),
      ),
    afterReelsStop: (spin) => {
      const found = foundBySpin(spin, ladle);
      const [, to] = updateOf(spin);
      const isOver = boilsOver(spin, to);
      return (
        found.length > 0 && [
          par(fly(found, meterNode), ...found.map((cell) => set(frameOn(cell), 'empty'))),
          play(meterNode, 'splash'),
          show(isOver ? maxThreshold : to),
          isOver && [play(meterNode, 'boil'), wait(300)],
        ]
      );
    },
    idle: () => rest,
  },
  takes: [ladle],
  brings: { converters: [meters.keep], pictures: { [ladle]: 'ladle' } },
});
