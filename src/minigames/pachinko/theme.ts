/** Measures and looks that scenes and code share. */

import type { Look } from '../../engine/scenes/source.ts';
import type { Theme } from '../../framework/look/theme.ts';

export const assets = 'Pachinko';

/** Units of the screen for one of the server's, on the board as it is drawn. */
export const scale = 5.6;
/** Of the sockets, in the server's units. */
export const socketPlaces = [-40, -20, 0, 20, 40] as const;
export const [socketHeight, bucketHeight] = [-47, 49];

/** What the board stands in, and the offer beside or below it. */
export const room: Look = {
  size: [1250, 712],
  fit: 1,
  narrow: { size: [1250, 930], fit: 0.97 },
  upright: { safe: 'bars', size: [712, '94%'], minSize: [712, 1250] },
};
/** Of the highest one. */
export const uprightOfferHeight = 690;

export const backgrounds = ['Regular', 'Deluxe', 'RegularV2', 'DeluxeV2'] as const;
/** The second ones are those of the hot board. */
export type Background = (typeof backgrounds)[number];

/** Of the tablets beside the board. */
export const wood: Theme = { light: '#8c4a20', dark: '#3c1a0c', accent: '#f0402c', glow: '#ffd890' };

/** A summer night with paper lanterns, and a mountain of fire. */
export const festival: Theme = { light: '#1fa8a0', dark: '#08304c', accent: '#f0402c', glow: '#ffd890', arena: 'marquee' };
export const volcano: Theme = { light: '#f0561c', dark: '#4c0a1c', accent: '#ffb01c', glow: '#ffe27a', arena: 'marquee' };
