import { offerTemplates } from '../../offers/personal-offers/stand-in.ts';
import { clock } from '../../runtime/clock.ts';
import { type BonusType, SkuId } from '../../runtime/server/kinds.ts';
import { Bought, hears } from '../../stand-in/events.ts';
import { isOn } from '../../stand-in/flags.ts';
import { grant, item } from '../../stand-in/inventory.ts';
import { keeps, type Player } from '../../stand-in/player.ts';
import { refuse } from '../../stand-in/refusal.ts';
import { standIn } from '../../stand-in/stand-in.ts';
import { hours } from '../../stand-in/time.ts';
import { sale, saleEnd } from '../packs/stand-in.ts';
import { type GridConfiguration, StoreServer } from './server.ts';

export const shopperOf = keeps('shopper', () => ({ lastCost: 0, bonusAt: {} as Partial<Record<BonusType, number>> }));
hears(Bought, (player, { cost, currency }) => void (currency === 'MONEY' && (shopperOf(player).lastCost = cost)));

const bonusRules = [
  { bonusTypeId: 'STORE_BONUS', everyMs: hours(8), gift: ({ level }: Player) => item(SkuId.COINS, 45_000 + 5000 * level) },
  { bonusTypeId: 'GEMS_STORE_BONUS', everyMs: hours(24), gift: () => item(SkuId.GEMS, 5) },
] as const;
const bonusesOf = (player: Player) =>
  bonusRules.map(({ bonusTypeId, gift }) => ({
    bonusTypeId,
    nextBonusDate: shopperOf(player).bonusAt[bonusTypeId] ?? 0,
    skuUnits: [gift(player)],
  }));

const packLooks = [
  { ground: 'blue' },
  { ground: 'blue' },
  { ground: 'purple', badge: 'store_topPick' },
  { ground: 'purple' },
  { ground: 'pink' },
  { ground: 'gold', badge: 'store_bestValue', skin: 'FEATURED' },
];
const packs = (type: string) => packLooks.map((art, index) => ({ contents: [{ type, index, art: { skin: 'BENEFIT_BOX', ...art } }] }));
const gift = (type: string) => ({ size: 'SMALL', isSticky: true, contents: [{ type, art: { ground: 'teal', title: 'store_freeGift' } }] });
const offers = [0, 1, 2, 3].map((index) => ({ size: 'LARGE', contents: [{ type: 'OFFER', index }] }));
const invitationMessage = {
  id: 'friends-tile',
  contentType: 'DYNAMIC_CONTENT',
  assetId: 'inapp_friends',
  data: { action: 'SHARE_REFERRAL_INVITATION_LINK' },
};
const invitation = { size: 'LARGE', contents: [{ type: 'IN_APP', message: invitationMessage, art: { ground: 'blue' } }] };
const boosters = ['store_megaBonanza', 'store_pipvault'].map((title, index) => ({
  size: 'BOOSTER',
  contents: [{ type: 'PP_BOOSTER', index, art: { ground: 'teal', title } }],
}));

/** Each sale is stamped on the store twice, with some hours between. */
const benefitBadgeOf = (player: Player) => {
  const end = saleEnd(player);
  return (
    end && {
      id: `sale-${end}`,
      image: 'ui/burst-gold',
      showsCount: 2,
      cooldownInSeconds: hours(6) / 1000,
      badgeMultiplier: sale.multiplier,
    }
  );
};

/** Written as the wire has it, where most fields may be left out. */
const gridOf = (player: Player) =>
  ({
    tabs: [
      { tabType: 'COINS', tiles: [gift('STORE_BONUS'), ...packs('PP_COINS')] },
      { tabType: 'GEMS', tiles: [gift('GEMS_STORE_BONUS'), ...packs('PP_GEMS')] },
      { tabType: 'OFFERS', tiles: [...offers, ...boosters, ...(isOn(player, 'referralInvite') ? [invitation] : [])] },
      { tabType: 'GLIM_BUCKS', tiles: packs('PP_COINS') },
    ],
    offers: Object.fromEntries(
      offerTemplates.flatMap(({ templateId, tile }) => (tile ? [[templateId, { placements: ['OFFERS'], art: tile }]] : [])),
    ),
    comfortCost: shopperOf(player).lastCost,
    saleTitle: 'store_harbourSale',
    benefitBadge: benefitBadgeOf(player),
  }) as unknown as GridConfiguration;

export const storeStandIn = standIn(StoreServer, {
  grid: gridOf,
  bonuses: (player) => ({ bonuses: bonusesOf(player) }),
  collectBonus(player, { bonusTypeId }) {
    const rule = bonusRules.find((one) => one.bonusTypeId === bonusTypeId) ?? refuse(404, `The store has no bonus ${bonusTypeId}.`);
    const { bonusAt } = shopperOf(player);
    if ((bonusAt[bonusTypeId] ?? 0) > clock.now()) refuse(409, 'The bonus is not ready.');
    bonusAt[bonusTypeId] = clock.now() + rule.everyMs;
    const rewards = [rule.gift(player)];
    grant(player, rewards);
    return { rewards, bonuses: bonusesOf(player) };
  },
});
