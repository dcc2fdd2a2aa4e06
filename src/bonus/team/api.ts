/** Games that all who sit at the machines of a room play together. The server runs them, and the room tells each step. */

import type { SceneNode } from '../../engine/nodes/node.ts';
import { event, request, topic } from '../../runtime/bus.ts';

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

/** What the room tells to those who play in it. */
export const RoomEvents = topic('GB.SocialLift', {
  /** Who sits at the machines, whenever that changes: also while the player plays one of them. */
  roomState: event<{ readonly users: readonly SocialLiftSittingUserDto[] }>('SocialLiftRoomState'),
  /** The player sees a floor. */
  roomOpened: event('SocialRoomOpened'),
  /** This game begins soon, or already runs: its pictures can come. */
  bonusExpected: event<{ readonly type: string }>('SocialBonusExpected'),
  /** What the player has chosen in a team game. */
  playBonus: event<{ readonly uid: string; readonly choice: number; readonly request?: object }>('PlaySocialBonus'),
  /** Where those who are on the floor see the game of the others; nothing while the player is elsewhere. */
  bonusPlace: request<void, { readonly node: SceneNode; readonly machineId: number } | undefined>('GetSocialBonusPlace'),
});

export interface SocialBonusStepDto {
  readonly type: string;
  /** The game's state, which only the game itself knows. */
  readonly data: unknown;
  /** 0 is the start. */
  readonly roundId: number;
  readonly gameOver: boolean;
  /** Their user ids. */
  readonly playingUsers: readonly string[];
}
export const SocialBonus = topic('GB.SocialBonus', {
  start: event<{ readonly type: string; readonly socialBonusId: string }>('SocialBonusStart'),
  step: event<SocialBonusStepDto>('SocialBonusStep'),
  /** Nobody plays it, or its pictures have not come. */
  startFailed: event('SocialBonusStartFailed'),
  /** The player has gone back to their machine; the others play on, also for them. */
  left: event<{ readonly socialBonusId: string }>('SocialBonusLeft'),
  /** What it has brought a player who had left it. */
  wonInAbsence: event<{ readonly socialBonusId: string; readonly coins: number }>('SocialBonusWonInAbsence'),
  /** The player has seen its end. */
  gameOver: event<{ readonly socialBonusId: string }>('SocialBonusGameOver'),
});
