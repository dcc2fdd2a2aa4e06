import { holder } from '../../engine/scenes/source.ts';
import type { KitLook } from '../look/kit.ts';

/** On the upper edge of the frame. */
export const reelCarts: KitLook<'reelCarts'> = ({ holderId }) => ({
  around: { isOnTopEdge: true, reels: holder(holderId, { at: 'top', y: -46, size: ['100%', 46] }) },
});
