import type { Theme } from '../../../framework/look/theme.ts';

/** A garden in the sun: leaves above, earth below. */
export const garden: Theme = { light: '#b8783c', dark: '#4c240c', accent: '#3c9c3c', glow: '#fff6b0' };

export const logo = 'DiggingDog/MissionItem/logo';

/** Of one cell of the bed, across and down. */
export const cellSize = [118, 104] as const;
export const [columns, rows] = [5, 4];
/** For larger gardens than usual. */
export const mostCells = 42;
export const things = [10, 11, 12, 13];
export const nightCells = 9;
