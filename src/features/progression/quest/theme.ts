import type { Theme } from '../../../framework/look/theme.ts';

/** Planks, brass and the turquoise of the sea. */
export const voyage: Theme = { light: '#b8682c', dark: '#481a14', accent: '#0c9cb4', glow: '#ffe9a0' };
export const lagoon: Theme = { light: '#22b8d0', dark: '#0c3c78', accent: '#ff8a1c', glow: '#e0fff4' };

/** A package of its own, so that lobby and machines don't load the arena for it. */
export const logo = 'GlimQuestV3/FeatureWidget/logo';

/** The dynamic asset with the season's pictures. */
export const questImages = 'quest_images';

/** The chest of an island, by its difficulty. */
export const chestOf = { EASY: 'easy', MEDIUM: 'medium', HARD: 'hard', UNKNOWN: 'hard' } as const;
