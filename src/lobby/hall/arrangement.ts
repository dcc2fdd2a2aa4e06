/*
 * Works out which lines stand in a room's table, and in which order. The main room starts with its
 * leading items and the doors to side rooms, then mixes the other items with its machines, and
 * ends with the club and, in single-room mode, the classics. Other rooms hold just their own title
 * and tiles. Each line carries the room it belongs to, as one table can hold several; this has to
 * agree with tableOf, which names the table for a room.
 */
import { hasFlag } from '../../framework/feature.ts';
import type { Host } from '../../runtime/host.ts';
import type { GameModel } from '../catalogue/game-model.ts';
import { type ArenaRoom, hasRoom, isSingleRoom, machinesIn } from '../catalogue/rooms.ts';
import { FAVORITES_DUMMY, type TileContent } from '../tiles/tile.ts';
import { type HallItem, hallItems } from './items.ts';
import type { HallLine } from './line-pool.ts';
import { doors, separators, type SideRoom, sideRooms, titles } from './room-items.ts';
import { clubLines, type Line, lines } from './table.ts';

export interface Grid {
  /** Tiles side by side. */
  readonly lanes: number;
  /** Lines of tiles that are seen at once. */
  readonly columnsPerPage: number;
}

const alone = (item: HallItem): Line<TileContent, HallItem> => ({ item, small: [] });
/**
 * Copies each line with its room added, and leaves the given lines as they are.
 */
const within = (room: ArenaRoom, all: readonly Line<TileContent, HallItem>[]): HallLine[] => all.map((line) => ({ ...line, room }));
/**
 * Lines in which no tile is large, whatever the machine's facts say.
 */
const small = (contents: readonly TileContent[], lanes: number, items: readonly HallItem[] = []) =>
  lines(items, contents, lanes, () => false);

/** All that stands in the table of a room, in its order. */
export function arrange(host: Host, room: ArenaRoom, grid: Grid): HallLine[] {
  if (room !== 'DEFAULT') return sideRoom(host, room, grid);
  // Items meant for inside a room are left out here; club places them among its machines.
  const items = host.get(hallItems).inOrder.filter(({ insideRoom }) => !insideRoom);
  // A MissionsCenter leads even if its own isLeading is not set.
  const isLeading = ({ kind, isLeading }: HallItem) => isLeading || kind === 'MissionsCenter';
  const hasLongIcons = hasFlag(host, 'lobbyMachineLongIcons');
  // Without the flag even machines marked as large get small tiles.
  const isLarge = ({ facts }: GameModel) => hasLongIcons && facts.isLarge;
  return [
    ...within(room, [
      ...items.filter(isLeading).map(alone),
      ...(sideRooms.some((side) => hasRoom(host, side)) ? [alone(doors)] : []),
      ...lines(
        items.filter((item) => !isLeading(item)),
        machinesIn(host, room),
        grid.lanes,
        isLarge,
      ),
    ]),
    ...sideRoom(host, 'GLIMCLUB', grid),
    ...(isSingleRoom(host) ? sideRoom(host, 'CLASSIC', grid) : []),
  ];
}

/**
 * The title and tiles of one side room, or nothing if the room is closed. Thus arrange can always
 * append the club without asking first.
 */
function sideRoom(host: Host, room: SideRoom, grid: Grid): HallLine[] {
  if (!hasRoom(host, room)) return [];
  const machines = machinesIn(host, room);
  // The dummy tile comes after the favourites, so that room has a tile even before the first one
  // is chosen.
  const tiles =
    room === 'GLIMCLUB' ? club(host, machines, grid) : small(room === 'FAVORITES' ? [...machines, FAVORITES_DUMMY] : machines, grid.lanes);
  // Only the title breaks the page, so a side room starts on a new one and its tiles follow on.
  return within(room, [{ ...alone(titles[room]), isPageBreak: true }, ...tiles]);
}

/**
 * Lays out the club's machines with the items that belong inside the room, in pages when lying, or
 * as plain lines in single-room mode or with more than 2 lanes.
 */
function club(host: Host, machines: readonly GameModel[], { lanes, columnsPerPage }: Grid): Line<TileContent, HallItem>[] {
  // More than one item a page would crowd out the machines.
  const pages = Math.ceil(machines.length / (lanes * columnsPerPage));
  // With 2 lanes and 3 columns a page holds 6 machines, so 13 machines make 3 pages and at most 3
  // items, the first in their order. No machines would mean no items.
  const items = host
    .get(hallItems)
    .inOrder.filter(({ insideRoom }) => insideRoom)
    .slice(0, pages);
  // Upright, pages would be mostly empty places.
  if (isSingleRoom(host) || lanes > 2) return small(machines, lanes, items);
  const separator = (hasNewLabel: boolean) => (hasNewLabel ? separators.withNewLabel : separators.plain);
  // The first page gets one column less, as the room's title line goes ahead of it: with 3 columns
  // a page, 2 are left.
  return clubLines(machines, { lanes, columnsPerPage, firstPageColumns: columnsPerPage - 1, items, separator });
}
