import type { Life } from '../../../runtime/life.ts';
import { range } from '../../../runtime/numbers.ts';
import type { Sku } from '../../../store/rewards/api.ts';
import type { TowersCell, TowersCellState, TowersMilestone } from './server.ts';
import { cellsCount } from './theme.ts';

/** From `STEP_0` to `STEP_10`. */
export const lastStep = 10;

/** Which tower is captured in which step. */
export const stepCells: Readonly<Partial<Record<number, number>>> = { 1: 1, 3: 4, 4: 6, 5: 8, 6: 11, 8: 3, 9: 5 };

interface BotCapture {
  readonly cell: number;
  readonly state: TowersCellState;
  /** Milliseconds after the step has been shown. */
  readonly after: number;
}
const [green, pink] = ['CAPTURED_BY_BOT_GREEN', 'CAPTURED_BY_BOT_PINK'] as const;
const botCaptures: Readonly<Partial<Record<number, readonly BotCapture[]>>> = {
  3: [
    { cell: 2, state: green, after: 600 },
    { cell: 5, state: pink, after: 1200 },
  ],
  5: [
    { cell: 7, state: pink, after: 500 },
    { cell: 0, state: green, after: 1000 },
    { cell: 10, state: pink, after: 1500 },
    { cell: 9, state: pink, after: 2000 },
  ],
};
/** The player looks at what the neighbours do before the next step speaks. */
const pauses: Readonly<Partial<Record<number, number>>> = { 3: 1500, 5: 2500 };

/** How the tutorial's board stands before a step: with all that was captured in the steps before it. */
export function tutorialCells(step: number): TowersCell[] {
  const states = new Map<number, TowersCellState>();
  for (const before of range(step)) {
    for (const { cell, state } of botCaptures[before] ?? []) states.set(cell, state);
    const own = stepCells[before];
    if (own !== undefined) states.set(own, 'CAPTURED');
  }
  return range(cellsCount).map((index) => {
    const state = states.get(index) ?? 'FREE';
    return { index, state, floors: state === 'FREE' ? 0 : 1, rewards: [] };
  });
}

/** The player's own towers bring them to the one milestone that the tutorial has. */
export function tutorialMilestones(captured: number, reward: Sku | undefined): TowersMilestone[] {
  const targetPoints = Object.keys(stepCells).length;
  const milestoneInfos = [{ milestoneIndex: 0, targetPoints, rewards: reward ? [reward] : [] }];
  return [{ type: 'LEVEL', currentPoints: captured, milestoneIndex: 0, milestoneInfos }];
}

interface TutorialArena {
  readonly begins: (step: number) => void;
  /** Speaks, and lasts until the player has understood, or has tapped the tower of that step. */
  readonly show: (step: number) => Promise<unknown>;
  readonly play: (cell: number) => Promise<unknown>;
  readonly capture: (cell: number, state: TowersCellState) => void;
  /** The server remembers how far the player has got. */
  readonly complete: (step: number) => Promise<unknown>;
}

/** Whether a player who has done so many steps still has some to see. The last one is never resumed. */
export const isResumed = (step: number): boolean => step >= 0 && step < lastStep;

/** Where a player goes on who has stopped at a step. The tower of step 8 may be captured already, and nobody knows. */
export const resumedAt = (step: number): number => (step === 8 ? 9 : step);

/**
 * Plays the steps from the one where the player has stopped. The last two are not told to the server: whoever leaves there
 * plays them again, until the reward that follows has been paid.
 */
export async function playTutorial(life: Life, first: number, arena: TutorialArena): Promise<void> {
  let step = resumedAt(first);
  if (step !== first) await arena.complete(first);
  for (; step <= lastStep; step++) {
    arena.begins(step);
    await life.wait(Promise.resolve(arena.show(step)));
    for (const { cell, state, after } of botCaptures[step] ?? []) {
      life.start(async (me) => {
        await me.delay(after);
        arena.capture(cell, state);
      });
    }
    const own = stepCells[step];
    if (own !== undefined) await life.wait(Promise.resolve(arena.play(own)));
    const pause = pauses[step];
    if (pause) await life.delay(pause);
    if (step < lastStep - 1) await life.wait(Promise.resolve(arena.complete(step)));
  }
}
