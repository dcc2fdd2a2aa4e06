import { flag, int, lenient, maybe, must } from '../../../runtime/record.ts';
import { get, post, server } from '../../../runtime/server.ts';
import { LevelMapRewardSet, LevelMapState } from './model.ts';

export const LevelMapServer = server('stage_data:level_map_service_path', {
  /** Enters the player on the map. False without an active configuration for them. */
  claim: post('level-map/claim', {}, { isActive: flag }, { isRepeatable: true }),
  state: get('level-map/state', {}, { map: maybe(LevelMapState) }),
  /** Pays a milestone once, however often it is asked for. A map that can't be read doesn't hide what was paid. */
  collect: post('level-map/collect', { level: must(int) }, { ...LevelMapRewardSet, map: lenient(LevelMapState) }, { isRepeatable: true }),
});
