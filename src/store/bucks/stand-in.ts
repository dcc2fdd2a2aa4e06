import { clock } from '../../runtime/clock.ts';
import { inCents, sum } from '../../runtime/numbers.ts';
import { SkuId } from '../../runtime/server/kinds.ts';
import { Charged, Granted, hears, LevelledUp, LoggedIn } from '../../stand-in/events.ts';
import { isOn, refreshFlags, switchFor } from '../../stand-in/flags.ts';
import { amountOf, charge, grant, item } from '../../stand-in/inventory.ts';
import { operators } from '../../stand-in/operators.ts';
import { keeps, type Player } from '../../stand-in/player.ts';
import { standIn } from '../../stand-in/stand-in.ts';
import { days } from '../../stand-in/time.ts';
import { holdBonus } from '../user-bonuses/stand-in.ts';
import { BucksServer } from './v2/server.ts';

operators({
  on: ['glimBucksV2', 'glimBucksV2Timers'],
  config: {
    payment_page_service: {
      page_currencies: ['COINS_V2', 'LOTTO_BONUS_DELUXE', 'PACHINKO_HEAT_DELUXE', 'LUCKY_SPIN'].map((page_type) => ({
        page_type,
        alternative_currencies: ['GLIM_BUCKS'],
      })),
    },
  },
  assets: { glim_bucks: [{ name: 'icon', kind: 'IMAGE', data: `Rewards/${SkuId.GLIM_BUCKS}` }] },
});

const lifetime = days(14);
const bucksOf = (player: Player) => amountOf(player, SkuId.GLIM_BUCKS);
/** The earliest first. */
const bunchesOf = keeps('bucksBunches', () => ({ list: [] as { amount: number; expirationTs: number }[] }));

hears(Granted, (player, { skuId, skuData: { amount = 1 } }) => {
  if (skuId !== SkuId.GLIM_BUCKS) return;
  const { list } = bunchesOf(player);
  list.push({ amount, expirationTs: Math.max(clock.now() + lifetime, (list.at(-1)?.expirationTs ?? 0) + 1) });
});
hears(Charged, (player, { skuId, amount }) => {
  if (skuId !== SkuId.GLIM_BUCKS) return;
  const bunches = bunchesOf(player);
  let left = amount;
  for (const bunch of bunches.list)
    [bunch.amount, left] = [inCents(Math.max(0, bunch.amount - left)), inCents(Math.max(0, left - bunch.amount))];
  bunches.list = bunches.list.filter((bunch) => bunch.amount > 0);
});

/** The first ones are a present of the house. */
hears(LevelledUp, (player, { level }) => {
  if (level === 12) holdBonus(player, 'PROMOTION', [item(SkuId.GLIM_BUCKS, 2)]);
});

/** Only the new bucks end. */
function expire(player: Player): void {
  const over = sum(bunchesOf(player).list.map(({ amount, expirationTs }) => (expirationTs <= clock.now() ? amount : 0)));
  if (over > 0 && isOn(player, 'glimBucksV2')) charge(player, SkuId.GLIM_BUCKS, Math.min(over, bucksOf(player)));
}
hears(LoggedIn, expire);

function migrationOf(player: Player) {
  const balanceBefore = bucksOf(player);
  if (isOn(player, 'glimBucksV2') || balanceBefore === 0) return undefined;
  return { balanceBefore, rewards: [item(SkuId.GLIM_BUCKS, balanceBefore), item(SkuId.COINS, Math.round(balanceBefore * 10_000))] };
}

export const bucksStandIn = standIn(BucksServer, {
  balance(player) {
    expire(player);
    return { balance: bucksOf(player), timers: bunchesOf(player).list };
  },
  migration: migrationOf,
  collectMigration(player) {
    const migration = migrationOf(player);
    if (!migration) return {};
    charge(player, SkuId.GLIM_BUCKS, migration.balanceBefore);
    grant(player, migration.rewards);
    switchFor(player, { glimBucksV2: true });
    refreshFlags(player);
    return {};
  },
});
