import type { Theme } from '../../../framework/look/theme.ts';

/** An arcade by the sea, when the lamps go on. */
export const pier: Theme = { light: '#ec4c94', dark: '#3c1064', accent: '#18b4c8', glow: '#ffe8a0' };
export const logo = 'SkuMachine/Preview/crab';
/** What stands for each toy of the server; others are a gift. */
export const toys = ['bear', 'duck', 'robot', 'rocket', 'unicorn', 'dino', 'ball', 'car', 'octopus', 'crown'] as const;
/** The floor of the glass case, on which the toys lie. */
export const floorSize = [440, 190] as const;
export const mostToys = 12;
export const mostLevels = 5;
