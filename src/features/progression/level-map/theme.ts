import type { Theme } from '../../../framework/look/theme.ts';

/** Meadows and a red ribbon. */
export const countryside: Theme = { light: '#54c43c', dark: '#0c5a34', accent: '#f0483c', glow: '#fffbc0' };

export const logo = 'LevelMap/Widget/logo';

/** Levels until the road's bends begin anew. */
export const bends = 6;
/** Units along the road from one level to the next. */
export const step = 132;
/** How far a level stands beside the middle of the road, as a part of its swing. */
export const bendAt = (level: number): number => Math.sin((2 * Math.PI * (((level - 1) % bends) + 0.5)) / bends);
/** Across the road, lying and upright: how wide its land is, and how far it swings. */
export const land = { lying: { width: 430, swing: 88 }, upright: { width: 648, swing: 170 } };

/** What its land ends with on a lying screen above and below, and upright at its sides. */
export const meadow = { far: '#b0ec64', near: '#3c9c3c', side: '#78cc4c' };

/** The names of the milestones' pictures. */
export const milestoneArts = [
  'openMachines',
  'didorovo',
  'coins',
  'openPiggy',
  'freePiggy',
  'openAlbum',
  'gameCraze',
  'doubleXp',
  'openClans',
  'gems',
  'clubPoints',
  'surpriseGift',
  'finishMap',
] as const;
export type MilestoneArt = (typeof milestoneArts)[number];
