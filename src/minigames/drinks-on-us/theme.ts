import type { Theme } from '../../framework/look/theme.ts';

/** A hut on the beach, while the sun still stands high. */
export const beachBar: Theme = { light: '#ff9a3c', dark: '#a8340c', accent: '#12a898', glow: '#fff4b0' };
/** A bar in the city, long after dark. */
export const nightBar: Theme = { light: '#ff4aa8', dark: '#3a0c5c', accent: '#2a8cf0', glow: '#a0f4ff' };
