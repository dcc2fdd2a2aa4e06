import { holder } from '../../engine/scenes/source.ts';
import type { KitLook } from '../look/kit.ts';

/** On the upper edge of the frame. */
export const reelCarts: KitLook<'reelCarts'> = ({ holderId }) => ({
  around: { isOnTopEdge: true, reels: holder(holderId, { at: 'top', y: -34, size: ['122%', 46], scale: 0.82 }) },
});
