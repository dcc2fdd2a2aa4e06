import { anything, byKey, flag, inText, int, lenient, list, maybe, must, num, type Of, text } from '../../runtime/record.ts';
import { get, post, server } from '../../runtime/server.ts';

/** `skuData` is each kind's own; free spins have their mode there. */
const Reward = { info: { skuId: text, skuValue: num, skuData: lenient({ fsMode: int }) } };
const Wedge = {
  wedgeId: int,
  info: { winAll: flag, clientInfo: maybe(byKey(list(text))) },
  /** Only the first one counts. */
  rewards: list(Reward),
};
export type Wedge = Of<typeof Wedge>;

const GamePreview = { wedges: list(Wedge), info: { targetType: text, initialWin: num } };
export type GamePreview = Of<typeof GamePreview>;

/** What the list says of most games: the machine for which one waits. */
export const MiniGameInfo = lenient(inText({ featureId: maybe(text) }));

const ChosenWedge = { wedge: must(Wedge) };
export type ChosenWedge = Of<typeof ChosenWedge>;

/** Each game is played once, and the server knows it by its id: asked again, it repeats what the choice has brought. */
const once = { isRepeatable: true };

/** Games that are decided by a single choice. The server keeps each until it has been played. */
export const MiniGameServer = server('stage_data:mini_game_service_path', {
  /** Those that the player holds. `info` is each type's own. */
  getMiniGameInfos: get('minigames', { type: text }, { games: maybe(list({ gameId: must(text), type: text, info: lenient(anything) })) }),
  getGamePreview: get('minigames/{guid}', { type: text, guid: must(text) }, GamePreview),
  playManualGame: post('minigames/{guid}/play', { type: text, guid: must(text), selection: must(int) }, ChosenWedge, once),
  playRandomGame: post('minigames/{guid}/random', { type: text, guid: must(text) }, ChosenWedge, once),
});
