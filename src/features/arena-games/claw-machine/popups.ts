import { popup } from '../../../framework/popups/popup.ts';
import { inactivePopup, noteParts, winPopup } from '../kit/api.ts';

export const WinPopup = winPopup(
  {
    toy: 'SkuMachine/Popups/sceneToyWin.object',
    level: 'SkuMachine/Popups/sceneLevelWin.object',
    machine: 'SkuMachine/Popups/sceneMachineWin.object',
  },
  { toy: 1800 },
);
/** Sends the player back to the reels. */
export const OutOfTokensPopup = popup('SkuMachine/Popups/sceneOutOfTokens.object', noteParts);
export const InactivePopup = inactivePopup('SkuMachine/Popups/sceneInactive.object');
export const CompletedPopup = inactivePopup('SkuMachine/Popups/sceneCompleted.object');
