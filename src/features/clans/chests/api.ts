/** What the widget and the panel beside the reels show of the chests. */
export { loadClanChestImage } from './assets.ts';
export { getUserCurrentChest, isFinalChest, userIn, wayToNextChest } from './model.ts';
export { clanChests, isNextChestAvailable, refreshClanChests } from './state.ts';
