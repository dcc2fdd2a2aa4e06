import { int, list, maybe, must, text, wholeNumber } from '../../runtime/record.ts';
import { get, message, post, server } from '../../runtime/server.ts';
import { Sku } from '../rewards/sku.ts';
import { DashPointsStateRecord } from './state.ts';

export const DashPointsServer = server('stage_data:dash_points_service_path', {
  state: get('dash-points/{featureName}/state', { featureName: must(text) }, maybe(DashPointsStateRecord)),
  // A prize that is collected pays no second time, so a lost answer may be asked for again.
  collect: post(
    'dash-points/{featureName}/collect',
    { featureName: must(text), points: must(wholeNumber), bundleId: must(text) },
    { state: maybe(DashPointsStateRecord), rewards: list(Sku) },
    { hasGuid: true },
  ),
});

/** Points that came while the game was away are in the state that it asks for. */
export const updateMessage = (type: string) => message(type, { seasonId: maybe(int), points: must(wholeNumber) }, 'UNHEARD');
export const stateMessage = (type: string) => message(type, DashPointsStateRecord, 'UNHEARD');
