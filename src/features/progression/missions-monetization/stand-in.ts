import { personalOffer } from '../../../offers/personal-offers/stand-in.ts';
import { clock } from '../../../runtime/clock.ts';
import { SkuId } from '../../../runtime/server/kinds.ts';
import { Bought, hears } from '../../../stand-in/events.ts';
import { item } from '../../../stand-in/inventory.ts';
import { operators, picture, text } from '../../../stand-in/operators.ts';
import { tell } from '../../../stand-in/people.ts';
import type { Player } from '../../../stand-in/player.ts';
import { raised } from '../../../stand-in/sales.ts';
import { standIn } from '../../../stand-in/stand-in.ts';
import { days, seasonal } from '../../../stand-in/time.ts';
import { coinsInStore } from '../../../store/packs/stand-in.ts';
import { MissionsMonetizationChanged, MissionsMonetizationServer } from './server.ts';

const assetId = 'missions_captains_chest';
export const inAppId = 'missions-captains-chest';
const templateId = 'captainsChest';

operators({
  assets: {
    [assetId]: [
      text('title_text_box', 'missionsOffer_title'),
      text('description_text_box', 'missionsOffer_line'),
      picture('prize_image', 'MissionsMonetization/chest'),
      picture('content_url', 'MissionsMonetization/chest'),
      picture('background_image', 'MissionsMonetization/water'),
    ],
  },
  messages: [
    {
      id: inAppId,
      priority: 9,
      url: 'MissionsMonetization/chest',
      title: 'missionsOffer_title',
      line: 'missionsOffer_subtitle',
      body: 'missionsOffer_body',
      caption: 'missionsOffer_open',
      data: { type: 'POPUP', action: 'OPEN_PERSONAL_OFFER_BY_TEMPLATE_ID', actionData: templateId },
    },
  ],
});

/** A chest a day, for who wants it. */
const daily = { days: 1 };
export const chestOf = seasonal('captainsChest', daily, () => ({ isBought: false }));

personalOffer({
  templateId,
  pageType: 'MISSIONS_OFFER',
  triggers: ['MISSIONS_CENTER'],
  lastsMs: days(1),
  againAfterMs: 0,
  timing: daily,
  suits: (player) => !chestOf(player).isBought,
  maxPurchaseCount: 1,
  options: (player) => [
    { cost: 4.99, items: [raised(item(SkuId.COINS, coinsInStore(player, 4.99)), 'DISCOUNT', 2), item(SkuId.GEMS, 80)] },
  ],
});

function itemsFor(player: Player) {
  const { isBought, season } = chestOf(player);
  return isBought ? [] : [{ id: `${templateId}-${season.id}`, assetId, inAppId, expirationTime: season.endsAt - clock.now() }];
}

hears(Bought, (player, { pageType, since }) => {
  if (pageType !== 'MISSIONS_OFFER') return;
  const chest = chestOf(player);
  if (Number(since) < chest.season.startsAt) return; // paid after midnight: it was yesterday's
  chest.isBought = true;
  tell(player, MissionsMonetizationChanged, { items: itemsFor(player) });
});

export const missionsMonetizationStandIn = standIn(MissionsMonetizationServer, {
  items: (player) => ({ items: itemsFor(player) }),
  processed: () => ({}),
});
