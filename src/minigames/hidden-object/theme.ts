import type { Theme } from '../../framework/look/theme.ts';

/** Lamplight on old wood, and the night outside. */
export const study: Theme = { light: '#2c7a84', dark: '#10283c', accent: '#d8344c', glow: '#ffd890' };

/** Slots for what is looked for now. */
export const ITEMS_TO_FOUND_VOLUME = 6;
