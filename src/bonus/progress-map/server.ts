import { flag, int, list, maybe, must, num, type Of, text } from '../../runtime/record.ts';
import { get, post, server } from '../../runtime/server.ts';
import { maybeMapGame } from '../map-game.ts';

const MapState = {
  /** What the player may choose now: nothing while they only look. */
  selectable: list({ groupId: int, type: text }),
  averageBet: num,
  hasGuard: flag,
  /** Those of the groups from 1. `count`: contracts signed, or animals that wait for their food. */
  buildings: list({ isBuilt: flag, count: int, isJustCollected: flag }),
  /** Of a map with a way instead of buildings. `transition`: it moves on by itself, along the path or to a game. */
  path: maybe({
    position: int,
    transition: maybe({ kind: text, from: maybe(int), position: int }),
    users: list({ id: must(int), name: text, avatar: text, position: int }),
  }),
  /** Of coin grabs that wait on the way: what they begin with, and what is added, both in average bets. */
  prizeTables: list({ item: int, multiplier: num, extraMultiplier: num }),
  /** For all that could be sold now. */
  commission: num,
  coinsWon: num,
  miniGame: maybeMapGame,
};
export type MapState = Of<typeof MapState>;

/** `PROGRESS`: the player has chosen. `TRANSITION`: the map moves on by itself, without a group or a type. */
export type MapSelectionType = 'PROGRESS' | 'TRANSITION';
export interface MapSelection {
  readonly selectionType: MapSelectionType;
  readonly selectedProgressGroupId: number;
  readonly selectedProgressType: string | undefined;
  readonly selectedActionType: string | undefined;
}

export const ProgressMapServer = server('stage_data:progress_map_service_path', {
  state: get('progress-map/map', { map: must(text), features: list(text) }, MapState),
  select: post(
    'progress-map/map/select',
    {
      map: must(text),
      features: list(text),
      selectionType: text,
      selectedProgressGroupId: must(int),
      selectedProgressType: text,
      selectedActionType: text,
    },
    MapState,
    { hasGuid: true },
  ),
});
