import type { MapSelection, MapState } from './server.ts';

/** The player has chosen. */
export const progressTo = ({ groupId, type }: MapState['selectable'][number]): MapSelection => ({
  selectionType: 'PROGRESS',
  selectedProgressGroupId: groupId,
  selectedProgressType: type,
  selectedActionType: undefined,
});
/** The map has moved on by itself. */
export const movedOn: MapSelection = {
  selectionType: 'TRANSITION',
  selectedProgressGroupId: -1,
  selectedProgressType: undefined,
  selectedActionType: undefined,
};

type Transition = NonNullable<NonNullable<MapState['path']>['transition']>;
/** Where the player stands until the map moves on. Servers need not say it: a game is played where they are, and a way leads on by one. */
export const startOf = ({ kind, from, position }: Transition): number => from ?? (kind === 'PATH' ? position - 1 : position);
