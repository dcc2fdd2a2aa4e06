import type { Spin } from '../../machine/answer.ts';
import { Machines } from '../../machine/api.ts';
import { sidePanels } from '../../machine/entries.ts';
import { lockPanel, sendEvent, showSidePanels, unlockPanel } from '../../machine/kit/bus.ts';
import { feature } from '../../machine/machine.ts';
import { topMostHolder } from '../../machine/presentation.ts';
import { add, musicVolume, play, popup, remove, set } from '../../machine/screen.ts';
import type { Slot } from '../../machine/slot.ts';
import { event, topic } from '../../runtime/bus.ts';
import { par, type Step, wait } from '../../runtime/steps.ts';
import { activeField } from './coin-grab.ts';

const id = 'OliveGroveMultiPopupFeatureId';
/** A game that is played outside of the machine may keep its screen clear meanwhile. */
export const StaticPopups = topic('OliveGrove', {
  play: event('OliveGrove.PlayStaticMultiPopupAction'),
  hide: event('OliveGrove.HideStaticMultiPopupAction'),
});
export const moneyCaseScene = 'slot/popups/multiPopup/moneyCase.object';
export const coinGrabScene = 'slot/popups/multiPopup/coinGrab.object';
export const freeSpinsScene = 'slot/popups/freespins/start@.object';

/** What an answer has won at once: it is told in one go. */
function popupsIn(spin: Spin) {
  const { freeSpins } = spin;
  const respinModeId = spin.next === 'respin' && spin.was !== 'respin' ? activeField(spin) : 0;
  const isStartFreeSpins = freeSpins.won > 0 && freeSpins.won === freeSpins.total && spin.was !== 'respin' && spin.was !== 'start';
  return {
    respinModeId,
    isStartFreeSpins,
    freeSpinModeId: freeSpins.mode,
    freeSpinAmount: freeSpins.total,
    isMoneyCaseActive: spin.isBonus,
  };
}
type Popups = ReturnType<typeof popupsIn>;

const [moneyCase, shadow] = [`${moneyCaseScene}.case`, `${moneyCaseScene}.shadow`];
const moneyCaseActions = (isDelayed = false): Step<Slot> => [
  add(moneyCaseScene, { holder: topMostHolder }),
  par(play(moneyCase, 'show'), play(shadow, 'show')),
  isDelayed && wait(1000),
  set(shadow, 'start'),
  play(moneyCase, 'hide'),
  set(shadow, 'default'),
  set(moneyCase, 'default'),
];
const coinGrabActions = (): Step<Slot> => [musicVolume('silent'), popup(coinGrabScene, {}, 'btn_backToGame'), musicVolume('high')];
const freeSpinsActions = ({ freeSpinAmount, freeSpinModeId }: Popups): Step<Slot> =>
  popup(freeSpinsScene, { txt_freeSpins: freeSpinAmount, wild_count: { state: `win_${freeSpinModeId + 1}` } }, 'btn_start');

const clear: Step<Slot> = [lockPanel(id), sendEvent(Machines.clearLayout), showSidePanels(false)];
const restore: Step<Slot> = (m) =>
  !m.entries.get(sidePanels) && [remove(moneyCaseScene), showSidePanels(true), sendEvent(Machines.restoreLayout), unlockPanel(id)];

const shadowAlone: Step<Slot> = [clear, add(moneyCaseScene, { holder: topMostHolder }), set(shadow, 'start')];

/** The machine clears its screen for them. It gets that back when the game in a money case is over. */
export const multiPopup = feature({
  model: popupsIn,
  play: {
    init: () => [
      showSidePanels(true),
      (m) => {
        m.host.on(StaticPopups.play, () => m.beside(id, shadowAlone));
        m.host.on(StaticPopups.hide, () => m.beside(id, restore));
      },
    ],
    bonusRecoveryEntered: () => shadowAlone,
    bonus: (popups) => popups.isMoneyCaseActive && [clear, moneyCaseActions(true)],
    bonusExited: () => restore,
    respinsBegin: (popups) =>
      popups.respinModeId > 0 && [clear, coinGrabActions(), popups.isStartFreeSpins && freeSpinsActions(popups), restore],
    freeSpinsBegin: (popups) => popups.isStartFreeSpins && [clear, freeSpinsActions(popups), restore],
  },
});
