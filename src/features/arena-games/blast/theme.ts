import type { Theme } from '../../../framework/look/theme.ts';

/** Ice in the morning sun. */
export const ice: Theme = { light: '#3cb4ec', dark: '#14508c', accent: '#ff6a3a', glow: '#fffbe0' };

export const logo = 'Blast/FeatureWidget/logo';

/** Of one block of ice, across and down. */
export const blockSize = [106, 98] as const;
/** Where they stand; a board that needs more room is drawn smaller. */
export const wallSize = [570, 480] as const;
/** So many are there as the arena opens. Larger boards get more. */
export const usualBlocks = 20;
