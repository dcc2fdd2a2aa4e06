import { personalOffer } from '../../../offers/personal-offers/stand-in.ts';
import { SkuId } from '../../../runtime/server/kinds.ts';
import { dollarsFor } from '../../../stand-in/economy.ts';
import { grants, item } from '../../../stand-in/inventory.ts';
import { standIn } from '../../../stand-in/stand-in.ts';
import { hours } from '../../../stand-in/time.ts';
import { arenaFor, giveTokens, miniGameFor, rewardsOf, rollFor, widgetFor } from './play-together.stand-in.ts';
import { PlayTogetherServer } from './server.ts';

grants(SkuId.PLAY_TOGETHER_TOKENS, (player, { amount = 1 }) => giveTokens(player, amount));

/** In bets, with as many friends as there may be. */
const tokenBrings = 4.2;
personalOffer({
  templateId: 'playTogetherTokens',
  offerTypeId: 'RECHARGE',
  pageType: 'PLAY_TOGETHER_TOKENS',
  triggers: ['PLAY_TOGETHER_EXTRA_TOKENS_OFFER'],
  lastsMs: hours(2),
  againAfterMs: hours(2),
  event: 'PlayTogether',
  options: (player) => [
    { cost: dollarsFor(player, 25 * tokenBrings, 2.99), items: [item(SkuId.PLAY_TOGETHER_TOKENS, 25), item(SkuId.GEMS, 10)] },
  ],
});

export const playTogetherStandIn = standIn(PlayTogetherServer, {
  getWidgetInfo: widgetFor,
  getArenaInfo: arenaFor,
  getMiniGameInfo: (player, { matchId }) => miniGameFor(player, matchId),
  getMiniGamePlay: (player, { matchId, betMultiplier }) => rollFor(player, matchId, betMultiplier),
  getMatchRewards: (player, { matchId }) => rewardsOf(player, matchId),
});
