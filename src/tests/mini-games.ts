import type { MiniGame } from './mini-game.ts';

const files = import.meta.glob<Readonly<Record<string, MiniGame>>>('../minigames/*/playable.ts', { eager: true, import: 'default' });

/** All mini games: how a player comes by each of them, when it is over, and what it may have brought by then. */
export const miniGames: Readonly<Record<string, MiniGame>> = Object.assign({}, ...Object.values(files));
