/**
 * What the gateway says in a room, as it comes and as we keep it. A record that makes no sense is told in the log and reads as
 * the `empty` one of its kind, by which callers know it: nothing that a stranger's client has said may end the room.
 */

import { Category, logger } from '../../../../runtime/log.ts';
import { anything, flag, int, list, must, num, type Of, or, reader, text } from '../../../../runtime/record.ts';
import { type CellContentType, type CellPosition, EMPTY, toCellPosition } from './floor.ts';

const log = logger('SocialLift', Category.FEATURE);

/** The first that holds refuses the record. */
type Refusal = readonly [isWrong: (raw: any) => boolean, line: string | ((raw: any) => string)];

interface Reader<T> {
  (raw: unknown): T;
  readonly empty: T;
}
function checked<T>(level: 'error' | 'warn', empty: T, refusals: readonly Refusal[], read: (raw: any) => T): Reader<T> {
  const build = (raw: unknown): T => {
    const refusal = refusals.find(([isWrong]) => isWrong(raw));
    if (!refusal) return read(raw);
    const [, line] = refusal;
    log[level](typeof line === 'string' ? line : line(raw));
    return empty;
  };
  return Object.assign(build, { empty: Object.freeze(empty) });
}
const isMissing = (value: unknown) => value === undefined || value === null;
const isBlank = (value: unknown) => isMissing(value) || String(value) === '';
const without = (key: string) => (raw: any) => isMissing(raw[key]);
const blank = (key: string) => (raw: any) => isBlank(raw[key]);

// Positions travel as what their cell holds.

const contentTypes = { HALL: 'Hall', SLOT_MACHINE: 'SlotMachine', UNKNOWN: 'Unknown' } as const satisfies Record<CellContentType, string>;
export const PositionTypeConverter = {
  convertToEnum: (name: unknown): CellContentType =>
    (Object.keys(contentTypes) as CellContentType[]).find((type) => contentTypes[type] === name) ?? 'UNKNOWN',
  convertToString: (type: CellContentType): string => contentTypes[type],
};
export const PositionDto = { type: text, id: int };
export type PositionDto = Of<typeof PositionDto>;
export const cellOf = ({ type, id }: PositionDto): CellPosition => toCellPosition(PositionTypeConverter.convertToEnum(type), id);

// Who somebody is.

/** 0 for those who have not chosen, then the people of `../people/people.art.ts`. */
export type CharacterType = number;
export const characterCount = 6;

/** False with `UNKNOWN`, 0, for what is no character; a missing one is none yet. */
export function tryConvertToCharacterType(name: string | null | undefined): { isKnown: boolean; characterType: CharacterType } {
  if (isMissing(name)) return { isKnown: true, characterType: 0 };
  const value = /^\s*[+-]?\d+\s*$/.test(name!) ? Number(name) : NaN;
  const isKnown = value >= 0 && value <= characterCount;
  return { isKnown, characterType: isKnown ? value : 0 };
}

/** The sign above a machine. */
export const machineIndications = ['NONE', 'JOIN', 'HOT', 'BONUS'] as const;
export type MachineIndication = (typeof machineIndications)[number];
export function machineIndicationOf(name: string): MachineIndication {
  const known = machineIndications.find((one) => one === name.toUpperCase());
  if (!known) log.error(`Social lift: Not possible to cast ${name} to a type MachineIndication`);
  return known ?? 'NONE';
}

const noProfile = { userId: '', characterType: 0, avatarUrl: '', userName: '', iconIdx: '', socialPhotoUrl: '', turn: 0 };
export const RoomProfile = checked(
  'error',
  noProfile,
  [[(raw) => isMissing(raw) || isBlank(raw.userId), 'UserProfileDto.userId is null or empty.']],
  (raw) => ({
    userId: String(raw.userId),
    characterType: tryConvertToCharacterType(raw.characterType?.toString()).characterType,
    avatarUrl: text(raw.avatarUrl ?? ''),
    userName: text(raw.userName ?? ''),
    /** Of those whose picture the server doesn't tell: the one that they have chosen, and their photo. */
    iconIdx: text(raw.avatarImageCustom ?? ''),
    socialPhotoUrl: text(raw.photoUrl ?? ''),
    turn: num(raw.turn),
  }),
);
export type RoomProfile = typeof noProfile;

