import { event, request, topic } from '../../../runtime/bus.ts';

/** Albums of one collection whose spare cards may be spent. */
export interface CraftingAlbums {
  readonly collectionId: number;
  readonly albumIds: readonly number[];
  /** Of a newer collection: the one among them that holds shiny cards. */
  readonly shinyAlbumId?: number;
}

export interface StarWheelAvailability {
  readonly isAvailable: boolean;
  /** Nothing is left to wait for. */
  readonly isReady: boolean;
  /** Milliseconds until it may be turned again. */
  readonly timeLeft: number;
}

export const StarWheel = topic('GB.StarWheel', {
  /** `openType` tells the wheel by which kind of entrance the player comes. Without a collection, it takes the cards of the present one. */
  open: request<{ openType: number; source: string; collectionId?: number }>('OpenStarWheel'),
  getAvailability: request<{ collectionId: number }, StarWheelAvailability>('GetStarWheelAvailability', {
    isAvailable: false,
    isReady: false,
    timeLeft: 0,
  }),
  /** Lets the player craft with the cards of these albums: their wheels first, and then a spin. */
  craft: request<CraftingAlbums>('ShowWheelOfStars'),
  /** From the wheels the player wants back to the lobby: albums that are open below close. */
  leaveAlbums: event('LeaveAlbums'),
});
