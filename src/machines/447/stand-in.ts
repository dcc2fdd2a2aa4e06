import { playsBonusGame } from '../../bonus/games.stand-in.ts';
import entry from './bonus-games.ts';
import { trips } from './trips.ts';

export const boats = playsBonusGame<{ readonly chosen: number[] }>({
  types: entry.types,
  begin: () => ({ chosen: [] }),
  choices: () => trips.map((_, item) => item),
  play: ({ chosen }, choice) => void chosen.push(choice),
  prize({ chosen: [item] }) {
    const trip = item === undefined ? undefined : trips[item];
    return trip && { freeSpins: trip.freeSpins, mode: trip.mode };
  },
  tell: ({ chosen }) => ({
    selectedItems: chosen.map((itemId) => ({ itemId })),
    combinations: trips.map(({ freeSpins: amount, mode: fsMode }, combinationId) => ({
      combinationId,
      complete: chosen.includes(combinationId),
      rewards: [{ type: 'FREE_SPINS', info: { amount, fsMode } }],
    })),
  }),
});
