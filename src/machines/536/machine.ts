import { quizJackpots } from '../../bonus/games/quiz-ladder/skins.ts';
import { triggered } from '../../machine/answer.ts';
import { externalBonus } from '../../machine/kit/external-bonus.ts';
import { freeSpins } from '../../machine/kit/free-spins.ts';
import { jackpots } from '../../machine/kit/jackpots.ts';
import { megaWin } from '../../machine/kit/mega-win.ts';
import { pickBonus } from '../../machine/kit/pick-bonus.ts';
import { randomWilds } from '../../machine/kit/wilds.ts';
import { machine } from '../../machine/machine.ts';
import { scenario } from '../../machine/scenario.ts';
import { play } from '../../machine/screen.ts';
import type { Slot } from '../../machine/slot.ts';
import { when } from '../../runtime/steps.ts';

// The scenario says when these two play.
const { beforeWinLines: jackpotPopup, ...personalJackpots } = jackpots(quizJackpots, { key: 'StageLights' });
const { afterReelsStop: wildsFall, ...wilds } = randomWilds([1, 2], [2, 3], [3, 4]);

/** The fewer free spins, the more wilds fall in each. All three are worth about the same. */
const series = [15, 7, 4].map((freeSpins, mode) => ({ freeSpins, mode }));

/** The player chooses their free spins, wilds fall in them, and the spotlights announce every jackpot. */
export const m536 = machine(
  536,
  scenario('scenes', {
    anims: {
      ShowJackpotPopup: when(
        (m: Slot) => triggered('PERSONAL_JACKPOT')(m.spin),
        play('JP_lights_anim', 'triple_lights_anim'),
        jackpotPopup,
      ),
      RandomWildsFeatureAnim: wildsFall,
    },
    triggers: [
      { trigger: 'GetFeatureAnimationAfterReelsStop', animId: 'ShowJackpotPopup' },
      { trigger: 'GetFeatureAnimationAfterReelsStop', animId: 'RandomWildsFeatureAnim' },
    ],
  }),
  {
    features: {
      jackpots: personalJackpots,
      freeSpins: freeSpins({ count: 3, modes: [0, 1, 2], chosenIn: 'selection', start: false, win: 'slot/popups/freespins/win.object' }),
      selection: pickBonus({ name: 'selection', prizes: series, open: true, asPrize: true }),
      randomWilds: wilds,
      quiz: externalBonus({ type: 'StageLightsQuiz', icon: 12 }),
      megaWin: megaWin(),
    },
  },
);
