import type { Theme } from '../../../framework/look/theme.ts';

/** A castle's wall in the morning; behind it lies the ogre's treasure. */
export const rampart: Theme = { light: '#e88a2c', dark: '#54200c', accent: '#3c78d8', glow: '#fff0b0' };
/** What spins have to bring for a game. */
export const hornsForGame = 5;
/** How many stones lie beside each other, from the lowest row up. */
export const stonesInRow = [5, 5, 4, 4, 4, 3] as const;
export const [rowWidth, rowHeight] = [612, 78];
