import { int, list, num, type Of, oneOf, or, text } from '../../../runtime/record.ts';
import { get, message, server } from '../../../runtime/server.ts';

const Multiplier = {
  type: oneOf('FREEMIUM', 'PURCHASE'),
  multiplierPercent: num,
  /** What it raises: texts, or keys of texts. */
  features: { freemium: list(text), purchase: list(text) },
};
export type Multiplier = Of<typeof Multiplier>;

const RankStatus = { fromRank: int, rankStatus: text };
export const RankData = {
  /** From 1; 0 while it isn't known. */
  rank: int,
  rankStatus: text,
  experience: num,
  maxRank: or(int, 100),
  coinsTillNextRank: num,
  coinsInCurrentRank: num,
  uniqueRankStatuses: list(RankStatus),
  allRankMultipliers: list({ rank: int, multipliers: list(Multiplier) }),
};
export type RankData = Of<typeof RankData>;

export const RanksServer = server('stage_data:rank_service_path', { data: get('ranks', {}, RankData) });
export const RankUp = message('rank.up', { rank: int }, 'UNHEARD');
