import { leadsToGame, type Spin } from '../../machine/answer.ts';
import { stopsOf } from '../../machine/anticipation.ts';
import { mysteryChoiceRoute } from '../../machine/kit/mystery-choice.ts';
import { feature } from '../../machine/machine.ts';
import { reelReaches, set } from '../../machine/screen.ts';
import type { Slot } from '../../machine/slot.ts';

/** Animals that come in stacks as high as a reel. Each has free spins of its own, in which its stacks are everywhere. */
export const animals = [
  { mode: 1, icon: 2, freeSpins: 8, picture: 'symbols/555-1' },
  { mode: 2, icon: 3, freeSpins: 10, picture: 'symbols/555-2' },
  { mode: 3, icon: 4, freeSpins: 12, picture: 'symbols/555-3' },
] as const;
export const stackedIcons = animals.map(({ icon }) => icon);
export const resourcePath = (icon: string): string => `slot/superStack/icon_${icon}.object`;

export const dimming = 'dimming_5';
const leadsToChoice = leadsToGame(mysteryChoiceRoute);
const bright = () => set(dimming, 'default');

/** While a reel makes the player wait for a scatter, the canopy closes above the others, and it stays so until the coconuts have been opened. */
export const closingCanopy = feature({
  play: {
    duringReelsStop: (spin: Spin, { machine }: Slot) => {
      const { slow, anticipatorId = 0 } = stopsOf(machine, spin, 0);
      const [first, last] = [slow[0], slow.at(-1)];
      if (first === undefined || last === undefined || anticipatorId > 0) return undefined;
      return [
        reelReaches('anticipating', { reel: first }),
        set(dimming, 'show'),
        reelReaches('bouncing', { reel: last }),
        !leadsToChoice(spin) && bright(),
      ];
    },
    freeSpinsBegin: bright,
    idle: bright,
  },
});
