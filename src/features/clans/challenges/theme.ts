import type { Theme } from '../../../framework/look/theme.ts';

/** A summit in the morning: the clan climbs it together. */
export const summit: Theme = { light: '#1c9ce0', dark: '#102a78', accent: '#ff7a1c', glow: '#fff0b0', arena: 'page' };
