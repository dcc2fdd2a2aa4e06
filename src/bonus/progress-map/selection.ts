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
