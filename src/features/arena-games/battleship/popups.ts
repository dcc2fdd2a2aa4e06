import { inactivePopup, winPopup } from '../kit/api.ts';

const patienceMs = { ship: 2600, charm: 2600, jackpot: 6000 } as const;
export const WinPopup = winPopup(
  {
    ship: 'Tumblefold/ShipWinPopup/sceneShipWin.object',
    jackpot: 'Tumblefold/Popups/JackpotsWin/sceneJackpotsWin.object',
    charm: 'Tumblefold/LuckyCharmPopup/sceneLuckyCharm.object',
    board: 'Tumblefold/BoardWinPopup/sceneBoardWin.object',
    cycle: 'Tumblefold/CycleWinPopup/sceneCycleWin.object',
    smallShip: 'Tumblefold/MSP/Minimized/ShipWinPopup/sceneShipWin.object',
    smallJackpot: 'Tumblefold/MSP/Minimized/JackPotsWin/sceneJackpotsWin.object',
    smallCharm: 'Tumblefold/MSP/Minimized/LuckyCharmPopup/sceneLuckyCharm.object',
    smallBoard: 'Tumblefold/MSP/Minimized/RewardPopup/sceneBoardWin.object',
  },
  { ...patienceMs, smallShip: patienceMs.ship, smallCharm: patienceMs.charm, smallJackpot: patienceMs.jackpot },
);

export const InactivePopup = inactivePopup('Tumblefold/InactivePopup/sceneInactive.object');
