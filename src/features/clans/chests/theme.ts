import type { Theme } from '../../../framework/look/theme.ts';

/** The clans' violet walls, with the warm light of an open chest. */
export const treasury: Theme = { light: '#8a4ce0', dark: '#2c1064', accent: '#ff3a58', glow: '#ffe08a' };
