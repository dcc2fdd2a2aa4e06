import { request, topic } from '../../../runtime/bus.ts';

export { rampart } from './theme.ts';
export type { SmashAheadState } from './server.ts';
export { smashGames } from './state.ts';

/** A ram runs at a wall, stone by stone, and may stop with what he has found. */
export const SmashAhead = topic('GB.SmashAhead', {
  /** Opens the game that waits for the player. Answers when the wall has gone from the screen. */
  openArena: request('OpenSmashAheadArena'),
});
