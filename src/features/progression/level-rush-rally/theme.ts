import type { Theme } from '../../../framework/look/theme.ts';

/** Tarmac at noon, and red kerbs. */
export const tarmac: Theme = { light: '#5a7c9c', dark: '#142234', accent: '#e8202c', glow: '#fff2b0' };
export const gold: Theme = { light: '#ffc22c', dark: '#a84a08', accent: '#e8202c', glow: '#fff2b0' };

/** A package of its own, so that lobby and machines don't load the circuit for it. */
export const logo = 'LevelRushRallyIcon/logo';
export const skinId = 'LevelRushRally';

/** Of a podium with what stands on it. */
export const podiumSize = [236, 350] as const;
