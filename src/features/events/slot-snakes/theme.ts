import type { Theme } from '../../../framework/look/theme.ts';

export const jungle: Theme = { light: '#52b83a', dark: '#0c4a34', accent: '#e8641c', glow: '#f4ffa0' };
export const cellSize = 50;
/** Of what lies on a cell. */
export const itemSize = 44;
export const columns = 3;
