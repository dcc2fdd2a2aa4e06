import type { Theme } from '../../framework/look/theme.ts';

/** High above the clouds, in the first light of the day. */
export const sky: Theme = { light: '#ff8ab8', dark: '#7a2c9c', accent: '#2a9cf0', glow: '#fff0c0' };
