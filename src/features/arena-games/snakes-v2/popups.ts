import { inactivePopup, winPopup } from '../kit/api.ts';

export const WinPopup = winPopup({
  board: 'SnlV2/Popups/sceneBoardWin.object',
  challenge: 'SnlV2/Popups/sceneChallengeWin.object',
});
export const InactivePopup = inactivePopup('SnlV2/Popups/sceneInactive.object');
/** All galaxies have been reached. */
export const DonePopup = inactivePopup('SnlV2/Popups/sceneDone.object');
