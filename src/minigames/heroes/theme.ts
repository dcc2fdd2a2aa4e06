import type { Theme } from '../../framework/look/theme.ts';

export const kingdom: Theme = { light: '#f08a1c', dark: '#7a2408', accent: '#d8341c', glow: '#fff0a0' };
/** Of the cloth on which prizes lie: gold is read well on it. */
export const throne: Theme = { ...kingdom, light: '#c02c54', dark: '#4c0824' };
export const woods: Theme = { light: '#3c6ac8', dark: '#101c54', accent: '#1c8c6c', glow: '#c8e0ff' };