// What happens to them.

/** Wins that everybody in the room sees. */
const ALL_TYPES = new Set(['BIG_WIN', 'MEGA_WIN']);
export const UserTypeNotice = checked(
  'error',
  { userId: '', type: '' },
  [
    [isMissing, 'Dto is null.'],
    [blank('userId'), 'UserId is null or empty.'],
    [blank('type'), 'type is null or empty.'],
    [({ type }) => !ALL_TYPES.has(type), ({ type }) => `type:${type} is not correct.`],
  ],
  ({ userId, type }) => ({ userId: String(userId), type: String(type) }),
);
/** How hot a row of wins has made somebody. */
export const UserLevelNotice = checked(
  'error',
  { userId: '', level: 0 },
  [
    [isMissing, 'Dto is null.'],
    [blank('userId'), 'UserId is null or empty.'],
  ],
  ({ userId, level }) => ({ userId: String(userId), level: int(level) }),
);
export const UserInactiveModel = checked(
  'error',
  { userId: '', kickOutTimeInSec: 0 },
  [
    [isMissing, 'SocialLiftUserInactiveDto is null'],
    [without('userId'), 'SocialLiftUserInactiveDto.userId is null'],
    [({ kickOutTimeInSec }) => kickOutTimeInSec < 0, 'SocialLiftUserInactiveDto.kickOutTimeInSec is incorrect'],
  ],
  ({ userId, kickOutTimeInSec }) => ({ userId: String(userId), kickOutTimeInSec: int(kickOutTimeInSec) }),
);
export type UserInactiveModel = typeof UserInactiveModel.empty;

export const PositionOccupiedModel = checked(
  'error',
  { position: EMPTY },
  [
    [isMissing, 'SocialLiftUserPositionOccupiedDto is null.'],
    [without('position'), 'SocialLiftUserPositionOccupiedDto.position is null.'],
    [({ position }) => isMissing(position.type), 'SocialLiftUserPositionOccupiedDto.position.type is null.'],
  ],
  ({ position }) => ({ position: cellOf({ type: position.type, id: int(position.id) }) }),
);

const noProgress = { userId: '', userName: '', size: 0, currentProgress: 0, diff: 0, turn: 0 };
export const RoomProgressModel = checked(
  'error',
  noProgress,
  [
    [isMissing, 'SocialLiftRoomProgressDto is null.'],
    [without('userId'), 'SocialLiftRoomProgressDto.userId is null.'],
    [({ size }) => !Number(size), 'SocialLiftRoomProgressDto.size is 0.'],
  ],
  (raw) => ({
    userId: String(raw.userId),
    userName: text(raw.userName),
    size: num(raw.size),
    currentProgress: num(raw.currentProgress),
    diff: num(raw.diff),
    turn: num(raw.turn),
  }),
);
export type RoomProgressModel = typeof noProgress;

// The game that a team plays.

export interface SocialBonusGameModel {
  /** Which game it is. */
  readonly type: string;
  /** Its state as it comes; only the game itself knows all of it. */
  readonly data: unknown;
}
export const SocialBonusGameModel = checked<SocialBonusGameModel>(
  'warn',
  { type: '', data: undefined },
  [
    [isMissing, 'Social Bonus game dto is invalid'],
    [blank('type'), 'Social Bonus game type is invalid'],
    [blank('data'), 'Social Bonus game data is invalid'],
  ],
  ({ type, data }) => ({ type: String(type), data }),
);

