import { endsIn, flag, int, list, maybe, must } from '../../../runtime/record.ts';
import { get, post, server } from '../../../runtime/server.ts';
import { Sku } from '../../../store/rewards/api.ts';
import { LevelMapState } from './model.ts';

export const LevelMapServer = server('stage_data:level_map_service_path', {
  /** Enters the player on the map. False without an active configuration for them. */
  claim: post('level-map/claim', {}, { isActive: flag }, { isRepeatable: true }),
  state: get('level-map/state', {}, { map: maybe(LevelMapState), doubleXpUntil: maybe(endsIn) }),
  /** Pays a milestone once, however often it is asked for. */
  collect: post('level-map/collect', { level: must(int) }, { rewards: list(Sku), map: maybe(LevelMapState) }, { isRepeatable: true }),
});
