/** Rooms in which players meet. Team games hear of them through `../../../bonus/team/api.ts`. */

import { event, request, topic } from '../../../runtime/bus.ts';
import type { Of } from '../../../runtime/record.ts';
import type { BoardPinMovedDto, MachineBoardStateDto } from './model/messages.ts';

/** From where a room is opened, by the number that others know. */
export const launchSources = { UNKNOWN: 0, ARENA: 1, MACHINE: 2, BANNER: 3, DEEP_LINK: 4 } as const;
export type LaunchSource = keyof typeof launchSources;
export const launchSourceOf = (number: number): LaunchSource =>
  (Object.keys(launchSources) as LaunchSource[]).find((name) => launchSources[name] === number) ?? 'UNKNOWN';

export interface SocialLiftLaunchDto {
  /** Which machines stand in the room; 0 for any. */
  readonly machineId: number;
  readonly launchSource: number;
  readonly launchSourceAdditionalId?: string;
  readonly originId?: string;
}

export const SocialLift = topic('GB.SocialLift', {
  /** Takes the lift to a room. From a machine it answers when the player has left the room; in the lobby at once, since the hall goes. */
  open: request<SocialLiftLaunchDto>('OpenSocialLift'),
  boardState: event<Of<typeof MachineBoardStateDto>>('MachineBoardState'),
  boardPinMoved: event<Of<typeof BoardPinMovedDto>>('BoardPinMoved'),
});
