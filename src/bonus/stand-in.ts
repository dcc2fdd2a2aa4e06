import type { Random } from '../runtime/random.ts';
import { SkuId } from '../runtime/server/kinds.ts';
import { economy } from '../stand-in/economy.ts';
import { grants, item } from '../stand-in/inventory.ts';
import { operators } from '../stand-in/operators.ts';
import { standIn } from '../stand-in/stand-in.ts';
import type { Sku } from '../store/rewards/api.ts';
import { choose, finish, heldBonusGames, holdBonusGame, rewardTypes, told } from './games.stand-in.ts';
import { BonusGameServer } from './server.ts';

export const bonusGameStandIn = standIn(
  BonusGameServer,
  {
    infos: (player, { type }) => ({ games: heldBonusGames(player, type).map(({ gameId, type }) => ({ gameId, type })) }),
    preview: (player, { gameId }) => told(player, gameId),
    play: (player, { gameId, selection }) => choose(player, gameId, selection),
    finish: (player, { gameId }) => finish(player, gameId),
  },
  ['play'],
);

operators({
  config: { mfe_bonus: { backgrounds: 'mfe_backgrounds' } },
  assets: { mfe_backgrounds: [{ name: 'MAIN_BG', kind: 'IMAGE', data: 'ui/harbour' }] },
});

/** `item(SkuId.MFE_BONUS_GAME, { gameType: 'Sorrelgate_mfe', bet: 5000 })` */
grants(SkuId.MFE_BONUS_GAME, (player, { gameType, bet = economy.bets[0].bet }) => {
  holdBonusGame(player, { type: String(gameType), bet: Number(bet) });
});

/** Any game as a reward. It is played at once. */
export const rewardGame = (random: Random, bet: number): Sku =>
  item(SkuId.MFE_BONUS_GAME, { gameType: random.pick(rewardTypes()), bet: Math.round(bet) });
