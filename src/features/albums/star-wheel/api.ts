import { request, topic } from '../../../runtime/bus.ts';

/** Albums of one collection whose spare cards may be spent. */
export interface CraftingAlbums {
  readonly collectionId: number;
  readonly albumIds: readonly number[];
}

export const StarWheel = topic('GB.StarWheel', {
  /** `openType` tells the wheel by which kind of entrance the player comes. */
  open: request<{ openType: number; source: string }>('OpenStarWheel'),
  /** Lets the player craft with the cards of these albums: their wheels first, and then a spin. */
  craft: request<CraftingAlbums>('ShowWheelOfStars'),
});
