import type { Theme } from '../../framework/look/theme.ts';
import type { Puzzle } from './puzzles.ts';

/** Roofs at night, a studio with its lamps, a party. */
export const themeOfPuzzle: Readonly<Record<Puzzle['skinType'], Theme>> = {
  SHINY_GLIM_CITY: { light: '#2c6cc8', dark: '#0c1c50', accent: '#f08a1c', glow: '#ffe08a' },
  SHINYTV: { light: '#e8541c', dark: '#5c1030', accent: '#1c9cb8', glow: '#8af4ff' },
  CELEBRATIONS: { light: '#e0489c', dark: '#541068', accent: '#1ca86c', glow: '#fff0a0' },
};
