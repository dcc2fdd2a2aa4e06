import type { Spin } from '../../machine/answer.ts';
import { externalBonus } from '../../machine/kit/external-bonus.ts';
import { freeSpins } from '../../machine/kit/free-spins.ts';
import { megaWin } from '../../machine/kit/mega-win.ts';
import { reelsJackpots } from '../../machine/kit/reels-jackpots.ts';
import { respinCounter } from '../../machine/kit/respin-counter.ts';
import { cover } from '../../machine/kit/stops.ts';
import { machine } from '../../machine/machine.ts';
import { stickyReels, wildSubstitute } from './sticky-reels.ts';

export const [wild, scatter, jackpotIcon, visitor] = [0, 1, 13, 19];
const hiLowIcons = [2, 3, 4, 5, 6, 7, 8, 9, 10, 11];

/** What the scatters themselves pay: the win on exactly their cells. */
export function scatterLineWin({ combinations }: Spin): number | undefined {
  const scatters = combinations.find(({ combinationType }) => combinationType.startsWith('FreeSpin'));
  const isOnThem = (positions: readonly string[]) => positions.join() === scatters?.positions.join();
  return combinations.find((each) => each !== scatters && isOnThem(each.positions))?.winAmount;
}

/** The free spins that the player can choose: many by day, or few by night. */
export const [day, night] = [1, 2] as const;

/** Reels full of wilds stay for respins, and two jackpots are won by icons on the reels. */
export const m375 = machine(375, {
  wildIcons: [wildSubstitute],
  pictures: { [jackpotIcon]: 'jackpot', [visitor]: 'visitor' },
  // It never opens on icons that promise something.
  opening: [cover({ over: [scatter, wild], by: hiLowIcons, when: ({ next }) => next === 'spin' })],
  features: {
    reelsJackpots: reelsJackpots(
      { minor: 30, major: 300 },
      { icon: jackpotIcon, scene: (tier) => `slot/popups/jackpot/win/${tier}.object` },
    ),
    stickyReels,
    respins: respinCounter,
    sunOrMoon: externalBonus({ type: 'SunOrMoon', icon: visitor }),
    freeSpins: freeSpins({
      modes: [0, day, night],
      pays: [2, 10, 50],
      startAmount: { node: 'txt_scatterWin', caption: 'machine_scatters_pay', of: (spin) => scatterLineWin(spin) ?? 0 },
    }),
    megaWin: megaWin(),
  },
});

export const m642 = machine(642, m375);
