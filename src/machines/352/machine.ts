import { wonJackpot } from '../../machine/answer.ts';
import { freeSpins } from '../../machine/kit/free-spins.ts';
import { jackpots } from '../../machine/kit/jackpots.ts';
import { megaWin } from '../../machine/kit/mega-win.ts';
import { machine } from '../../machine/machine.ts';
import { at } from '../../machine/phases.ts';
import type { Slot } from '../../machine/slot.ts';
import { when } from '../../runtime/steps.ts';
import { ballProgress, jackpotTiers } from './ball-progress.ts';

const bubble = 10;

// The ball says when it has reached a jackpot, and how much that is worth.
const { beforeWinLines: _, ...tiers } = jackpots(jackpotTiers, { fallsByLuck: false, grows: 0.002, invisible: Object.keys(jackpotTiers) });

// A jackpot has had its show by then.
const { beforeWinLines: greatWin, ...greatWins } = megaWin();

/** Icons that have won burst and others fall into their places. With every win in a row a puffer rises towards its jackpots. */
export const m352 = machine(352, {
  pictures: { [bubble]: 'bubble' },
  winAnimations: ['anim1', 'anim0'],
  opening: [(icons, { next }) => (next === 'respin' ? icons : icons.map((lines) => lines.map(() => bubble)))],
  features: {
    jackpots: tiers,
    freeSpins: freeSpins({ win: 'slot/popups/freespins/win/scene.object' }),
    ballProgress,
    megaWin: { ...greatWins, beforeWinLines: when((m: Slot) => !wonJackpot(m.spin), greatWin) },
  },
  flow: {
    RESPINS_TO_MAKE_REQUEST: at('beforeReelsStart'), // the reels stand
    MAKE_REQUEST_TO_STOP_RESPINS: [ballProgress.explode, at('afterReelsStop')],
    MAKE_REQUEST_TO_END_RESPINS: [ballProgress.explode, at('afterReelsStop')],
  },
});
