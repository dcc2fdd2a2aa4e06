/** Server mini games: one choice, made by the player or by chance. `.` plays them. */

import { event, topic } from '../../runtime/bus.ts';

export { type ChosenWedge, type GamePreview, MiniGameInfo, MiniGameServer, type Wedge } from './server.ts';

export interface MiniGameParams {
  /** Empty when only the type is known. */
  readonly guid: string;
  /** The machine for which it is played. */
  readonly gameId: number;
  readonly type: string;
}

export const MiniGames = topic('MINI_GAME', {
  startByType: event<MiniGameParams>('START_MINI_GAME_BY_TYPE'),
  startByGuid: event<MiniGameParams>('START_MINI_GAME_BY_GUID'),
  canceled: event<MiniGameParams>('ONE_CLICK_MINI_GAME_CANCELED'),
  /** It has been played to its end, or nobody holds it. */
  finished: event<MiniGameParams>('ONE_CLICK_MINI_GAME_FINISHED'),
});
