import type { FlowFeatures } from '../../machine/kit/flow-features.ts';
import type { Recipe } from '../../machine/machine.ts';
import { at } from '../../machine/phases.ts';
import type { Slot } from '../../machine/slot.ts';
import { claimBonus } from '../../machine/steps/bonus.ts';
import { money } from '../../machine/steps/money.ts';
import { skippable } from '../../machine/steps/panel.ts';
import { seriesBehind } from '../../machine/steps/recovery.ts';
import { reels } from '../../machine/steps/reels.ts';
import { scenery } from '../../machine/steps/scenery.ts';
import { sound } from '../../machine/steps/sounds.ts';
import { lines, showWin } from '../../machine/steps/win-lines.ts';
import { par, type Step, when } from '../../runtime/steps.ts';
import { jackpotTeaser } from './jackpot-teaser.ts';
import { repeatWinPanel } from './repeat-win-panel.ts';
import { bottomSplash, scatterPay } from './scatter-pay.ts';

/** The stages in which this machine keeps another order than the core. */
export function flowOf({ jackpots, freeSpins, coinGrab, megaWin }: FlowFeatures): NonNullable<Recipe['flow']> {
  const isFirst = (m: Slot) => m.spin.freeSpins.first;
  const backToBaseGame = par(repeatWinPanel.setDefault, jackpotTeaser.show);
  const goesOn = ({ spin: { next, freeSpins } }: Slot) => next === 'freeSpin' && !freeSpins.first;
  const backToFreeSpins = [
    par(freeSpins.background, repeatWinPanel.setFreeSpinsPanel, jackpotTeaser.hide),
    freeSpins.showCounter,
    reels.mode('freeSpins'),
  ];
  const endFreeSpins = (pause?: Step<Slot>) => [
    freeSpins.endPopup,
    pause,
    megaWin.forFreeSpins,
    scenery('regular'),
    backToBaseGame,
    reels.mode('regular'),
    at('idle'),
  ];
  const beginRespins = [
    sound.stopSpin,
    money.reset,
    reels.mode('respins'),
    par(coinGrab.showBoard, coinGrab.showIndicator, coinGrab.emptyBoard, repeatWinPanel.setRespinsPanel, jackpotTeaser.hide),
    coinGrab.dropCoins,
  ];
  return {
    INIT_TO_SCATTER: [seriesBehind, money.set, at('bonus'), claimBonus],
    SCATTER_TO_IDLE: [megaWin.forWinLines, at('idle')],
    SCATTER_TO_BEGIN_FREE_SPIN: repeatWinPanel.preparePanelData,

    BEGIN_FREE_SPIN_TO_FREE_SPIN: [
      when(isFirst, money.reset),
      sound.stopSpin,
      freeSpins.scatters,
      freeSpins.startPopup,
      freeSpins.showCounter,
      freeSpins.background,
      par(repeatWinPanel.setFreeSpinsPanel, jackpotTeaser.hide),
      reels.mode('freeSpins'),
    ],
    STOP_TO_END_FREE_SPIN: [
      skippable(scatterPay.pay, jackpots.show, par(freeSpins.hideCounter, bottomSplash.show, showWin)),
      lines.clear,
      sound.stopSpin,
      endFreeSpins(),
    ],
    STOP_TO_END_FREE_SPIN_NO_WIN: [lines.clear, sound.stopSpin, freeSpins.hideCounter, jackpots.show, endFreeSpins(lines.pause)],

    INIT_TO_RESPINS_RECOVERY: [seriesBehind, reels.mode('respins'), at('respinsRestore'), money.set, lines.pause],
    STOP_TO_BEGIN_RESPINS: [skippable(showWin), beginRespins],
    SCATTER_TO_BEGIN_RESPINS: beginRespins,
    STOP_TO_END_RESPINS: [
      skippable(coinGrab.collect, sound.stopSpin, jackpots.show, money.count),
      coinGrab.endPopup,
      coinGrab.hideIndicator,
      par(coinGrab.hideBoard, (m: Slot) => (goesOn(m) ? backToFreeSpins : backToBaseGame)),
    ],
    END_RESPINS_TO_IDLE: [reels.mode('regular'), megaWin.forWinLines, at('idle'), lines.repeated],
    END_RESPINS_TO_IDLE_AUTO_SPIN: [reels.mode('regular'), megaWin.forWinLines, at('idle')],
  };
}
