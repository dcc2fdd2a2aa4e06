/** Rooms in which players meet. Beside the rooms themselves, machines and team games hear what happens there. */

import type { SceneNode } from '../../../engine/nodes/node.ts';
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

/** Somebody at a machine of the room. */
export interface SocialLiftSittingUserDto {
  readonly positionType: string;
  /** The machine's place in the room. */
  readonly positionId: number;
  readonly userId: string;
  /** The address of their picture. */
  readonly image: string;
  readonly userName: string;
  readonly characterType: number;
  readonly isCurrentUser: boolean;
  readonly onFireLevel: number;
}

export const SocialLift = topic('GB.SocialLift', {
  /** Takes the lift to a room. Answers when the player has left it for good, or for its machine. */
  open: request<SocialLiftLaunchDto>('OpenSocialLift'),
  /** Who sits at the machines, whenever that changes: also while the player plays one of them. */
  roomState: event<{ readonly users: readonly SocialLiftSittingUserDto[] }>('SocialLiftRoomState'),
  /** The player sees a floor. */
  roomOpened: event('SocialRoomOpened'),
  boardState: event<Of<typeof MachineBoardStateDto>>('MachineBoardState'),
  boardPinMoved: event<Of<typeof BoardPinMovedDto>>('BoardPinMoved'),
  /** What the player has chosen in a team game. */
  playBonus: event<{ readonly uid: string; readonly choice: number }>('PlaySocialBonus'),
  /** Where games of the room are shown to those who only watch; nothing while the player is elsewhere. */
  bonusPlace: request<void, SceneNode | undefined>('GetSocialBonusPlace'),
});

/** A team game that the server runs for all who sit at the room's machines. */
export const SocialBonus = topic('GB.SocialBonus', {
  /** It begins with the next step. */
  start: event<{ readonly type: string; readonly socialBonusId: string }>('SocialBonusStart'),
  step: event<SocialBonusStepDto>('SocialBonusStep'),
  /** Its pictures have not come. */
  startFailed: event('SocialBonusStartFailed'),
  /** The player has seen its end. */
  gameOver: event<{ readonly socialBonusId: string }>('SocialBonusGameOver'),
});
export interface SocialBonusStepDto {
  readonly type: string;
  /** The game's state, which only the game itself knows. */
  readonly data: unknown;
  readonly roundId: number;
  readonly gameOver: boolean;
  /** Their user ids. */
  readonly playingUsers: readonly string[];
}
