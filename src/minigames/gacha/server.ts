import { flag, int, list, maybe, must, type Of, oneOf, text } from '../../runtime/record.ts';
import { get, message, post, server } from '../../runtime/server.ts';
import { Sku } from '../../store/rewards/api.ts';

const GachaGameState = {
  currentStep: oneOf('PICK', 'NEW_STAGE', 'FINISH'),
  /** Capsules that can be picked. */
  items: list(int),
  pickedItemId: maybe(int),
  hasNoMoreItems: flag,
  isLastItem: flag,
  lastWonReward: maybe(Sku),
  /** What the others held on the stage that was just played. */
  possibleRewards: list(Sku),
  pickAvailable: flag,
  purchaseAvailable: flag,
  /** A bought pick waits to be confirmed. */
  isPickPaid: flag,
  /** Won so far, and paid in the end. */
  rewards: list(Sku),
};
export type GachaGameState = Of<typeof GachaGameState>;

const once = { hasGuid: true };
const id = { gameId: must(text) };

export const GachaGameServer = server('stage_data:bonus_game_service_path', {
  games: get('gacha-games', {}, { games: list(id) }),
  state: get('gacha-games/{gameId}', id, GachaGameState),
  play: post('gacha-games/{gameId}/play', { ...id, itemId: must(int) }, GachaGameState, once),
  confirmPurchase: post('gacha-games/{gameId}/purchase', id, GachaGameState, once),
  /** Ends the game, and pays all that it has brought. */
  collect: post('gacha-games/{gameId}/collect', id, { rewards: list(Sku) }, once),
});

/** The player has won a game. */
export const GachaGameWon = message('gacha-game-won', id, 'UNHEARD');
