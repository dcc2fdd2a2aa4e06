import type { Theme } from '../../../framework/look/theme.ts';

/** A regatta in the bay: every clan is one crew. */
export const regatta: Theme = { light: '#14a4cc', dark: '#0a2a70', accent: '#ff6a3c', glow: '#fff0a8' };
/** Bought prizes, and the bonus mission. */
export const sunset: Theme = { light: '#ff7a4a', dark: '#8a1a5c', accent: '#ffd23c', glow: '#fff0a8' };
