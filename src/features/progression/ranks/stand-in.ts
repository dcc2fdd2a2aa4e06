import { hears, Spun } from '../../../stand-in/events.ts';
import { isOn } from '../../../stand-in/flags.ts';
import { tell } from '../../../stand-in/people.ts';
import { keeps, type Player } from '../../../stand-in/player.ts';
import { standIn } from '../../../stand-in/stand-in.ts';
import { getStatusForRank } from './model.ts';
import { type RankData, RanksServer, RankUp } from './server.ts';

const maxRank = 100;
/** Coins that a player must play to leave a rank. */
const coinsIn = (rank: number) => Math.round(150_000 * rank ** 1.5);

const statuses: RankData['uniqueRankStatuses'] = [
  [1, 'BRONZE'],
  [11, 'SILVER'],
  [21, 'GOLD'],
  [36, 'PLATINUM'],
  [51, 'EMERALD'],
  [71, 'RUBY'],
  [91, 'DIAMOND'],
].map(([fromRank, rankStatus]) => ({ fromRank: fromRank as number, rankStatus: rankStatus as string }));

const percentOf = { FREEMIUM: (rank: number) => rank - 1, PURCHASE: (rank: number) => 2 * Math.floor((rank - 1) / 10) };

/** Timed bonuses grow with every rank, coin packs with every tenth. */
const multipliersOf = (rank: number) =>
  (['FREEMIUM', 'PURCHASE'] as const)
    .filter((type) => percentOf[type](rank) > 0)
    .map((type) => ({
      type,
      multiplierPercent: percentOf[type](rank),
      features: { freemium: type === 'FREEMIUM' ? ['rank_bonuses'] : [], purchase: type === 'PURCHASE' ? ['rank_packs'] : [] },
    }));
const allRankMultipliers = Array.from({ length: maxRank - 1 }, (_, i) => ({ rank: i + 2, multipliers: multipliersOf(i + 2) }));

export const rankOf = keeps('rank', () => ({ rank: 1, coins: 0, experience: 0 }));

/** By how much a player's rank raises what they get: 1.05 is five percent more. */
export const rankMultiplier = (player: Player, type: keyof typeof percentOf): number =>
  isOn(player, 'Rank') ? 1 + percentOf[type](rankOf(player).rank) / 100 : 1;

hears(Spun, (player, { kind, bet }) => {
  if (kind !== 'spin' || !isOn(player, 'Rank')) return;
  const own = rankOf(player);
  own.experience += bet;
  own.coins += bet;
  const before = own.rank;
  while (own.rank < maxRank && own.coins >= coinsIn(own.rank)) own.coins -= coinsIn(own.rank++);
  if (own.rank > before) tell(player, RankUp, { rank: own.rank });
});

export const ranksStandIn = standIn(RanksServer, {
  data(player) {
    const { rank, coins, experience } = rankOf(player);
    return {
      rank,
      rankStatus: getStatusForRank({ uniqueRankStatuses: statuses }, rank) ?? '',
      experience,
      maxRank,
      coinsInCurrentRank: coins,
      coinsTillNextRank: rank < maxRank ? coinsIn(rank) - coins : 0,
      uniqueRankStatuses: statuses,
      allRankMultipliers,
    };
  },
});
