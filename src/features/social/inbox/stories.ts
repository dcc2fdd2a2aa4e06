import { skipTutorial } from '../../../framework/tutorial/progress.ts';
import { clock } from '../../../runtime/clock.ts';
import type { Host } from '../../../runtime/host.ts';
import { SkuId } from '../../../runtime/server/kinds.ts';
import { item } from '../../../stand-in/inventory.ts';
import type { Person, Player } from '../../../stand-in/player.ts';
import { stories } from '../../../stand-in/story.ts';
import { hours } from '../../../stand-in/time.ts';
import { userBonuses } from '../../../store/user-bonuses/api.ts';
import { heldBonuses, holdBonus, settleBonus } from '../../../store/user-bonuses/stand-in.ts';
import { invitedBy } from '../friends/stand-in.ts';
import { GiftCoupons } from '../gifts/api.ts';
import { giftsOf, giveTo } from '../gifts/stand-in.ts';
import { PlayerProfile } from '../player-profile/api.ts';
import { tutorialType } from './help.ts';
import { mascotOf } from './stand-in.ts';

const nothingSent = (player: Player) => Object.assign(giftsOf(player), { held: [], seenUntil: clock.now() });

function withGifts(player: Player): void {
  nothingSent(player);
  const [generous, mysterious, ...friends] = invitedBy(player);
  for (const friend of friends.slice(0, 4)) giveTo(player, 'USER_TO_USER_COINS', friend);
  giveTo(player, 'MYSTERY_GIFT', mysterious!);
  giveTo(player, 'GIFT_AFTER_PURCHASE', generous!);
}

function withBonuses(player: Player): void {
  nothingSent(player);
  const coins = [item(SkuId.COINS, 250_000)];
  const [{ avatar, name }] = invitedBy(player) as [Person];
  const streak = { streakDays: 12, partnerAvatarUrl: avatar, partnerName: name };
  holdBonus(player, 'PROMOTION', [item(SkuId.ROULETTE, 1)]);
  holdBonus(player, 'COMPENSATION', coins, undefined, clock.now() + hours(5));
  holdBonus(player, 'SOCIAL_STREAK_DAILY_GIFT_BONUS', coins, streak);
  holdBonus(player, 'PACHINKO_REWARD', [item(SkuId.PACHINKO, { boardId: 2 })]);
  holdBonus(player, 'LAVA_QUEST', coins, { assetId: 'lava' });
  holdBonus(player, 'CASHBACK', coins, { cashbackType: 'CLUB_VIP', cashbackVip: true });
}

function allCollected(player: Player): void {
  nothingSent(player);
  for (const { bonusId } of heldBonuses(player, 'X_HUNT')) settleBonus(player, bonusId); // the first day of a chase brings one
  mascotOf(player).isCollected = true;
}

async function opens(host: Host): Promise<void> {
  await skipTutorial(host, tutorialType, 'Local');
  await host.ask(PlayerProfile.openPage, 'INBOX');
}

export default stories(
  { opens, sees: 'pages' },
  {
    gifts: { given: withGifts, sees: 'subTitleTxt' },
    // All gift cards of the day are collected, and more of them cost gems.
    usedUp: {
      given(player) {
        nothingSent(player);
        for (const friend of invitedBy(player).slice(0, 4)) giveTo(player, 'GIFT_AFTER_PURCHASE', friend);
      },
      async opens(host) {
        await host.ask(GiftCoupons.collectAll, { group: 'GIFT_AFTER_PURCHASE' });
        await opens(host);
      },
      sees: 'giftCardBtn',
    },
    bonuses: { given: withBonuses, sees: 'subTitleTxt' },
    coupons: { given: withBonuses, taps: ['//storeCouponsBtn[@touchable]'], sees: 'activateBtn' },
    send: { taps: ['send'], sees: 'sendItemIcon' },
    empty: {
      given: allCollected,
      async opens(host) {
        await host.get(userBonuses).refresh(); // it has read them with the login
        await opens(host);
      },
      sees: 'emptySendBtn',
    },
  },
);
