import type { Theme } from '../../../framework/look/theme.ts';

/** The clans' violet walls, with the warm light of an open chest. */
export const treasury: Theme = { light: '#8a4ce0', dark: '#2c1064', accent: '#ff3a58', glow: '#ffe08a' };

/** The pictures of the chests that open, by the name of the chest. The first one stands for those that only the operators know. */
export const openingChests = {
  gold: 'Clans/Chests/gold',
  wood: 'boxes/chest',
  silver: 'boxes/silver-chest',
  pearl: 'Clans/Chests/pearl',
};
export type OpeningChest = keyof typeof openingChests;
export const openingNames = Object.keys(openingChests) as OpeningChest[];
