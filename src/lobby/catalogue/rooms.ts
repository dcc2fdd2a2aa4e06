import { hasFlag } from '../../framework/feature.ts';
import { type Host, perSession } from '../../runtime/host.ts';
import { Observable } from '../../runtime/observable.ts';
import { segments } from '../../runtime/server/flags.ts';
import type { LaunchSource } from '../launch/launch-stack.ts';
import { games, type MachineType } from './catalogue.ts';
import type { GameModel } from './game-model.ts';

export type ArenaRoom = 'DEFAULT' | 'FAVORITES' | 'CLASSIC' | 'GLIMCLUB';

interface Room {
  readonly type: MachineType;
  readonly source: LaunchSource;
  /** The key of its name. */
  readonly title: string;
  readonly picture: string;
  /** Without it the room is closed. */
  readonly segment?: number;
}
export const rooms: Readonly<Record<ArenaRoom, Room>> = {
  DEFAULT: { type: 'lobby', source: 'LOBBY', title: 'lobby_all_games', picture: 'lobby/room-all' },
  FAVORITES: {
    type: 'favorites',
    source: 'LOBBY_FAVORITES_ROOM',
    title: 'lobby_favorites',
    picture: 'ui/star',
    segment: segments.FAVORITES,
  },
  CLASSIC: {
    type: 'classic',
    source: 'LOBBY_CLASSICS_ROOM',
    title: 'lobby_classics',
    picture: 'lobby/room-classic',
    segment: segments.CLASSIC_ROOM,
  },
  GLIMCLUB: { type: 'glimclub', source: 'LOBBY_GLIMCLUB_ROOM', title: 'lobby_club', picture: 'lobby/room-club' },
};

/** The room that the player has seen last; they come back to it. */
export const shownRoom = perSession(() => new Observable<ArenaRoom>('DEFAULT'));

function isOpen(host: Host, room: ArenaRoom): boolean {
  const { segment } = rooms[room];
  return segment === undefined || hasFlag(host, segment);
}

export const machinesIn = (host: Host, room: ArenaRoom): GameModel[] =>
  isOpen(host, room)
    ? host
        .get(games)
        .getGameModelsByType(rooms[room].type)
        .filter((game) => game.isActiveOrDeveloper)
    : [];

/** The favourites' room is there while it is empty, too: that is where they are added. */
export const hasRoom = (host: Host, room: ArenaRoom): boolean =>
  room === 'DEFAULT' || (room === 'FAVORITES' ? isOpen(host, room) : machinesIn(host, room).length > 0);

/** The classics follow the other machines in one long table, instead of having a table of their own. */
export const isSingleRoom = (host: Host): boolean => hasFlag(host, 'oneRoomArenaScrolling');

/** The room whose table holds the machines of this one. */
export const tableOf = (host: Host, room: ArenaRoom): ArenaRoom =>
  room === 'GLIMCLUB' || (room === 'CLASSIC' && isSingleRoom(host)) || !hasRoom(host, room) ? 'DEFAULT' : room;
