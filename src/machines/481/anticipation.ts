import type { Grid, Spin } from '../../machine/answer.ts';
import { feature } from '../../machine/machine.ts';
import { playSound, reelReaches } from '../../machine/screen.ts';
import { par } from '../../runtime/steps.ts';

export const [wild, scatter, trick] = [0, 1, 13];
const noSound = -1;
const names = ['scatter', 'trick'] as const;
const reelCount = 5;

/** The sound with which each reel stops. */
const stopSounds = (reels: Grid): number[] => reels.map((lines) => [scatter, trick].findIndex((icon) => lines.includes(icon)));

/** A reel only sounds if it and all before it stop with the same. */
export function soundOf(reels: Grid, reel: number): string | undefined {
  const [first = noSound, ...others] = stopSounds(reels).slice(0, reel + 1);
  return first !== noSound && others.every((each) => each === first) ? `anticipation_${names[first]}_${reel}` : undefined;
}

export const trickSounds = feature({
  play: {
    duringReelsStop: ({ reels, playing: [field = 0] }) =>
      par(
        ...reels.map((_, reel) => {
          const sound = soundOf(reels, reel);
          return sound !== undefined && [reelReaches('stopped', { field, reel }), playSound(sound)];
        }),
      ),
  },
  brings: {
    sounds: {
      scatter_1: false,
      scatter_2: false,
      scatter_3: false,
      ...Object.fromEntries(
        names.flatMap((name) => Array.from({ length: reelCount }, (_, reel) => [`anticipation_${name}_${reel}`, `481/${name}-${reel}`])),
      ),
    },
  },
});

const freeSpinWasNotInterrupted = ({ freeSpins, next }: Spin): boolean => freeSpins.left > 0 && next !== 'bonus';
/** Within a series that simply goes on, no reel makes the player wait. */
export const isHurrying = (spin: Spin): boolean => spin.was === 'freeSpin' && freeSpinWasNotInterrupted(spin);
