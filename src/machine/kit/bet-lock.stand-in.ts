import type { Rules } from '../stand-in/rules.ts';
import type { Settings } from './bet-lock.ts';

/** The rulebook lets the feature's other rules rest below that bet. */
export const betLock = ({ segment, from }: Settings): Rules => ({
  tell: ({ own }) => void (own['betSegments'] = { ...(own['betSegments'] as object), [segment]: from }),
});
