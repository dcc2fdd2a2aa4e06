import type { Theme } from '../../../framework/look/theme.ts';

/** Coral and mother-of-pearl. */
export const shallows: Theme = { light: '#ff8a7a', dark: '#9c2468', accent: '#12a8a8', glow: '#fff0d8' };
