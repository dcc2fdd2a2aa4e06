import type { HallItem } from '../../../lobby/hall/api.ts';
import { type Flow, perSession } from '../../../runtime/host.ts';
import { OwnedList } from '../../../runtime/observable.ts';

export type LobbyFeaturePreviewType = 'SKU_MACHINE' | 'PURCHASE_BAR' | 'QUEST_V3' | 'GLIM_CITY' | 'DORMANT_MANAGEMENT' | 'LAVA_PLAYLIST';

export interface FeaturePreview {
  readonly type: LobbyFeaturePreviewType;
  /** As high as the hall, 484; upright as wide, 688. */
  readonly show: HallItem['show'];
}
export const featurePreviews = perSession(() => new OwnedList<FeaturePreview>());

/** A feature's window between the machines, in the operators' order: `always: [featurePreview({ type: 'QUEST_V3', show })]`. */
export const featurePreview =
  (preview: FeaturePreview): Flow =>
  (host) =>
    host.get(featurePreviews).add(host, preview);
