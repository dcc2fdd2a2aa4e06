import type { Theme } from '../../../framework/look/theme.ts';

/** The clans' house: violet walls by night, and sky blue for what belongs to the clan itself. */
export const house: Theme = { light: '#7a48d8', dark: '#24105c', accent: '#ff3a58', glow: '#ffd8ff' };
export const banner: Theme = { light: '#3aa0f4', dark: '#143a94', accent: '#ffbe1c', glow: '#c8f4ff' };
