import type { Theme } from '../../../framework/look/theme.ts';

/** A fire on the beach, by night. */
export const campfire: Theme = { light: '#ff7a2c', dark: '#4a0c4c', accent: '#2a8cf0', glow: '#ffe08a', arena: 'window' };
/** Those who sit round it. */
export const evening: Theme = { light: '#7a3cc8', dark: '#2c0c58', accent: '#ffbe1c', glow: '#ffd8a0' };
