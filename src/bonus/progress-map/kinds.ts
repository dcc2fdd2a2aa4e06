import { type MapName, mapOf } from './keys.ts';

export const buildingCount = 4;
export const groups = Array.from({ length: buildingCount }, (_, i) => i + 1);

/** On these the player walks along a way. */
type WayMap = 'PATH_MAP' | 'PINECREST';
const isWayMap = (map: MapName): map is WayMap => map === 'PATH_MAP' || map === 'PINECREST';
export type BuildingMap = Exclude<MapName, WayMap>;
export function buildingMapOf(key: string): BuildingMap {
  const map = mapOf(key);
  if (isWayMap(map)) throw new Error(`The map ${key} has no buildings.`);
  return map;
}

/** What can be chosen on a map of buildings, in the order in which a building needs it: build it, fill it, let it bring a game. */
interface Kinds {
  readonly guard: string;
  readonly building: string;
  readonly fill: string;
  readonly collect: string;
}
export const kinds = {
  BOATS_MAP: { guard: 'GUARD', building: 'BOAT', fill: 'CONTRACTS', collect: 'SET_SAIL' },
  BARNS_MAP: { guard: 'DOG', building: 'BARN', fill: 'ANIMALS', collect: 'UNFED_ANIMALS' },
} as const satisfies Record<BuildingMap, Kinds>;
/** Sells what all boats have loaded, so it belongs to none of them. */
export const sale = 'SELL_COMMISSIONS';

/** Which node stands for which kind. Group 0 is the guard. */
export const nodesOf: Readonly<Record<BuildingMap, (group: number) => Readonly<Record<string, string>>>> = {
  BOATS_MAP: (group) =>
    group ? { BOAT: `item_${group}`, CONTRACTS: `count_${group}`, SET_SAIL: `set_sail_${group}` } : { GUARD: 'item_0' },
  BARNS_MAP: (group) =>
    group ? { BARN: `item_${group}`, UNFED_ANIMALS: `count_${group}`, ANIMALS: `item_${group}_btn` } : { DOG: 'item_0' },
};
