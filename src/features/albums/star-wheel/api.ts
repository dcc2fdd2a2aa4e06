import { request, topic } from '../../../runtime/bus.ts';

export const StarWheel = topic('GB.StarWheel', {
  /** `openType` tells the wheel by which kind of entrance the player comes. */
  open: request<{ openType: number; source: string }>('OpenStarWheel'),
});
