import { flag, int, list, must, type Of, or, text } from '../../runtime/record.ts';
import { get, post, server } from '../../runtime/server.ts';
import { Sku } from '../../store/rewards/api.ts';

const PickItem = {
  itemId: int,
  info: {
    /** It can be picked. */
    active: flag,
    feature: or(int, -1),
    /** The player has picked it. */
    selected: flag,
    groupId: int,
    characteristic: text,
  },
};
export type PickItem = Of<typeof PickItem>;

/** A card, and what was behind it. */
const Opened = { itemId: int, reward: must(Sku) };

const PuzzleState = {
  items: list(PickItem),
  /** In the order in which they were picked. */
  completedItems: list(Opened),
  picksLeft: int,
  purchasesLeft: int,
};
export type PuzzleState = Of<typeof PuzzleState>;

const id = { gameId: must(text) };
const once = { hasGuid: true };

export const PuzzleServer = server('stage_data:bonus_game_service_path', {
  /** Those that are open, of all heroes. */
  games: get('puzzle-games', {}, { games: list({ ...id, gameType: must(text) }) }),
  state: get('puzzle-games/{gameId}', id, PuzzleState),
  pick: post('puzzle-games/{gameId}/picks', { ...id, itemId: must(int) }, PuzzleState, once),
  /** Ends the game and pays what its cards have brought. `missed` is what was behind the others. */
  collect: post('puzzle-games/{gameId}/collect', id, { rewards: list(Sku), missed: list(Opened) }, once),
});
