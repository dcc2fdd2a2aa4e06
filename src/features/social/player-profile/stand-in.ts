import { tierOf } from '../../../offers/loyalty/stand-in.ts';
import { clock } from '../../../runtime/clock.ts';
import { segments } from '../../../runtime/server/flags.ts';
import { SkuId } from '../../../runtime/server/kinds.ts';
import { unlockLevelOf } from '../../../stand-in/calendar.ts';
import { hears, LevelledUp } from '../../../stand-in/events.ts';
import { onlyFor } from '../../../stand-in/flags.ts';
import { amountOf, grant, item } from '../../../stand-in/inventory.ts';
import { operators } from '../../../stand-in/operators.ts';
import { keeps, type Player } from '../../../stand-in/player.ts';
import { refuse } from '../../../stand-in/refusal.ts';
import { standIn } from '../../../stand-in/stand-in.ts';
import { albumsOf } from '../../albums/glim-cards/collection.stand-in.ts';
import { wildCardsOf } from '../../albums/wild-cards/stand-in.ts';
import { clans } from '../../clans/clans/clans.stand-in.ts';
import { PlayerProfileServer } from './server.ts';

const firstLevel = unlockLevelOf(segments.PLAYER_PROFILE);
const KIT = 'sailors_kit';

/** A kit comes with the profile, and with every tenth level. */
export const stashOf = keeps('stash', ({ level }: Player) => ({ kits: level >= firstLevel ? 1 : 0 }));
hears(LevelledUp, (player, { level }) => {
  if (level === firstLevel || level % 10 === 0) stashOf(player).kits++;
});

const kitOf = ({ level }: Player) => [
  item(SkuId.COINS, 20_000 * level),
  item(SkuId.GEMS, 15),
  item(SkuId.PACHINKO, { boardId: 1, openImmediately: false }),
];

onlyFor('innerCircle', ({ level }) => level >= 100);

operators({
  on: ['innerCircle'],
  assets: {
    [KIT]: ['case_small', 'case_big'].map((name) => ({ name, kind: 'IMAGE', data: `PlayersProfile/${name}` }) as const),
    stash_cards: [{ name: 'card_wild', kind: 'IMAGE', data: 'PlayersProfile/card_wild' }],
  },
});

const held = [SkuId.GOLDEN_SPIN, SkuId.MINI_GAME, SkuId.BET_BOOSTER];

function itemsOf(player: Player) {
  const { kits } = stashOf(player);
  const { packages } = albumsOf(player);
  const things = [
    { skuId: SkuId.CARD_PACK, count: packages.length, rewards: packages.map(({ id }) => item(SkuId.CARD_PACK, { packageId: id })) },
    ...held.map((skuId) => ({ skuId, count: amountOf(player, skuId), rewards: [] })),
  ].flatMap((thing) => (thing.count > 0 ? { ...thing, assetId: '' } : []));
  return kits > 0 ? [{ skuId: SkuId.STARTER_KIT, count: kits, assetId: KIT, rewards: kitOf(player) }, ...things] : things;
}

export const playerProfileStandIn = standIn(PlayerProfileServer, {
  model: (player) => ({
    level: player.level,
    socialStatus: tierOf(player).tier,
    isUserInClan: clans.of(player) !== undefined,
    home: ['PLAYER_DETAILS', 'STASH', 'INNER_CIRCLE', 'CONNECT', 'SUPPORT'],
    stash: itemsOf(player),
    bringBackFriend: [],
  }),
  details(player, { page }) {
    if (page !== 'STASH') return { details: {} };
    const wild = wildCardsOf(player).held.filter(({ expiration }) => expiration > clock.now()).length;
    return { details: { items: itemsOf(player), cards: wild > 0 ? [{ cardName: 'WILD', count: wild }] : [] } };
  },
  openKit(player, { assetId }) {
    const stash = stashOf(player);
    if (assetId !== KIT || stash.kits < 1) refuse(404, 'There is no such kit in the stash.');
    stash.kits--;
    return { rewards: grant(player, kitOf(player)) };
  },
});
