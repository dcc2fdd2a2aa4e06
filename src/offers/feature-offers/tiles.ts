import type { PageOption } from '../../store/pages/api.ts';
import type { Tile, TileArt } from '../../store/tiles/api.ts';
import type { FeatureOffer } from './model.ts';

const grounds = ['blue', 'purple', 'teal', 'pink'] as const;

/** An option of the offer as it would stand in the store. The last one is the best. */
export function tileOf({ page }: FeatureOffer, option: PageOption, position: number, size: 'LARGE' | 'STANDARD', isBought = false): Tile {
  const isBest = position === page.options.length - 1;
  const dynamicArt: TileArt = {
    bgImageId: '',
    mainIconId: isBest && option.currencyId === 'FREE' ? 'PaymentPageOption/coins-5' : '',
    ground: isBest ? 'gold' : grounds[position % grounds.length]!,
    title: '',
    badge: isBest ? 'featureOffer_best' : '',
    skin: isBest ? 'FEATURED' : 'BENEFIT_BOX',
  };
  return { size, position, contents: [{ type: 'OFFER', dynamicArt, isAvailable: !isBought, isBought, page, option }] };
}
