import type { Theme } from '../../../framework/look/theme.ts';

/** The captain's cabin at sunset. */
export const cabin: Theme = { light: '#e87440', dark: '#4c1a60', accent: '#12a0b8', glow: '#ffe2a0' };
/** Black velvet and gold. */
export const innerCircle: Theme = { light: '#5c1c44', dark: '#0c0610', accent: '#b8862c', glow: '#ffd890' };
