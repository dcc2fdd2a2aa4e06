import { wonJackpot } from '../../machine/answer.ts';
import type { freeSpins } from '../../machine/kit/free-spins.ts';
import type { jackpots } from '../../machine/kit/jackpots.ts';
import type { megaWin } from '../../machine/kit/mega-win.ts';
import type { Recipe } from '../../machine/machine.ts';
import { at } from '../../machine/phases.ts';
import type { Slot } from '../../machine/slot.ts';
import { money } from '../../machine/steps/money.ts';
import { panel, skippable } from '../../machine/steps/panel.ts';
import { reels } from '../../machine/steps/reels.ts';
import { scenery } from '../../machine/steps/scenery.ts';
import { sound } from '../../machine/steps/sounds.ts';
import { lines } from '../../machine/steps/win-lines.ts';
import { par, when } from '../../runtime/steps.ts';
import { buyButton } from './buy-button.ts';
import { expanding } from './expanding.ts';
import { jackpotProgress } from './jackpot-progress.ts';
import { penguinPanel } from './penguin-panel.ts';
import { retrigger } from './retrigger.ts';
import { scatterIcons } from './scatter-icons.ts';
import { wildsMultiplier } from './wilds-multiplier.ts';
import { isRewarded, winAgain } from './win-again.ts';

interface Features {
  readonly jackpots: ReturnType<typeof jackpots>;
  readonly freeSpins: ReturnType<typeof freeSpins>;
  readonly megaWin: ReturnType<typeof megaWin>;
}

/** Free spins in the order of this machine: lines, wilds, green scatters, then what blue and red ones collect, and last the jackpots. */
export function flowOf({ jackpots, freeSpins, megaWin }: Features): NonNullable<Recipe['flow']> {
  const isFirst = (m: Slot) => m.spin.freeSpins.first;
  const isMore = (m: Slot) => !isFirst(m);

  const showLines = par(sound.win, lines.withSum, wildsMultiplier.partialLinesWinUpdate, when(isMore, expanding.partialLinesWinUpdate));
  const expand = [expanding.show, expanding.partialCoinsWinUpdate];
  const collect = par(winAgain.update, jackpotProgress.updateJackpotProgress);
  const winJackpots = [jackpots.show, jackpotProgress.setJackpotProgressAfterWin];

  const showWins = [showLines, wildsMultiplier.show, expand, scatterIcons.waitTwink, collect, winJackpots, money.count];

  const backToRegularMode = [
    winAgain.reset,
    penguinPanel.switchToRegularMode,
    penguinPanel.set,
    jackpotProgress.hide,
    par(freeSpins.endPopup, scenery('regular')),
    wildsMultiplier.hide,
    megaWin.forFreeSpins,
    reels.mode('regular'),
    at('idle'),
  ];
  return {
    IDLE_TO_BEGIN_FREE_SPIN: [panel.off, money.set],
    INIT_TO_FREE_SPIN_RECOVERY: [
      buyButton.hide,
      money.set,
      freeSpins.background,
      reels.mode('freeSpins'),
      winAgain.set,
      penguinPanel.switchToFsMode,
      jackpotProgress.setJackpotProgress,
      lines.pause,
    ],
    STOP_TO_BEGIN_FREE_SPIN: skippable(
      megaWin.forWinLines,
      showLines,
      wildsMultiplier.show,
      when(isMore, expand),
      scatterIcons.waitTwink,
      when(isMore, collect, winJackpots),
      money.count,
      lines.special,
      penguinPanel.waitUpdateAnimation,
    ),
    BEGIN_FREE_SPIN_TO_FREE_SPIN: [
      buyButton.hide,
      when(isFirst, sound.stopSpin, penguinPanel.switchToFsMode),
      par(when(isFirst, freeSpins.startPopup), freeSpins.background),
      sound.spin,
      retrigger.show,
      when(isFirst, jackpotProgress.resetJackpotProgress),
      when((m: Slot) => isFirst(m) && m.spin.route.current !== 'collectReward', money.reset),
      reels.mode('freeSpins'),
      when(isFirst, winAgain.collectFromTrigger),
      scatterIcons.replaceToGolden,
    ],
    // Nobody can hurry past a jackpot.
    STOP_TO_FREE_SPIN: ({ spin }) => (wonJackpot(spin) ? showWins : skippable(showWins)),
    STOP_TO_FREE_SPIN_NO_WIN: [expanding.show, scatterIcons.waitTwink, collect, skippable(lines.pause)],
    STOP_TO_END_FREE_SPIN: [
      skippable(
        showLines,
        wildsMultiplier.show,
        lines.clear,
        expand,
        scatterIcons.waitTwink,
        collect,
        winJackpots,
        when((m: Slot) => isRewarded(m.spin), penguinPanel.startRewardAnimation),
        winAgain.reward,
        money.count,
      ),
      sound.stopSpin,
      backToRegularMode,
    ],
    STOP_TO_END_FREE_SPIN_NO_WIN: [lines.clear, expanding.show, scatterIcons.waitTwink, collect, sound.stopSpin, backToRegularMode],
  };
}
