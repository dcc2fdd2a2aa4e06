/**
 * A room follows from what has been said in it. Server and client make it with the same function, and each fact carries the
 * turn at which it became true, so messages may come late, twice or in another order: the newest counts.
 */

import type { Random } from '../../../../runtime/random.ts';
import { type CellContent, type CellPosition, EMPTY, getCellContent, getNearestFreePosition, isSameCell } from './floor.ts';
import { type CharacterDirection, directions } from './geometry.ts';
import { cellOf, type CharacterType, type MachineIndication, type PositionDto, type RoomProgressModel } from './records.ts';

/** Plain data, so that the server can save it. */
export interface RoomState {
  /** The newest turn that is known. */
  readonly turn: number;
  /** Where everybody stands, or stood when they left. */
  readonly places: Readonly<Record<string, Place>>;
  readonly profiles: Readonly<Record<string, Profile>>;
  readonly fires: Readonly<Record<string, { readonly turn: number; readonly level: number }>>;
  readonly signs: Readonly<Record<string, { readonly turn: number; readonly indication: MachineIndication }>>;
  readonly progress?: RoomProgressModel | undefined;
}
interface Place {
  readonly turn: number;
  /** Nothing for somebody who has left. */
  readonly position?: PositionDto | undefined;
}
interface Profile {
  readonly turn: number;
  readonly characterType: CharacterType;
  readonly avatarUrl: string;
  readonly userName: string;
}

export type RoomNews =
  | { readonly is: 'moved'; readonly userId: string; readonly position: PositionDto }
  | { readonly is: 'left'; readonly userId: string }
  | ({ readonly is: 'profile'; readonly userId: string } & Omit<Profile, 'turn'>)
  | { readonly is: 'fire'; readonly userId: string; readonly level: number }
  | { readonly is: 'sign'; readonly machine: number; readonly indication: MachineIndication }
  | { readonly is: 'progress'; readonly progress: RoomProgressModel };
export type RoomMessage = RoomNews & { readonly turn: number };

export const emptyRoom: RoomState = { turn: 0, places: {}, profiles: {}, fires: {}, signs: {} };

/** The same room, not a copy, when the message is old news. */
export function apply(room: RoomState, message: RoomMessage): RoomState {
  const { turn } = message;
  const put = <K extends 'places' | 'profiles' | 'fires' | 'signs'>(part: K, key: string, value: RoomState[K][string]): RoomState =>
    (room[part][key]?.turn ?? -1) >= turn ? room : { ...room, turn: Math.max(room.turn, turn), [part]: { ...room[part], [key]: value } };
  switch (message.is) {
    case 'moved':
      return put('places', message.userId, { turn, position: message.position });
    case 'left':
      return put('places', message.userId, { turn });
    case 'profile': {
      const { characterType, avatarUrl, userName } = message;
      return put('profiles', message.userId, { turn, characterType, avatarUrl, userName });
    }
    case 'fire':
      return put('fires', message.userId, { turn, level: message.level });
    case 'sign':
      return put('signs', String(message.machine), { turn, indication: message.indication });
    case 'progress':
      return (room.progress?.turn ?? -1) >= turn
        ? room
        : { ...room, turn: Math.max(room.turn, turn), progress: { ...message.progress, turn } };
  }
}

/** Who is there, by where they stand. */
export const positionsIn = ({ places }: RoomState): [userId: string, position: PositionDto][] =>
  Object.entries(places).flatMap(([userId, { position }]) => (position ? [[userId, position]] : []));

export const holderOf = (room: RoomState, { type, id }: PositionDto): string | undefined =>
  positionsIn(room).find(([, position]) => position.type === type && position.id === id)?.[0];

/** Somebody in the room, as the screen needs them. */
export interface CharacterModel {
  readonly userId: string;
  readonly avatarUrl: string;
  readonly userName: string;
  readonly characterType: CharacterType;
  readonly position: CellPosition;
  readonly direction: CharacterDirection;
  /** They came after the player did. */
  readonly isNewCharacter: boolean;
  readonly isOwnCharacter: boolean;
  readonly onFireLevel: number;
}
export const nobody: CharacterModel = {
  userId: '',
  avatarUrl: '',
  userName: '',
  characterType: 0,
  position: EMPTY,
  direction: 'NORTH_WEST',
  isNewCharacter: false,
  isOwnCharacter: false,
  onFireLevel: 0,
};

/** The room that the player is in. */
export class SocialLiftRoomModel {
  state = emptyRoom;
  /** Where they look belongs to this screen alone. */
  readonly #directions = new Map<string, CharacterDirection>();
  readonly #known = new Set<string>();

  constructor(
    readonly ownId: string,
    private readonly random: Random,
    readonly roomNumber = '',
    /** The machine that stands here. */
    readonly gameId = 0,
    readonly progressType = '',
    readonly loadingImageType = '',
    readonly userInactiveIntervalMs = 10_000,
  ) {}

  get users(): ReadonlyMap<string, CharacterModel> {
    return new Map(positionsIn(this.state).map(([userId]) => [userId, this.userWith(userId)!]));
  }
  isUserExistInRoom(userId: string): boolean {
    return this.state.places[userId]?.position !== undefined;
  }
  userWith(userId: string): CharacterModel | undefined {
    const position = this.state.places[userId]?.position;
    if (!position) return undefined;
    const { characterType = 0, avatarUrl = '', userName = '' } = this.state.profiles[userId] ?? {};
    const direction = this.#directions.get(userId) ?? this.random.pick(directions);
    this.#directions.set(userId, direction);
    return {
      userId,
      avatarUrl,
      userName,
      characterType,
      position: cellOf(position),
      direction,
      isNewCharacter: !this.#known.has(userId),
      isOwnCharacter: userId === this.ownId,
      onFireLevel: this.state.fires[userId]?.level ?? 0,
    };
  }
  /** They have stopped, and look there from now on. */
  turnTo(userId: string, direction: CharacterDirection): void {
    this.#directions.set(userId, direction);
  }
  /** The player has seen them. */
  markAsKnown(userId: string): void {
    this.#known.add(userId);
  }

  getUserPositionContent(userId: string): CellContent {
    return getCellContent(this.userWith(userId)?.position ?? EMPTY);
  }
  isTaken(cell: CellPosition): boolean {
    return positionsIn(this.state).some(([, position]) => isSameCell(cellOf(position), cell));
  }
  /** `EMPTY` when the hall is full. */
  getNearestRandomFreePosition(from: CellPosition, isNear = true): CellPosition {
    return getNearestFreePosition(from, (cell) => this.isTaken(cell), isNear, this.random);
  }
  machineIndicationOf(machine: number): MachineIndication {
    return this.state.signs[machine]?.indication ?? 'NONE';
  }
}
