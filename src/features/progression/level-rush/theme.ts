import type { Theme } from '../../../framework/look/theme.ts';

/** Headlights in a violet evening. */
export const dusk: Theme = { light: '#a43cdc', dark: '#2a0c58', accent: '#ff7a10', glow: '#ffe27a' };
export const heat: Theme = { light: '#ff7a2c', dark: '#8c1436', accent: '#ffe45c', glow: '#ffe27a' };

/** A package of its own, so that lobby and machines don't load the track for it. */
export const logo = 'LevelRushIcon/logo';

/** Units from one level to the next, and of a page of the track. */
export const step = 128;
export const page = { levels: 6, width: 6 * step, height: 340, turnMs: 620 };
