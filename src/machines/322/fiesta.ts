import type { Change } from '../../machine/answer.ts';
import { changes, undoChanges } from '../../machine/kit/wilds.ts';
import { feature } from '../../machine/machine.ts';
import { topMostHolder } from '../../machine/presentation.ts';
import { add, changeBeneath, onReels, play, playSound, remove, set } from '../../machine/screen.ts';
import type { Slot } from '../../machine/slot.ts';
import { par, type Step, wait } from '../../runtime/steps.ts';

/** The fiesta turns maracas and piñatas wild, and with them the two that have called for it. */
export const iconMapping: Readonly<Record<number, number>> = { 2: 16, 3: 17, 13: 16, 14: 17 };
export const callers: readonly number[] = [13, 14];
const partyWilds: readonly number[] = [16, 17];

export const [confettiScene, bandScene] = ['slot/fiesta/confetti.object', 'slot/fiesta/band.object'] as const;

const turnWild = ({ position, toIcon }: Change, turn: number): Step<Slot> => [
  wait(110 * turn),
  changeBeneath({ scene: confettiScene, before: 'shake', after: 'burst' }, position, toIcon),
];

export const fiesta = feature({
  model: changes,
  play: {
    afterReelsStop: (changed, { spin }) => {
      // Nobody knows who dances next, but everybody who looks again sees the same.
      const dancers = changed.toSorted(
        (a, b) => ((7 * a.position.line + 3 * a.position.reel) % 5) - ((7 * b.position.line + 3 * b.position.reel) % 5),
      );
      return (
        spin.was !== 'bonus' &&
        dancers.length > 0 && [
          add(bandScene, { as: 'band', holder: topMostHolder }),
          par(playSound('fiesta'), play('band', 'show')),
          par(...dancers.map(turnWild)),
          remove('band'),
        ]
      );
    },
  },
  takes: callers,
  brings: { stops: [undoChanges], wildIcons: partyWilds, sounds: { fiesta: '322/fiesta' } },
});

/** A light behind the reels for as long as another scatter may come. */
export const scatterAnticipator = feature({
  play: {
    init: () => [
      onReels('ReelAnticipating', () => set('scatter_anticipators', 'show')),
      onReels('AllReelsStopped', () => set('scatter_anticipators', 'default')),
    ],
  },
});
