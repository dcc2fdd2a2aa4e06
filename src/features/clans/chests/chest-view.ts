import type { SceneNode } from '../../../engine/nodes/node.ts';
import { rewardParts, showReward } from '../../../framework/views/kit-views.ts';
import { rows } from '../../../framework/views/rows.ts';
import { sceneView } from '../../../framework/views/view.ts';
import type { Host } from '../../../runtime/host.ts';
import { faceOf, type Sku } from '../../../store/rewards/api.ts';

const tiles = {
  page: sceneView('Clans/RewardPage/ChestWithPrizes/scenePrize.object', rewardParts),
  popup: sceneView('Clans/Chests/OfferPopup/scenePrize.object', rewardParts),
};

/** What is in a chest, a tile for each item. */
export const showPrizes = (host: Host, into: SceneNode, prizes: readonly Sku[], tile: keyof typeof tiles): void =>
  rows(host, into, tiles[tile], (view, { sku }: { id: number; sku: Sku }, me) => showReward(me, view, faceOf(sku))).show(
    prizes.map((sku, id) => ({ id, sku })),
  );
