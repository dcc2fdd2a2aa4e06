import type { Theme } from '../../../framework/look/theme.ts';

/** Ice in the morning sun. */
export const ice: Theme = { light: '#3cb4ec', dark: '#14508c', accent: '#ff6a3a', glow: '#fffbe0' };

export const logo = 'Blast/FeatureWidget/logo';

/** Of one block of ice, across and down. */
export const blockSize = [106, 98] as const;
/** The arena's scene has room for so many. */
export const mostBlocks = 20;
