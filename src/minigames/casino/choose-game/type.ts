/** Which table the player takes their chips to. */
export const chooseGameType = 'choose-minigame';
