import type { Theme } from '../../../framework/look/theme.ts';

/** An arcade by the sea, when the lamps go on. */
export const pier: Theme = { light: '#ec4c94', dark: '#3c1064', accent: '#18b4c8', glow: '#ffe8a0' };
export const logo = 'SkuMachine/Preview/crab';
/** The operators' texts and pictures. */
export const assetId = 'sku_machine';
/** The first one is the jackpot of each level. */
export const toys = ['crown', 'bear', 'duck', 'robot', 'rocket', 'unicorn', 'dino', 'ball', 'car', 'octopus'] as const;
/** The badges of levels take turns with them; green is for those that are done. */
export const levelColours = ['purple', 'blue', 'red', 'gold'] as const;
/** The floor of the glass case, on which the toys lie. */
export const floorSize = [440, 190] as const;
