import { flag, int, list, must, num, type Of, text } from '../../../runtime/record.ts';
import { post, server } from '../../../runtime/server.ts';
import { Sku } from '../../../store/rewards/api.ts';
import { GachaReward } from './api.ts';

/** The game as it stands, before and after each pick. */
export const PreviewAnswer = {
  gameOver: flag,
  assetId: text,
  itemsToSelect: list(int),
  userRewards: list(GachaReward),
  /** All that the shells of this game hold. */
  possibleRewards: list(GachaReward),
  purchasesLeft: int,
  lastWonRewardId: text,
  previousItemsToSelect: list(int),
  currentState: text,
  picksLeft: int,
  jackpots: list({ id: must(text), amount: num }),
};
export type PreviewAnswer = Of<typeof PreviewAnswer>;

/** Shells are picked as in any bonus game; only their prizes are collected by a route of their own. */
export const GachaServer = server('stage_data:bonus_game_service_path', {
  // A game pays once, so a lost answer may be asked for again.
  collect: post('games/{gameId}/collect', { gameId: must(text) }, { rewardResults: list(Sku) }, { hasGuid: true }),
});
