import { SkuId } from '../../../runtime/server/kinds.ts';
import { type Item, item } from '../../../stand-in/inventory.ts';
import { keeps, type Player } from '../../../stand-in/player.ts';
import { refuse } from '../../../stand-in/refusal.ts';
import { standIn } from '../../../stand-in/stand-in.ts';
import { days } from '../../../stand-in/time.ts';
import { coinsBoughtFor } from '../../../store/packs/stand-in.ts';
import { madeAt, surpriseOffer } from '../stand-in.ts';
import { byoSkuTypes } from './model.ts';
import { ByoServer } from './server.ts';

const templateId = 'build';
const picks = 3;
const { COINS, GEMS, BOOSTER, EXTRA } = byoSkuTypes;

interface Piece extends Item {
  readonly id: number;
  readonly type: number;
}
/** Any three of them are worth more than the store's pack of the same price. */
const piecesFor = (player: Player): Piece[] =>
  (
    [
      [COINS, item(SkuId.COINS, coinsBoughtFor(player, 7))],
      [GEMS, item(SkuId.GEMS, 300)],
      [BOOSTER, item(SkuId.MEGA_BONANZA, { durationSec: days(2) / 1000, multiplier: 2 })],
      [EXTRA, item(SkuId.GLIM_CLUB_POINTS, 300)],
      [COINS, item(SkuId.COINS, coinsBoughtFor(player, 6))],
      [GEMS, item(SkuId.GEMS, 250)],
      [BOOSTER, item(SkuId.PIPVAULT, { durationSec: days(2) / 1000 })],
      [EXTRA, item(SkuId.GLIM_BUCKS, 5)],
    ] as const
  ).map(([type, one], i) => ({ id: i + 1, type, ...one }));

interface Built {
  readonly offerId: string;
  readonly ids: readonly number[];
  /** It is sold as the player has seen it, also when a status that raised it has ended since. */
  shown?: readonly Piece[];
}
const builtOf = keeps('buildYourOffer', (): Built => ({ offerId: '', ids: [] }));
const offerIdOf = (player: Player) => `${templateId}-${madeAt(player, templateId)}`;

/** Until the player has chosen, the page tells only the price. */
function options(player: Player) {
  const { offerId, ids, shown = piecesFor(player) } = builtOf(player);
  const chosen = offerId === offerIdOf(player) ? ids : [1, 2, 3];
  return [
    {
      cost: 9.99,
      items: shown.filter(({ id }) => chosen.includes(id)).map(({ skuId, skuData }) => ({ skuId, skuData })),
    },
  ];
}

surpriseOffer('BUILD_YOUR_OFFER', ['BuildYourOffer'], {
  templateId,
  lastsMs: days(1),
  againAfterMs: days(5),
  offerPriority: 3,
  options,
});

export const byoStandIn = standIn(ByoServer, {
  items: (player) => ({ skus: (builtOf(player).shown = piecesFor(player)), picks }),
  build(player, { offerId, ids }) {
    const chosen = piecesFor(player).filter(({ id }) => ids.includes(String(id)));
    if (offerId !== offerIdOf(player) || chosen.length !== picks) refuse(409, `An offer is made of ${picks} things.`);
    Object.assign(builtOf(player), { offerId, ids: chosen.map(({ id }) => id) });
    return {};
  },
});
