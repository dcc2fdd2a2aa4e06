import { popup } from '../../framework/popups/popup.ts';
import { closes } from '../../framework/views/view.ts';
import type { MapName } from './keys.ts';

const scenes: Readonly<Record<MapName, string>> = {
  BOATS_MAP: 'ProgressMapsModule/progressMap_2/scene_info.object',
  BARNS_MAP: 'ProgressMapsModule/progressMap_0/scene_info.object',
  PATH_MAP: 'ProgressMapsModule/progressMap_3/scene_info.object',
  PINECREST: 'ProgressMapsModule/progressMap_4/scene_info.object',
};
/** How the map is played. */
export const MapInfo = popup((map: MapName) => scenes[map], { close: closes('closeBtn', 'CLOSE') });
