import type { Spin } from '../../machine/answer.ts';
import { Machines } from '../../machine/api.ts';
import { sendEvent } from '../../machine/kit/bus.ts';
import { coinGrab } from '../../machine/kit/coin-grab.ts';
import { coinsByIcon } from '../../machine/kit/coins.ts';
import { usualTiers } from '../../machine/kit/jackpots.ts';
import { feature } from '../../machine/machine.ts';
import { play, popup, set, setText } from '../../machine/screen.ts';
import type { Slot } from '../../machine/slot.ts';
import type { Step } from '../../runtime/steps.ts';
import { hasExternalBonusReward, isSuperCoinGrab } from './answers.ts';
import { cashIcons, coin, independentReels, jackpotIcons } from './icons.ts';

export const startSceneOf = (isSuper: boolean): string => `slot/coinGrab/popups/${isSuper ? 'start_super' : 'start'}@.object`;
export const endScene = 'slot/coinGrab/popups/win@.object';
const respinsForExplosion = 3;

export const cashRespins = coinGrab({
  icon: cashIcons,
  needs: 6,
  field: independentReels,
  blank: -1,
  counter: false,
  jackpots: usualTiers,
  start: false,
  end: endScene,
  endTexts: (spin) => ({ kind: { state: isSuperCoinGrab(spin) ? 'super' : 'regular' } }),
});

const count = (left: number): Step<Slot> => [
  set('respin_txt', left === 1 ? 'one_respin' : 'many_respins'),
  setText('txt_respins_count', left),
];
/** All tries are back with a salute, unless the machine has just been opened. */
const respinIndicatorChangeText = (left: number, isRecovery = false): Step<Slot> => [
  count(left),
  set('respin_explosion', 'show'),
  !isRecovery && left === respinsForExplosion && set('respin_explosion', 'salute'),
];

/** What the player sees of the respins beside their coins. A map that has told their prizes needs no popup before them. */
export const respinIndicator = feature({
  play: {
    respinsBegin: (spin: Spin) =>
      spin.next === 'respin' && [count(spin.respins.left), play('respin_indicator', 'show'), respinIndicatorChangeText(spin.respins.left)],
    respinsRestore: (spin) => [
      set('respin_indicator', 'show'),
      spin.respins.left <= respinsForExplosion && respinIndicatorChangeText(spin.respins.left, true),
    ],
    beforeReelsStart: (spin) => spin.next === 'respin' && respinIndicatorChangeText(spin.respins.left - 1),
    afterReelsStop: (spin) =>
      spin.was === 'respin' &&
      spin.next === 'respin' &&
      spin.respins.left === spin.respins.total &&
      respinIndicatorChangeText(spin.respins.left),
    endOfRespinsEntered: () => play('respin_indicator', 'hide'),
  },
  brings: {
    converters: [coinsByIcon({ coins: [coin], jackpots: jackpotIcons })],
    transitions: { idleToBeginRespin: { play: sendEvent(Machines.coinGrabStarted) } },
  },
});

/** Listed before the coins: it tells of them. */
export const startPopups = feature({
  play: {
    respinsBegin: (spin: Spin) =>
      spin.next === 'respin' && !hasExternalBonusReward(spin) && popup(startSceneOf(isSuperCoinGrab(spin)), {}, 'btn_start'),
  },
});
