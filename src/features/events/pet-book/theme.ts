import type { Theme } from '../../../framework/look/theme.ts';
import { SkuId } from '../../../runtime/server/kinds.ts';

/** An old book, bound in leather. */
export const leather: Theme = { light: '#b8683a', dark: '#4c1c14', accent: '#1c7a8c', glow: '#ffe2a0', arena: 'window' };
export const petCoin = `Rewards/${SkuId.GLIM_VEVU_COINS}`;
