import { inactivePopup, winPopup } from '../kit/api.ts';

export const WinPopup = winPopup({
  board: 'DiggingDog/Arena/sceneBoardWin.object',
  things: 'DiggingDog/Arena/sceneThingsWin.object',
  night: 'DiggingDog/BonusArena/sceneBonusCompleteReward.object',
});
export const InactivePopup = inactivePopup('DiggingDog/InactivePopup/sceneInactive.object');
