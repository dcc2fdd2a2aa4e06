import type { Theme } from '../../../framework/look/theme.ts';

/** A ship comes home in the morning. */
export const homecoming: Theme = { light: '#2ab4d0', dark: '#123a7c', accent: '#ff5c7a', glow: '#fff4b8', arena: 'pennant' };
