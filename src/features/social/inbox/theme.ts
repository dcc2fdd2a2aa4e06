import type { Theme } from '../../../framework/look/theme.ts';

/** A red letterbox on a harbour wall, in the light of the evening. */
export const letterbox: Theme = { light: '#4a8cf0', dark: '#1a2a78', accent: '#f0483c', glow: '#ffe0a8' };

/** A package of its own, so that lobby and machines don't load the inbox for it. */
export const logo = 'InboxIcon/logo';
export const prasLogo = 'InboxIcon/prasLogo';
