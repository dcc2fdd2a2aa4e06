import { isOfAKind } from '../../machine/kit/detectors.ts';
import { freeSpins } from '../../machine/kit/free-spins.ts';
import { megaWin } from '../../machine/kit/mega-win.ts';
import { meter } from '../../machine/kit/meter.ts';
import { reelsJackpots } from '../../machine/kit/reels-jackpots.ts';
import { machine } from '../../machine/machine.ts';
import { par } from '../../runtime/steps.ts';

const [jackpotIcon, nugget] = [12, 13];

const { afterReelsStop: flyIcons, ...saddlebag } = meter({
  name: 'saddlebag',
  perBet: true,
  icons: [nugget],
  during: ['spin', 'freeSpin'],
  prizes: { 25: { bets: 5 }, 60: { freeSpins: 8 } },
});
const { beforeWinLines: showJackpots, ...jackpots } = reelsJackpots(
  { minor: 25, major: 120, grand: 1000 },
  { icon: jackpotIcon, isRestFirst: true },
);

/** Nuggets roll into the saddlebag while horseshoes win their jackpots. */
export const m398 = machine(398, {
  pictures: { [jackpotIcon]: '398-horseshoe', [nugget]: '398-nugget' },
  anticipation: [
    { icons: [1], needs: 3 },
    { icons: [jackpotIcon], needs: 5 },
  ],
  noticesLine: (icons, wilds) => icons.every((icon) => wilds.includes(icon)) || isOfAKind(icons, wilds),
  features: {
    saddlebag: { ...saddlebag, beforeWinLines: par(flyIcons, showJackpots) },
    reelsJackpots: jackpots,
    freeSpins: freeSpins({ count: 9 }),
    megaWin: megaWin(),
  },
});
