import { holder } from '../../engine/scenes/source.ts';
import type { KitLook } from '../look/kit.ts';

/** Beside the reels. */
export const collections: KitLook<'collections'> = ({ holderId }) => ({
  around: { right: holder(holderId, { size: [168, 96], narrow: { size: [104, 96] } }) },
});
