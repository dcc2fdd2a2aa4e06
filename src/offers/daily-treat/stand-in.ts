/*
 * Plays the server's part of the daily calendar from one small record per player: the day it
 * began, how many treats were taken and the day of the last one. Both requests go through current,
 * which starts the record anew once it has run out, and both answer with the page that tell works
 * out from it. Treats are taken strictly in order, at most one a day.
 */
import { days } from '../../runtime/durations.ts';
import { range } from '../../runtime/numbers.ts';
import { SkuId } from '../../runtime/server/kinds.ts';
import { coinsWorthBets, grant, type Item, item } from '../../stand-in/inventory.ts';
import { keeps, type Player } from '../../stand-in/player.ts';
import { refuse } from '../../stand-in/refusal.ts';
import { standIn } from '../../stand-in/stand-in.ts';
import { dayNumber } from '../../stand-in/time.ts';
import { DailyTreatServer } from './server.ts';

const [pageSize, totalPages] = [7, 4];
const total = pageSize * totalPages;
/** Whoever misses more than a week of days does not come to the end. */
const daysToCollect = total + 7;

/** Days count from 1970. */
export const treatsOf = keeps('dailyTreat', () => ({ since: -1, collected: 0, collectedOn: -1 }));

/**
 * A since of -1 means not begun. A full calendar stays until the day after its last treat, so that
 * on the day itself all 28 still show as collected.
 */
function current(player: Player) {
  const mine = treatsOf(player);
  const isOver = dayNumber() >= mine.since + daysToCollect || (mine.collected === total && mine.collectedOn < dayNumber());
  return mine.since < 0 || isOver ? Object.assign(mine, { since: dayNumber(), collected: 0, collectedOn: -1 }) : mine;
}

/** The last day of a week brings the most. */
function rewardsFor(player: Player, index: number): Item[] {
  const [week, day] = [Math.floor(index / pageSize), index % pageSize];
  // Index 9 is week 1, day 2, and so asks for (2 + 2) * (1 + 1) * 2 = 16 bets.
  const coins = coinsWorthBets(player, (day + 2) * (week + 1) * 2);
  const gems = item(SkuId.GEMS, (week + 1) * (day + 1));
  // Days 1 and 4 of a week bring gems, day 6 both, the others coins.
  return day === pageSize - 1 ? [coins, gems] : [day % 3 === 1 ? gems : coins];
}

function tell(player: Player) {
  const { since, collected, collectedOn } = current(player);
  const isDone = collectedOn === dayNumber();
  // After the seventh treat, 7 / 7 would already turn to page 1. Taking one off keeps the finished
  // week in view until the next day.
  const currentPageIndex = Math.floor((isDone ? collected - 1 : collected) / pageSize);
  return {
    bonuses: range(pageSize).map((day) => {
      const bonusIndex = currentPageIndex * pageSize + day;
      const status = bonusIndex < collected ? 'collected' : bonusIndex === collected && !isDone ? 'active' : 'locked';
      return { rewards: rewardsFor(player, bonusIndex), status, bonusIndex };
    }),
    totalPages,
    currentPageIndex,
    pageSize,
    nextBonusCreateTs: days(dayNumber() + 1),
    expirationDateTime: days(since + daysToCollect),
    isProlonged: false,
  };
}

export const dailyTreatStandIn = standIn(DailyTreatServer, {
  calendar: (player) => ({ calendar: tell(player) }),
  collect(player, { bonusIndex }) {
    const mine = current(player);
    // Checked before anything is granted: a treat already taken, one further on and a second one
    // today are all refused.
    if (bonusIndex !== mine.collected || mine.collectedOn === dayNumber()) refuse(409, `Treat ${bonusIndex} can't be collected today.`);
    const rewards = grant(player, rewardsFor(player, bonusIndex));
    Object.assign(mine, { collected: mine.collected + 1, collectedOn: dayNumber() });
    return { rewards, calendar: tell(player) };
  },
});
