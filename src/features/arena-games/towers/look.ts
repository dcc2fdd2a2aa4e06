import type { Theme } from '../../../framework/look/theme.ts';

/** Knights' tents on a green meadow. */
export const meadow: Theme = { light: '#44a03c', dark: '#0c3c3c', accent: '#3c6ce8', glow: '#f4ffb0' };
export const logo = 'Towers/FeatureWidget/hedgehog';
export const cellsCount = 12;
/** A tower is no higher than this. */
export const mostFloors = 3;
