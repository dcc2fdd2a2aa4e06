import type { Theme } from '../../../framework/look/theme.ts';

/** A roller rink with a milk bar, in mint and cherry. */
export const rinkColours: Theme = { light: '#16b49c', dark: '#083c54', accent: '#f03c6c', glow: '#fff0b0' };
/** Places for prizes round the rink, the first being the start. */
export const tilesCount = 12;
