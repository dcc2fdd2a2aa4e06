import type { Theme } from '../../../framework/look/theme.ts';

/** A road along the sea, in the colours of ice cream. */
export const coast: Theme = { light: '#1cb8b0', dark: '#0c4470', accent: '#ff5a7a', glow: '#fff2b0', arena: 'page' };
export const scooter = 'XHunt/Widget/scooter';
