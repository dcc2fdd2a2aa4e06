import type { Theme } from '../../../framework/look/theme.ts';
import { SkuId } from '../../../runtime/server/kinds.ts';
import type { ChallengeType } from '../challenge-rules/api.ts';

/** Curtains, marble and brass. */
export const velvet: Theme = { light: '#c42c4c', dark: '#43082c', accent: '#d8860c', glow: '#ffe6a0' };
export const marble: Theme = { light: '#8c6ac8', dark: '#33205e', accent: '#d8860c', glow: '#fff4d8' };

/** A package of its own, so that lobby and machines don't load the arena for it. */
export const logo = 'HallOfFame/Widget/logo';
export const token = `Rewards/${SkuId.POINTS_MARKET_TOKEN}`;

export const medalPictures = {
  BRONZE: 'HallOfFame/Widget/medal-BRONZE',
  SILVER: 'HallOfFame/Widget/medal-SILVER',
  GOLD: 'HallOfFame/Widget/medal-GOLD',
} as const;

/** Each trophy is grander than the last, from 1 to 5. */
export const trophyPicture = (trophy: number): string => `HallOfFame/trophy-${trophy}`;

const challengeIcons: Record<ChallengeType, string> = {
  spins: 'HallOfFame/spins',
  wins: 'HallOfFame/wins',
  bigWins: 'HallOfFame/big-wins',
  freeSpins: 'HallOfFame/free-spins',
  bonusGames: 'HallOfFame/free-spins',
  coinsBet: 'ui/coin',
  coinsWon: 'HallOfFame/coins-won',
  levels: 'HallOfFame/levels',
};
export const challengeIcon = (type: string): string => challengeIcons[type as ChallengeType] ?? 'HallOfFame/wins';
/** Of the player's records, by their types. */
export const recordIcons: Readonly<Record<string, string>> = {
  biggestWin: 'HallOfFame/big-wins',
  winsInRow: 'HallOfFame/streak',
  bestDay: 'HallOfFame/coins-won',
};
