/** The one screen on which features hand out what the player has won. */
export { showWinningPopup, type WinningPopupConfiguration } from './winning-popup.ts';
