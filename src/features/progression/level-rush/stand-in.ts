/** The server's side: how far the goal lies, and what the stars on the way hold. */

import { clock } from '../../../runtime/clock.ts';
import { clamp } from '../../../runtime/numbers.ts';
import { segments } from '../../../runtime/server/flags.ts';
import { SkuId } from '../../../runtime/server/kinds.ts';
import { levelAfter, usualBet } from '../../../stand-in/economy.ts';
import { hears, LevelledUp } from '../../../stand-in/events.ts';
import { isOn, timingOf } from '../../../stand-in/flags.ts';
import { item } from '../../../stand-in/inventory.ts';
import type { Player } from '../../../stand-in/player.ts';
import { standIn } from '../../../stand-in/stand-in.ts';
import { type Season, seasonal } from '../../../stand-in/time.ts';
import { heldBonuses, holdBonus, settleBonus } from '../../../store/user-bonuses/stand-in.ts';
import { LevelRushServer } from './server.ts';

const bonusType = 'LEVEL_BAR_CHALLENGE_REWARD';

/** Spins that the whole way takes, and how many levels it may have. */
const way = { spins: 300, atLeast: 2, atMost: 11 };
/** Along the way. Coins are counted in bets; jackpot balls make a heat board of it. */
const prizes = [
  { bets: 5, balls: 0 },
  { bets: 10, balls: 2 },
  { bets: 15, balls: 0 },
  { bets: 40, balls: 5 },
];
const jackpots = ['mini', 'minor', 'major'];
const boards = { regular: 1, heat: 2 };

function freshRush(player: Player) {
  const { level } = player;
  const length = clamp(levelAfter(player, way.spins) - level, way.atLeast, way.atMost);
  const stars = prizes.map((prize, i) => ({
    level: level + Math.ceil(((i + 1) * length) / prizes.length),
    coins: prize.bets * usualBet(player),
    balls: prize.balls,
    bonusId: '',
  }));
  // On a short way the better of two stars stays.
  return { startLevel: level, goalLevel: level + length, stars: stars.filter((star, i) => star.level !== stars[i + 1]?.level) };
}
type Rush = ReturnType<typeof freshRush> & { readonly season: Season };

export const levelRushOf = seasonal('levelRush', timingOf(segments.LEVEL_RUSH), freshRush, (player, last) => {
  for (const { bonusId } of last.stars) settleBonus(player, bonusId);
});

export function reachStars(player: Player): void {
  for (const star of levelRushOf(player).stars) {
    if (star.bonusId || star.level > player.level) continue;
    const board = item(SkuId.PACHINKO, {
      boardId: star.balls > 0 ? boards.heat : boards.regular,
      openImmediately: false,
      jackpotBalls: star.balls,
    });
    star.bonusId = holdBonus(player, bonusType, [item(SkuId.COINS, star.coins), board]);
  }
}
const runsFor = (player: Player) => isOn(player, segments.LEVEL_RUSH);
hears(LevelledUp, (player) => runsFor(player) && reachStars(player));

function starsOf(player: Player, { stars }: Rush) {
  const held = new Set(heldBonuses(player, bonusType).map(({ bonusId }) => bonusId));
  return stars.map(({ level, coins, balls, bonusId }) => {
    const mine = jackpots.slice(0, balls > 3 ? 3 : balls > 0 ? 2 : 0);
    return {
      level,
      status: !bonusId ? ('AHEAD' as const) : held.has(bonusId) ? ('REACHED' as const) : ('COLLECTED' as const),
      bonusId,
      totalCoinsCoinsReward: coins,
      jackpotBallsReward: balls,
      miniJackpotRewardIcons: mine.map((name) => `LevelRush/jackpot-${name}`),
      rewardPinsTooltipTexts: mine.map((name) => `levelRush_pin_${name}`),
    };
  });
}

export const levelRushStandIn = standIn(LevelRushServer, {
  state(player) {
    if (!runsFor(player)) return {};
    const rush = levelRushOf(player);
    const { startLevel, goalLevel, season } = rush;
    const challenge = {
      challengeId: `rush-${season.id}`,
      startLevel,
      goalLevel,
      endsAt: season.endsAt - clock.now(),
      stars: starsOf(player, rush),
    };
    return { challenge };
  },
});
