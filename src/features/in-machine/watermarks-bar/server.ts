import { endsIn, int, list, maybe, must, num, type Of, text } from '../../../runtime/record.ts';
import { get, message, server } from '../../../runtime/server.ts';
import { Sku } from '../../../store/rewards/api.ts';

const Bar = {
  points: int,
  endsAt: endsIn,
  milestones: list({ points: must(int), rewards: list(Sku) }),
  /** Which symbol bears the mark, and from which bet on it counts. */
  watermark: { assetsId: text, iconId: int, minBet: num },
};
export type WatermarksBar = Of<typeof Bar>;

export const WatermarksServer = server('stage_data:watermarks_bar_service_path', { state: get('state', {}, { bar: maybe(Bar) }) });
/** Points have come, and with them perhaps the reward of a milestone, which is celebrated once and not at each machine. */
export const WatermarksUpdate = message('watermarks-points-update', { points: int, rewards: list(Sku) }, 'UNHEARD');
export const WatermarksState = message('watermarks-points-state', { bar: maybe(Bar) });
