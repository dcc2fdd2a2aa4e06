import { int, list, maybe, num, type Of, text } from '../../../runtime/record.ts';
import { get, message, server } from '../../../runtime/server.ts';
import { dashPoints } from '../../../store/dash-points/api.ts';
import { Sku } from '../../../store/rewards/api.ts';

/** Which symbol bears the mark, and from which bet on it counts. */
const Watermark = { assetsId: text, iconId: int, minBet: num };
export type Watermark = Of<typeof Watermark>;

export const WatermarksServer = server('stage_data:watermarks_bar_service_path', {
  configuration: get('configuration', {}, maybe(Watermark)),
});

export const watermarksPass = dashPoints({
  featureName: 'watermarksBar',
  updateMessage: 'watermarks-points-update',
  stateMessage: 'watermarks-points-state',
  bundlesFeatureName: 'watermarksBar',
});
/** With new points comes perhaps the reward of a milestone, which is celebrated once and not at each machine. */
export const WatermarksWon = message(watermarksPass.updateMessage, { rewards: list(Sku) }, 'UNHEARD');
