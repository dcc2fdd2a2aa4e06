import type { BoxLook } from '../../../framework/look/box.ts';
import type { Theme } from '../../../framework/look/theme.ts';

/** A forge in the mountain: embers and iron. */
export const forge: Theme = { light: '#d8501c', dark: '#3c0c2c', accent: '#38b8a0', glow: '#ffe070' };

/** The chests of the grades from 1. */
export const chests = ['crate', 'chest', 'silver-chest', 'royal-chest'] as const satisfies readonly BoxLook[];
