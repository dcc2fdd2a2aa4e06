import { flag, num } from '../runtime/record.ts';
import { featureState, own, type Spin, triggers } from './answer.ts';

/** Something that the server fills from spin to spin. */
export interface Progressive {
  readonly progress: number;
  readonly size: number; // at which it is full; 0: not told
  readonly delta: number; // since the last answer
  readonly prizePool: number;
  readonly isFilled: boolean;
  /** This answer has filled it. Its progress may have begun anew already. */
  readonly isJustFinished: boolean;
  /** How far this answer has taken it: if it has just been finished, to where it was then. */
  readonly finalProgress: number;
  readonly isNextActive: boolean;
}

const finishes = triggers('FINISHED_PROGRESSIVE', { progress: num });

const values = { PROGRESS: num, PROGRESS_SIZE: num, PRIZE_POOL: num, IS_NEXT_ACTIVE: flag };

/** The oldest answers tell of one progressive only. */
const onlyPool = own('progressivePrizePool', num);

export function progressive(spin: Spin, id: number): Progressive {
  const read = featureState('PROGRESSIVE_FEATURE', values, id);
  const { PROGRESS: progress, PROGRESS_SIZE: size, PRIZE_POOL: told, IS_NEXT_ACTIVE: isNextActive } = read(spin);
  const prizePool = told || (id === 0 ? onlyPool(spin) : 0);
  const finished = spin.triggers.filter(({ winType, targetId }) => winType === 'FINISHED_PROGRESSIVE' && targetId === id);
  const isJustFinished = finished.length > 0;
  return {
    progress,
    size,
    delta: spin.before ? progress - read(spin.before).PROGRESS : 0,
    prizePool,
    isFilled: size > 0 && progress >= size,
    isJustFinished,
    finalProgress: isJustFinished ? finishes({ triggers: finished })[0]?.progress || size : progress,
    isNextActive,
  };
}
