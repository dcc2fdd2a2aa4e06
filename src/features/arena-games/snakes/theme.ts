import type { Theme } from '../../../framework/look/theme.ts';

/** A maharaja's carpet in the evening sun. */
export const palace: Theme = { light: '#e8882c', dark: '#7c1438', accent: '#10a0a0', glow: '#fff0a0', arena: 'marquee' };
export const logo = 'SnlGame/FeatureWidget/peacock';
/** Of a square of the carpet. */
export const cellSize = 84;
/** Units between the carpet and the outer edge of its frame. */
export const frameWidth = 20;
