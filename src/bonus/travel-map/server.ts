import { flag, int, list, maybe, must, num, type Of, text } from '../../runtime/record.ts';
import { get, post, server } from '../../runtime/server.ts';
import { maybeMapGame } from '../map-game.ts';

const MapState = {
  /** On which the player is, and how many of its parts lie behind them. */
  activePath: maybe({ from: must(text), to: must(text), level: int, levelIncreased: flag, reachedMaxLevel: flag }),
  locations: list({ name: must(text), areUserThere: flag }),
  /** Paths that may be chosen now. */
  selectable: list({ groupId: int, type: text, info: { from: text, to: text } }),
  /** They lie in the slots of the map. Those of a level above 0 are won. */
  tickets: list({ type: must(text), level: int }),
  /** Coins that the last ticket has won. */
  jackpotWon: num,
  miniGame: maybeMapGame,
};
export type MapState = Of<typeof MapState>;

export const MapServer = server('stage_data:progress_map_service_path', {
  getMapState: get('progress-map/state', { skinId: must(int) }, MapState),
  selectProgress: post(
    'progress-map/select',
    { skinId: must(int), selectedProgressGroupId: must(int), selectedProgressType: text },
    MapState,
    { hasGuid: true },
  ),
});
