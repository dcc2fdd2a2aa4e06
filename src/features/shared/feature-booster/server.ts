import { int, list, maybe, must, type Of, text } from '../../../runtime/record.ts';
import { get, server } from '../../../runtime/server.ts';

const State = { boosters: list({ skuId: must(text), amount: int }) };
export type FeatureBoosterState = Of<typeof State>;

export const FeatureBoosterServer = server(
  'stage_data:feature_booster_service_path',
  { userState: get('{featureKey}/user-state', { featureKey: must(text) }, maybe(State)) },
  'SIMPLE',
);
