import type { ArenaGame } from './arena-game.ts';

const files = import.meta.glob<Readonly<Record<string, ArenaGame>>>('../features/arena-games/*/playable.ts', {
  eager: true,
  import: 'default',
});

/** All arena games: how a player comes to each of them, and when a board has paid. */
export const arenaGames: Readonly<Record<string, ArenaGame>> = Object.assign({}, ...Object.values(files));
