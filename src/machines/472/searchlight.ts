import { cells, type Spin } from '../../machine/answer.ts';
import { feature } from '../../machine/machine.ts';
import { play, reelStands } from '../../machine/screen.ts';
import { par } from '../../runtime/steps.ts';

export const scatter = 1;
const enough = 3;

/** Scatters on the last reel alone don't count: it has the last word. */
export const hasEnoughScatters = (spin: Pick<Spin, 'fields' | 'playing' | 'reels'>): boolean =>
  cells(spin, scatter).filter(({ reel }) => reel < spin.reels.length - 1).length >= enough;

export const lightOn = (field: number, reel: number): string => `searchlight_${field}_${reel}`;

/** Where enough scatters are coming, a light from above falls on every reel as it stops. */
export const searchlight = feature({
  when: hasEnoughScatters,
  play: {
    duringReelsStop: ({ playing, fields }) =>
      par(
        ...playing.flatMap((field) =>
          fields[field]!.map((_, reel) => [reelStands({ field, reel, line: 0 }), play(lightOn(field, reel), 'show')]),
        ),
      ),
  },
});
