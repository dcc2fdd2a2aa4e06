import type { Theme } from '../../framework/look/theme.ts';

/** Planks and rope by the light of a lantern, with the sea behind them. */
export const tavern: Theme = { light: '#b8682c', dark: '#4a1c10', accent: '#147c8c', glow: '#ffd890' };
