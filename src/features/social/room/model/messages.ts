/** What client and server say to each other in a room, by their types on the gateway. */

import { anything, flag, int, list, text } from '../../../../runtime/record.ts';
import { message } from '../../../../runtime/server.ts';
import { PositionDto, SocialLiftEmojiDto } from './records.ts';

/** Matches the player to a room: any where this machine stands, or any at all for 0, but not on the floor that they leave. */
export const RoomWanted = { feature: text, machineId: int, notOnFloor: text, visit: text };
export type RoomWanted = { feature: string; machineId: number; notOnFloor: string; visit: string };
export const SOCIAL_LIFT = 'SocialLift';

// The client's.

export const ChangePositionRequest = { userId: text, position: PositionDto };
export const Said = {
  changePosition: 'ChangePositionRequest',
  changeCharacter: 'ChangeCharacterRequest',
  leaveRoom: 'LeaveRoomRequest',
  /** The whole room anew, after the connection was gone. */
  roomState: 'RoomStateRequest',
  /** They are still there. */
  active: 'UserActiveRequest',
  emoji: 'EmojiRequest',
  bonusAction: 'SocialBonusActionRequest',
} as const;
export const ChangeCharacterRequest = { characterType: int };
export const LeaveRoomRequest = { reason: text };
export const EmojiRequest = { assetId: text };
/** What `choice` and `request` mean is up to the game. */
export const BonusActionRequest = { uid: text, choice: int, request: anything };

// The server's. What `turn` is for says `room.ts`.

const user = { userId: text, turn: int };
export const RoomJoined = message('RoomJoinDto', anything);
export const PositionChanged = message('UserPositionDto', { ...user, position: PositionDto });
export const PositionOccupied = message('UserPositionOccupiedDto', { position: PositionDto });
export const UserLeft = message('UserLeftDto', user);
export const ProfileChanged = message('UserProfileDto', { ...user, characterType: text, avatarUrl: text, userName: text });
export const MachineStateChanged = message('MachineStateDto', { id: int, indication: text, turn: int });
export const ProgressChanged = message('RoomProgressDto', anything);
export const UserInactive = message('UserInactiveDto', { userId: text, kickOutTimeInSec: int });
/** Somebody has won a lot. */
export const GreatWin = message('UserTypeNoticeDto', { userId: text, type: text });
export const OnFire = message('UserLevelNoticeDto', { userId: text, level: int, turn: int });
export const EmojiShown = message('SocialLiftEmojiDto', SocialLiftEmojiDto);
export const BonusTriggered = message('SocialBonusTriggerDto', anything);
export const BonusStep = message('SocialBonusGameDto', anything);

/** To each player of a team game, wherever they are by now: their part of the win is paid. */
export const TeamWin = message('social-lift.team-win', { uid: text, coins: int, hasLeft: flag }, 'UNHEARD');

// The boards that some machines have.

export const MachineBoardStateDto = {
  machineId: int,
  boardId: int,
  pinPosition: int,
  width: int,
  height: int,
  dicesRollingTimestamp: int,
  freeSpinsStarted: flag,
  questionMarks: list(anything),
  cellConnectors: list(anything),
};
export const BoardPinMovedDto = { previousPinPosition: int, newPinPosition: int, connector: anything, questionMarks: list(anything) };
export const BoardState = message('MachineBoardStateDto', MachineBoardStateDto);
export const BoardPinMoved = message('BoardPinMovedDto', BoardPinMovedDto);
