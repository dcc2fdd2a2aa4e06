import type { Theme } from '../../../framework/look/theme.ts';

/** The harbour's notice board: cork in a green frame. */
export const board: Theme = { light: '#38a866', dark: '#0c4448', accent: '#e8503c', glow: '#fff0b0' };
export const logo = 'NewsFeedIcon/logo';
