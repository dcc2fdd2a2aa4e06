import type { SceneNode } from '../../engine/nodes/node.ts';
import type { Host } from '../../runtime/host.ts';
import { SkuId } from '../../runtime/server/kinds.ts';
import type { PageOption } from '../../store/pages/api.ts';
import { loadPrices } from '../../store/payments/api.ts';
import { followOption } from '../../store/selling/api.ts';
import { showTile, type Tile, type TileArt, type TileEvents } from '../../store/tiles/api.ts';
import type { FeatureOffer } from './model.ts';

const grounds = ['blue', 'purple', 'teal', 'pink'] as const;
/** The least heaps would be lost on a small tile. */
const heaps: Readonly<Record<string, string>> = { [SkuId.COINS]: 'coins', [SkuId.GEMS]: 'gems' };
const smallTileHeap = ({ benefits, currencyId }: PageOption) => {
  const heap = heaps[benefits[0]?.skuId ?? ''];
  return heap ? `PaymentPageOption/${heap}-${currencyId === 'FREE' ? 2 : 3}` : '';
};

/** Shows an option, with the tile for what it costs and brings at the moment. */
export const showOption = (
  host: Host,
  into: SceneNode,
  option: PageOption,
  tileFor: (now: PageOption) => Tile,
  events: TileEvents,
): Promise<void> =>
  followOption(host, option, async (now, me) => {
    await loadPrices(me, [now]);
    showTile(me, into, tileFor(now), events);
  });

/** An option of the offer as it would stand in the store. The last one is the best. */
export function tileOf({ page }: FeatureOffer, option: PageOption, position: number, size: 'LARGE' | 'STANDARD', isBought = false): Tile {
  const isBest = position === page.options.length - 1;
  const dynamicArt: TileArt = {
    bgImageId: '',
    mainIconId: isBest && option.currencyId === 'FREE' ? 'PaymentPageOption/coins-5' : size === 'STANDARD' ? smallTileHeap(option) : '',
    ground: isBest ? 'gold' : grounds[position % grounds.length]!,
    title: '',
    badge: isBest ? 'featureOffer_best' : '',
    skin: isBest ? 'FEATURED' : 'BENEFIT_BOX',
  };
  return { size, position, contents: [{ type: 'OFFER', dynamicArt, isAvailable: !isBought, isBought, page, option }] };
}
