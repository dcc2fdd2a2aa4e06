import type { Theme } from '../../../framework/look/theme.ts';

export const stadium: Theme = { light: '#7cb41c', dark: '#0c4450', accent: '#ff5a1c', glow: '#fcffa8', arena: 'marquee' };
export const powerful: Theme = { light: '#a84af4', dark: '#3c0c78', accent: '#ffbe1c', glow: '#ffd8ff' };
/** Of the treats for coming every day. */
export const sunrise: Theme = { light: '#ff8a5c', dark: '#a02468', accent: '#12a8c8', glow: '#fff0c0' };

/** Of the super dash. */
export const blazing: Theme = { light: '#ff7a1c', dark: '#8a0c3c', accent: '#1c9cf4', glow: '#fff0a0' };

/** In the arena, units of a card: that of the mission that the player works on is wide, and one that is done may be folded. */
export const cardWidths = { regular: 176, wide: 408, folded: 44, sharpDasher: 248, extraTime: 236 } as const;
export const cardHeight = 288;
/** Upright there is more room for them. */
export const tallCard = 358;

export const shoe = 'Dashes/shoe';
export const logo = 'Dashes/MachineIcon/logo';
/** Of the columns of its prizes. */
export const barWidths = { zero: 104, milestone: 152, timeLimited: 152, market: 190 } as const;