export interface SocialBonusTriggerModel {
  readonly userId: string;
  readonly userName: string;
  /** Who sits at which machine. */
  readonly userInSlotIds: unknown;
  /** Milliseconds until the game begins. */
  readonly waiting: number;
  readonly bonusType: string;
}
export const SocialBonusTriggerModel = checked<SocialBonusTriggerModel>(
  'warn',
  { userId: '', userName: '', userInSlotIds: undefined, waiting: 0, bonusType: '' },
  [
    [isMissing, 'Social Bonus game trigger dto is invalid'],
    [blank('UserId'), 'Social Bonus game user id is invalid'],
    [blank('UserName'), 'Social Bonus game user name is invalid'],
    [without('UserInSlotIds'), 'Social Bonus game users in slot data is invalid'],
    [({ Waiting }) => Waiting === -1, 'Social Bonus game waiting time is invalid'],
    [blank('BonusType'), 'Social Bonus type is invalid'],
  ],
  (raw) => ({
    userId: String(raw.UserId),
    userName: String(raw.UserName),
    userInSlotIds: raw.UserInSlotIds,
    waiting: int(raw.Waiting),
    bonusType: String(raw.BonusType),
  }),
);

// Small signs above their heads.

/** A picture that somebody shows for a moment. */
export const SocialLiftEmojiDto = { UserId: text, Url: text, DisplayPeriodMs: int };
export type SocialLiftEmojiDto = Of<typeof SocialLiftEmojiDto>;

export interface EmojiConfig {
  readonly availableEmojiAssetsId: readonly string[];
  readonly displayPeriodMs: number;
}
/** Nothing where emojis can't be shown. */
export const buildEmojiConfig = checked<EmojiConfig | null>(
  'error',
  null,
  [
    [isMissing, 'emojiConfig is null.'],
    [({ AvailableEmojiAssetsId: ids }) => !Array.isArray(ids) || ids.length === 0, 'emojiConfig.AvailableEmojiAssetsId is null or empty.'],
    [({ DisplayPeriodMs }) => DisplayPeriodMs < 0, 'emojiConfig.DisplayPeriodMs is not correct.'],
  ],
  ({ AvailableEmojiAssetsId, DisplayPeriodMs }) => ({
    availableEmojiAssetsId: AvailableEmojiAssetsId.map(String),
    displayPeriodMs: int(DisplayPeriodMs),
  }),
);

// The whole room, for who comes in.

const characterType = (raw: unknown): CharacterType => tryConvertToCharacterType(raw?.toString()).characterType;
const JoinedUser = {
  profile: must({ userId: must(text), characterType }),
  position: must(PositionDto),
  onFireLevel: int,
};
const RoomJoin = reader({
  /** The player's own. */
  userId: must(text),
  /** The machine that stands in this room, eight times. */
  gameId: text,
  users: list(JoinedUser),
  userProfiles: list({ userId: text, avatarUrl: text, userName: text }),
  roomNumber: text,
  machineIndications: list({ id: int, indication: text }),
  userInactiveIntervalMillisecond: or(int, 10_000),
  bonusActive: flag,
  socialBonusType: text,
  /** What the people of the room fill together; empty in rooms without it. */
  progressType: text,
  progress: anything,
  loadingImageType: text,
  emojiConfig: anything,
  /** All of this was true when the room had said so many messages. */
  turn: int,
});
export type RoomJoinModel = ReturnType<typeof RoomJoin>;
const noJoin = Object.freeze({ ...RoomJoin({ userId: '' }), users: [], userProfiles: [], machineIndications: [] });

/** `RoomJoinModel.empty` for a room that can't be read. */
export const RoomJoinModel = Object.assign(
  (raw: unknown): RoomJoinModel => {
    try {
      return RoomJoin(raw, 'RoomJoinDto');
    } catch (error) {
      log.error('The room that the player has joined makes no sense.', error);
      return noJoin;
    }
  },
  { empty: noJoin, isEmpty: (model: RoomJoinModel): boolean => model === noJoin },
);
