import type { Theme } from '../../../framework/look/theme.ts';
import type { ChallengeType } from '../challenge-rules/api.ts';

export const fiesta: Theme = { light: '#0cb8a8', dark: '#0c2c6c', accent: '#ff3d8b', glow: '#fff2a0' };

/** A package of its own, so that lobby and machines don't load the arena for it. */
export const logo = 'PrizeCrazeIcon/logo';

const missionIcons: Record<ChallengeType, string> = {
  spins: 'PrizeCraze/spins',
  wins: 'PrizeCraze/wins',
  bigWins: 'PrizeCraze/big-wins',
  freeSpins: 'PrizeCraze/free-spins',
  bonusGames: 'PrizeCraze/free-spins',
  coinsBet: 'ui/coin',
  coinsWon: 'PrizeCraze/coins-won',
  levels: 'PrizeCraze/levels',
};
export const missionIcon = (type: string): string => missionIcons[type as ChallengeType] ?? logo;
