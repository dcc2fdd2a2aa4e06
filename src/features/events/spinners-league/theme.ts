import type { Theme } from '../../../framework/look/theme.ts';

/** A stadium in the evening sun. */
export const stadium: Theme = { light: '#ff9c1c', dark: '#9c1c34', accent: '#1c58e8', glow: '#fff2a0', arena: 'marquee' };
export const logo = 'SpinnersLeague/Widget/top';
