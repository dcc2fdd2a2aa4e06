import type { Theme } from '../../../framework/look/theme.ts';

/** A rocket's orange before the deep blue of the sky that it climbs into. */
export const launch: Theme = { light: '#3a78e0', dark: '#0c1c58', accent: '#ff7a1c', glow: '#ffe0a0' };
export const superLevel: Theme = { light: '#ff9a2c', dark: '#c02c3c', accent: '#2470e4', glow: '#fff2b0' };
export const bigLevel: Theme = { light: '#20b8b0', dark: '#0c5480', accent: '#ffe45c', glow: '#d8fff0' };

export const logo = 'LevelBar/rocket';
