import type { Theme } from '../../../framework/look/theme.ts';

export const lagoon: Theme = { light: '#1ea8d8', dark: '#0a1c6a', accent: '#ff7a5c', glow: '#c8fff8' };

/** A package of its own, so that lobby and machines don't load the arena for it. */
export const token = 'MES/Token/pearl';
export const logo = 'MES/Token/shell';

const icons: Readonly<Record<string, string>> = {
  spins: 'MES/spins',
  wins: 'MES/wins',
  bigWins: 'MES/big-wins',
  freeSpins: 'MES/free-spins',
  coinsBet: 'ui/coin',
  coinsWon: 'ui/coins-4',
};
export const missionIcon = (type: string): string => icons[type] ?? token;
