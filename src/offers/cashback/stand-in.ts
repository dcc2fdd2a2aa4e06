/**
 * The server's side. A hundredth of what a player loses comes back the next day; for an hour after they have bought coins,
 * a twentieth does at once when that hour is over. A large pack adds to their wins instead. All of it waits in the inbox.
 */

import { clubCashbackOf, clubLevelOf } from '../../features/social/club/stand-in.ts';
import { clock } from '../../runtime/clock.ts';
import { SkuId } from '../../runtime/server/kinds.ts';
import { Bought, hears, LoggedIn, Spun } from '../../stand-in/events.ts';
import { isOn } from '../../stand-in/flags.ts';
import { item } from '../../stand-in/inventory.ts';
import { operators } from '../../stand-in/operators.ts';
import { tell } from '../../stand-in/people.ts';
import { keeps, type Player } from '../../stand-in/player.ts';
import { standIn } from '../../stand-in/stand-in.ts';
import { dayNumber, hours, minutes } from '../../stand-in/time.ts';
import { BonusesAsked, holdBonus } from '../../store/user-bonuses/stand-in.ts';
import { CashbackChanged, CashbackServer } from './service.ts';
import type { CashbackType } from './status.ts';

const largePack = 19.99;
/** Machines give back 95 % of all bets. With these, too, a player wins no more than they play for: else one small pack an hour would do. */
const shares = { REGULAR_CASHBACK: 0.01, PAYBACK: 0.05, GOLDEN_BONUS: 0.05 };
type Kind = keyof typeof shares;
const messages = { REGULAR_CASHBACK: 'cashback_regular', PAYBACK: 'cashback_payback_message', GOLDEN_BONUS: 'cashback_golden_message' };
/** By these the inbox draws them. */
const inboxTypes = { REGULAR_CASHBACK: 'PROMO_BASIC', PAYBACK: 'PROMO_DELUXE', GOLDEN_BONUS: 'PROMO_PLUS' };
const lasts = { PAYBACK: hours(1), GOLDEN_BONUS: minutes(30) };

export const cashbacksOf = keeps('cashback', () => ({
  day: dayNumber(),
  REGULAR_CASHBACK: { balance: 0, until: Infinity as number | null },
  PAYBACK: { balance: 0, until: 0 as number | null },
  GOLDEN_BONUS: { balance: 0, until: 0 as number | null },
}));

const isRunning = ({ until }: { readonly until: number | null }) => until === null || clock.now() < until;

function pay(player: Player, kind: Kind): void {
  const own = cashbacksOf(player)[kind];
  const coins = Math.floor(own.balance);
  own.balance = 0;
  if (coins > 0) holdBonus(player, 'CASHBACK', [item(SkuId.COINS, coins)], { cashbackType: inboxTypes[kind] });
}
/** Pays what is over. */
function settle(player: Player): void {
  const own = cashbacksOf(player);
  const today = dayNumber();
  if (own.day !== today) pay(player, 'REGULAR_CASHBACK');
  own.day = today;
  for (const kind of ['PAYBACK', 'GOLDEN_BONUS'] as const) if (!isRunning(own[kind]) && own[kind].balance > 0) pay(player, kind);
}

const recordOf = (player: Player, type: Kind) => {
  const own = cashbacksOf.peek(player)[type];
  const isTimed = type !== 'REGULAR_CASHBACK';
  return {
    type: type as CashbackType,
    available: isRunning(own),
    duration: isTimed ? lasts[type] : 0,
    message: messages[type],
    expireIn: isTimed ? Math.max(0, (own.until ?? 0) - clock.now()) : 0,
    machines: [],
    totalCapacity: 0,
    totalCapacityBundleId: '',
    capacitiesTillNow: 0,
    balance: Math.floor(own.balance),
    bundleId: '',
    remainingCashbacks: -1,
    info: { level: Math.max(1, clubLevelOf(player)), balances: { glim_club_v2: clubCashbackOf(player) } },
  };
};
const change = (player: Player, kind: Kind) => tell(player, CashbackChanged, { cashback: recordOf(player, kind) }, { confirm: false });

for (const event of [LoggedIn, BonusesAsked]) hears(event, settle);
hears(Spun, (player, { kind, bet, win }) => {
  if (!isOn(player, 429)) return;
  settle(player);
  const own = cashbacksOf(player);
  const lost = kind === 'spin' ? Math.max(0, bet - win) : 0;
  for (const [type, coins] of [
    ['REGULAR_CASHBACK', lost],
    ['PAYBACK', lost],
    ['GOLDEN_BONUS', win],
  ] as const) {
    if (coins === 0 || !isRunning(own[type])) continue;
    own[type].balance += coins * shares[type];
    change(player, type);
  }
});
hears(Bought, (player, { currency, cost, items }) => {
  if (!['MONEY', 'GLIM_BUCKS'].includes(currency) || !items.some(({ skuId }) => skuId === SkuId.COINS)) return;
  const kind = cost >= largePack ? 'GOLDEN_BONUS' : 'PAYBACK';
  settle(player);
  cashbacksOf(player)[kind].until = clock.now() + lasts[kind];
  change(player, kind);
});

operators({
  messages: [
    (player) => ({
      id: `payback-${cashbacksOf(player).PAYBACK.until}`, // each payback tells of itself anew
      priority: 1,
      url: 'Cashback/payback-story',
      title: 'cashback_message_title',
      body: 'cashback_message_body',
      caption: 'cashback_message_caption',
      triggers: ['PAYBACK_CLICK'],
      data: { type: 'POPUP', action: 'OPEN_BUY_COINS' },
    }),
  ],
});

export const cashbackStandIn = standIn(CashbackServer, {
  status(player) {
    settle(player);
    return { cashbacks: (Object.keys(shares) as Kind[]).map((kind) => recordOf(player, kind)) };
  },
});
