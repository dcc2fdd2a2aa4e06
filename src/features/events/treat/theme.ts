import type { Theme } from '../../../framework/look/theme.ts';

/** A small pastry shop. */
export const patisserie: Theme = { light: '#ff8296', dark: '#8a2046', accent: '#2ca88a', glow: '#fff4d0', arena: 'marquee' };
export const cake = 'XTreat/Icon/cake';
