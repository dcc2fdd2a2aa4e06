/** The table of machines, for features that lead the player through it. */

import { event, request, topic } from '../../runtime/bus.ts';
import { type Host, perSession } from '../../runtime/host.ts';
import { Observable } from '../../runtime/observable.ts';
import { int, or } from '../../runtime/record.ts';
import { saved } from '../../runtime/settings.ts';
import type { ArenaRoom } from '../catalogue/rooms.ts';

export { type HallItem, hallItems } from './items.ts';
export { machineGrid } from './machine-grid.ts';

export const GamesTable = topic('GB.Lobby:GamesTable', {
  /** How far it is scrolled, and how far it can be. */
  offset: request<void, { offset: number; maxOffset: number }>('GetOffset', { offset: 0, maxOffset: 0 }),
  /** The main room is on the screen. */
  defaultRoomStarted: event('DefaultRoomStarted'),
});

export const MachinePlaylists = topic('MACHINE_PLAYLISTS', {
  create: event('CREATE_MACHINE_PLAYLISTS'),
  /** Brings the item with this id into sight. */
  stick: event<{ id: string }>('STICK_MACHINE_PLAYLIST'),
  /** The table takes no touches while a playlist changes its size. */
  animationPlay: event<{ isPlaying: boolean }>('MACHINE_PLAYLISTS_ANIMATION_PLAY'),
});

export type VerticalItemAlignment = 'Left' | 'Centre' | 'Right';
export type ScrollTarget = (
  | { readonly itemId: string; readonly alignment?: VerticalItemAlignment }
  | { readonly machineId: number; readonly within?: ArenaRoom }
  | { readonly room: ArenaRoom }
  | { readonly page: number }
) & { readonly isImmediate?: boolean };

export const pendingScroll = perSession(() => new Observable<ScrollTarget | undefined>(undefined));

/** If the table isn't on the screen, it is there when it comes. */
export const scrollGamesTable = (host: Host, target: ScrollTarget): void => void (host.get(pendingScroll).value = target);

/** The classics open at this machine, once. */
export const ClassicRoomNotes = saved({ gameNumberToOpenInClassicRoom: or(int, -1) });
