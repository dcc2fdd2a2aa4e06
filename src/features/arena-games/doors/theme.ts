import type { Theme } from '../../../framework/look/theme.ts';

/** Snow under stars, and warm light behind the doors of a train. */
export const night: Theme = { light: '#3a5cb8', dark: '#10184c', accent: '#c8283c', glow: '#ffe0a0' };

/** Of a cabin's inside, and of one door in it. */
export const cabinSize = [640, 348] as const;
export const doorSize = [152, 172] as const;
export const cabinsInRow = 10;
