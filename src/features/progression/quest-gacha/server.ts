import { flag, int, list, maybe, must, num, type Of, oneOf, or, text } from '../../../runtime/record.ts';
import { get, post, server } from '../../../runtime/server.ts';
import { Sku } from '../../../store/rewards/api.ts';
import { GachaReward } from './api.ts';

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
  currentState: oneOf('PICK', 'GRAB', 'COLLECTED'),
  picksLeft: int,
  jackpots: list({ id: must(text), amount: num }),
};
export type PreviewAnswer = Of<typeof PreviewAnswer>;

const game = { gameId: must(text) };
/** A shell opens once, and a game pays once, so that a lost answer may be asked for again. */
const manner = { isRepeatable: true };

/** The shells are played by routes of their own: they know extra picks for gems, and pay by themselves. */
export const GachaServer = server('stage_data:bonus_game_service_path', {
  getGamePreview: get('bonus-games/preview', { ...game, isFull: or(flag, true) }, maybe(PreviewAnswer)),
  playBonusGame: post('bonus-games/play', { ...game, selection: int }, maybe(PreviewAnswer), manner),
  collectBonusGame: post('bonus-games/collect', game, { rewardResults: list(Sku) }, manner),
});
