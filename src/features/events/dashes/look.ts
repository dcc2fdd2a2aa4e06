import type { Theme } from '../../../framework/look/theme.ts';

export const stadium: Theme = { light: '#7cb41c', dark: '#0c4450', accent: '#ff5a1c', glow: '#fcffa8', arena: 'marquee' };
export const powerful: Theme = { light: '#a84af4', dark: '#3c0c78', accent: '#ffbe1c', glow: '#ffd8ff' };
/** Of the treats for coming every day. */
export const sunrise: Theme = { light: '#ff8a5c', dark: '#a02468', accent: '#12a8c8', glow: '#fff0c0' };

/** In the arena, units of a card, and of that of the mission that the player works on. */
export const cardWidths = { regular: 176, wide: 408 } as const;

export const shoe = 'Dashes/shoe';
export const logo = 'Dashes/logo';
