import type { Theme } from '../../../framework/look/theme.ts';

/** A vault below the harbour, green as banknotes. */
export const strongroom: Theme = { light: '#1eb07c', dark: '#083a48', accent: '#f0442c', glow: '#fff2a0', arena: 'page' };
export const steel: Theme = { light: '#5a78b8', dark: '#16245c', accent: '#ffbe1c', glow: '#c8e4ff' };
export const leather: Theme = { light: '#b8582c', dark: '#4a1420', accent: '#ffbe1c', glow: '#ffd8a0' };
/** Of a friend's picture. */
export const purpleFrame = '#a44cf0';
