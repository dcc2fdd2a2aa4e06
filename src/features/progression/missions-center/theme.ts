import type { Theme } from '../../../framework/look/theme.ts';

/** A captain's orders, in sealing wax and parchment. */
export const orders: Theme = { light: '#d8543c', dark: '#54103c', accent: '#1488b4', glow: '#ffe4b0' };

/** In the package of the hall's panel, so that the lobby doesn't load the popup for it. */
export const logo = 'MissionsCenter/Panel/logo';
