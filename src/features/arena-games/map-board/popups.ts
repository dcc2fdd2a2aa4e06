import { inactivePopup, winPopup } from '../kit/api.ts';

export const WinPopup = winPopup({
  board: 'MapCraze/Popups/sceneBoardWin.object',
  extra: 'MapCraze/Popups/sceneExtraWin.object',
  cycle: 'MapCraze/Popups/sceneCycleWin.object',
});
export const InactivePopup = inactivePopup('MapCraze/Popups/sceneInactive.object');
