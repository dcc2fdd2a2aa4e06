import type { SceneNode } from '../../../engine/nodes/node.ts';
import { build, holder, label, sceneView } from '../../../framework/views/view.ts';
import type { Host } from '../../../runtime/host.ts';
import { num } from '../../../runtime/record.ts';
import { short, words } from '../../../runtime/words.ts';
import { getAdditionalData, showReward, type Sku, SkuId } from '../../../store/rewards/api.ts';

const parts = { icon: holder('skuIconPlace'), amount: label('amountTxt'), text: label('txt') };
/** Above a power station. */
export const TopItem = sceneView('GlimCity/Arena/sceneSkuTopItem.object', parts);
export const FuelMenuItem = sceneView('GlimCity/FuelMenu/sceneSkuViewItem.object', parts);

/** Shows one item in a place, instead of what stands there. */
export async function showCityReward(host: Host, into: SceneNode, sku: Sku, scene = TopItem): Promise<void> {
  const view = await build(host, scene, into);
  const { amount = 0 } = sku.skuData;
  const cards = sku.skuId === SkuId.GLIM_CARDS ? (getAdditionalData(sku, { totalCount: num })?.totalCount ?? 0) : 0;
  view.amount.text = sku.skuId === SkuId.WILD_CARD ? '' : cards > 0 ? `×${cards}` : short(amount, 1);
  view.text.text = sku.skuId === SkuId.WILD_CARD ? words(host, 'city_wild', amount) : '';
  await showReward(host, { icon: view.icon }, sku);
}
