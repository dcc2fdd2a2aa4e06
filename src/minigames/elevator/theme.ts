import type { Theme } from '../../framework/look/theme.ts';

/** Velvet and brass under the lamps of an old lift. */
export const night: Theme = { light: '#b8324e', dark: '#3a0a2c', accent: '#1c8c8c', glow: '#ffd890' };
