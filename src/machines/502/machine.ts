import { delayedJackpot } from '../../machine/kit/delayed-jackpot.ts';
import { externalBonus } from '../../machine/kit/external-bonus.ts';
import { freeSpins } from '../../machine/kit/free-spins.ts';
import { jackpots } from '../../machine/kit/jackpots.ts';
import { captions } from '../../machine/kit/marks.ts';
import { megaWin } from '../../machine/kit/mega-win.ts';
import { machine } from '../../machine/machine.ts';
import { progressive } from '../../machine/progressive.ts';
import { bellRespins, cashCollect } from './coin-grab.ts';
import { missionWheel } from './events.ts';
import { chips, tiers } from './icons.ts';
import { infoBoard } from './info-board.ts';
import { missions } from './missions.ts';
import { powerUp } from './power-up.ts';
import { progressMeter } from './progress-meter.ts';
import { repeatWin, repeatWinProgressive } from './repeat-win.ts';

/** Bells call the player up a tower: each step is a mission, and coin grabs are the lift. */
export const m502 = machine(502, {
  progressives: [0],
  fields: [{ reels: 5, rows: 3 }],
  pictures: {
    7: 'scroll',
    ...Object.fromEntries(Object.entries(chips).map(([icon, bets]) => [icon, `chip-${bets}`])),
  },
  marks: Object.fromEntries(
    Object.entries(chips).map(([icon, bets]) => [`worth_${bets}`, captions({ icons: [Number(icon)], fakes: [bets], at: 'bottom' })]),
  ),
  names: { tally: 'CGpanel' },
  features: {
    coinGrab: cashCollect,
    delayedJackpot: delayedJackpot({ needs: { minor: 9, major: 12, grand: 15 } }),
    bellRespins,
    jackpots: jackpots(tiers, { fallsByLuck: false, key: 'belfry', ids: { minor: 0, major: 1, grand: 2 } }),
    progressMeter,
    missions,
    // Wheels wait until light has climbed to their step.
    wheels: externalBonus({ type: missionWheel }),
    infoBoard,
    powerUp,
    freeSpins: freeSpins({
      count: 6,
      startTexts: () => ({ txt_freeSpins: 6 }), // also where the server gives another number
      startAmount: {
        node: 'txt_repeatWinPool',
        caption: 'machine_repeat_win',
        of: (spin) => progressive(spin, repeatWinProgressive).prizePool,
      },
    }),
    repeatWin,
    megaWin: megaWin(),
  },
});
