import { perSession } from '../../../runtime/host.ts';
import type { AceChallengeState } from './api.ts';

interface Asked {
  readonly albumId: number;
  readonly aces: number;
}

/** What the player was shown for so many aces, so that the bar goes on from there. The first that is stored stays. */
export const AceChallengeProgressStorage = perSession(() => {
  const entries = new Map<string, AceChallengeState>();
  const keyOf = ({ albumId, aces }: Asked) => `${albumId}/${aces}`;
  return {
    addProgress(args: Asked, data: AceChallengeState): void {
      if (!entries.has(keyOf(args))) entries.set(keyOf(args), data);
    },
    getProgressViewData: (args: Asked): AceChallengeState | undefined => entries.get(keyOf(args)),
    clear: () => entries.clear(),
  };
});
