import { event, topic } from '../../runtime/bus.ts';

/** Games that are no bonus service's, by their ids. */
export const MiniGames = topic('MINI_GAME', {
  startByGuid: event<{ readonly guid: string; readonly skinId: number; readonly type: string }>('START_MINI_GAME_BY_GUID'),
});
