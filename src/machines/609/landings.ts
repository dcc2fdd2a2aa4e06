import { type Cell, cells, keyOf, type Spin } from '../../machine/answer.ts';
import { feature } from '../../machine/machine.ts';
import { add, hold, play, playSound, reelReaches, reelStands, remove, set, stopSound, setText } from '../../machine/screen.ts';
import type { Slot } from '../../machine/slot.ts';
import { par, type Step } from '../../runtime/steps.ts';
import { ballIn, balls, cellOfReel, columnOf, columns, freeSpace, inactive, reelIdOf, reelStopOrder, rows, scatter } from './hall.ts';

const enough = 2; // scatters, for the player to hope for one more

/**
 * From the scatter that makes it exciting, one reel for each column that is still to come. That scatter's own reel is the first.
 */
export function anticipatedReels(scatters: readonly number[], across = columns, down = rows): number[] {
  const order = reelStopOrder(across, down);
  const column = (reelId: number) => columnOf(reelId, across);
  const reached = scatters.toSorted((a, b) => column(a) - column(b))[enough - 1];
  const turn = reached === undefined ? -1 : order.indexOf(reached);
  const kept = new Map<number, number>();
  if (turn >= 0) for (const reelId of order.slice(turn)) if (!kept.has(column(reelId))) kept.set(column(reelId), reelId);
  return [...kept.values()];
}

function reelsToWatch(spin: Spin): Cell[] {
  const [across, down] = [spin.reels.length, spin.reels[0]!.length];
  const found = cells(spin, scatter).map((cell) => reelIdOf(cell, across));
  return anticipatedReels(found, across, down).map((reelId) => cellOfReel(reelId, across));
}
/** The first has landed by then. */
export const anticipatedCells = (spin: Spin): readonly Cell[] => reelsToWatch(spin).slice(1);

const highlight = (column: number) => `reel_highlight_${column}`;
const speedUp = 'anticipation_speed_up';

/** A column lights up when its turn comes to bring the last scatter. */
export const reelHighlight = feature({
  model: reelsToWatch,
  play: {
    duringReelsStop: (watched) =>
      par(
        ...watched.map((cell, i) => [
          i ? reelReaches('anticipating', cell) : reelStands(cell),
          playSound(speedUp),
          set(highlight(cell.reel), 'show'),
        ]),
      ),
    afterReelsStop: (_, { spin }) => [stopSound(speedUp), spin.reels.map((_, column) => set(highlight(column), 'default'))],
  },
  brings: { sounds: { [speedUp]: 'speed-up-loop' } },
});

export const scatterTwinkle = 'slot/twinkles/scatter.object';
export const ballTwinkle = 'slot/twinkles/ball.object';
const sounds = {
  sound_ball: 'coin',
  ...Object.fromEntries(balls.map((_, column) => [`scatter_stop_${column}`, `scatter-${1 + (column % 3)}`])),
};

const on = (as: string, scene: string, cell: Cell, ...steps: Step<Slot>[]): Step<Slot> => [
  reelStands(cell),
  add(scene, { as, on: keyOf(cell) }),
  steps,
  remove(as),
];

/** Scatters and balls greet the player as soon as their own reel stands. */
export const landings = feature({
  play: {
    beforeReelsStart: () => hold([inactive]),
    duringReelsStop: (spin: Spin) =>
      par(
        ...cells(spin, scatter).map((cell) => {
          const as = `scattertwink_${cell.reel}_${cell.line}`;
          return on(as, scatterTwinkle, cell, playSound(`scatter_stop_${cell.reel}`), play(as, 'show'));
        }),
        ...spin.values
          .filter(({ type }) => type === 'ball')
          .map(({ position, value }) => {
            const cell = cells(spin, ...balls).find((each) => keyOf(each) === position);
            if (!cell) return undefined;
            const as = `balltwink_${reelIdOf(cell, spin.reels.length)}`;
            return on(as, ballTwinkle, cell, setText(`${as}.ball`, value), playSound('sound_ball'), play(as, `icon${ballIn(cell.reel)}`));
          }),
      ),
  },
  takes: [...balls, freeSpace],
  brings: { sounds },
});
