import type { Theme } from '../../../framework/look/theme.ts';

/** The clans' sky blue. */
export const banner: Theme = { light: '#3aa0f4', dark: '#143a94', accent: '#ffbe1c', glow: '#c8f4ff' };
