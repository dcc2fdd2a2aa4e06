import type { Theme } from '../../../framework/look/theme.ts';

export const pond: Theme = { light: '#2ab89c', dark: '#0c3c64', accent: '#ff6a8c', glow: '#fff2a8' };

export const logo = 'Tumblefold/FeatureWidget/logo';

/** Of one cell of the water, across and down. */
export const cellSize = 104;
export const [columns, rows] = [6, 5];
/** For larger ponds than usual. */
export const mostCells = 48;
/** Marks of a boat in the list of the fleet, and the longest one that has a picture. */
export const [mostParts, longestBoat] = [6, 4];
