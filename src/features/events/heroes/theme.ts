import type { Theme } from '../../../framework/look/theme.ts';
import { SkuId } from '../../../runtime/server/kinds.ts';

/** Banners of a castle: crimson and gold. */
export const castle: Theme = { light: '#d8324c', dark: '#4a0c3c', accent: '#f0a01c', glow: '#ffe6a0', arena: 'pennant' };
export const crest = 'GlimHeroes/FeatureWidget/crest';
export const heroCoin = `Rewards/${SkuId.GLIM_VEVU_COINS}`;
