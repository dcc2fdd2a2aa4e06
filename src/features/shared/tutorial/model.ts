import type { Progress } from './server.ts';

/** What two reports of one tutorial say together. */
export const furthest = (one: Progress | undefined, other: Progress): Progress => ({
  tutorialType: other.tutorialType,
  position: Math.max(one?.position ?? 0, other.position),
  isCompleted: other.isCompleted || (one?.isCompleted ?? false),
});
