import type { Theme } from '../../../framework/look/theme.ts';
import { SkuId } from '../../../runtime/server/kinds.ts';

/** Banners of a castle: crimson, and royal blue for golden titles. */
export const castle: Theme = { light: '#d8324c', dark: '#4a0c3c', accent: '#2f6cf0', glow: '#ffe6a0', arena: 'pennant' };
export const crest = 'GlimHeroes/FeatureWidget/crest';
export const heroCoin = `Rewards/${SkuId.GLIM_VEVU_COINS}`;
