import { playsBonusGame, holdBonusGame } from '../../../bonus/games.stand-in.ts';
import { SkuId } from '../../../runtime/server/kinds.ts';
import { usualBet } from '../../../stand-in/economy.ts';
import { grants, item } from '../../../stand-in/inventory.ts';
import type { Player } from '../../../stand-in/player.ts';
import { hitGameType } from './server.ts';

/** From the lowest row to the highest, and how often each is hit. */
const rows = [
  { multiplier: 1, share: 26 },
  { multiplier: 2, share: 26 },
  { multiplier: 3, share: 19 },
  { multiplier: 5, share: 13 },
  { multiplier: 8, share: 8 },
  { multiplier: 12, share: 5 },
  { multiplier: 25, share: 3 },
];
const baseBets = 4;
const winOf = (row: number) => baseBets * rows[row]!.multiplier;

playsBonusGame<{ won: number }>({
  types: [hitGameType],
  begin: () => ({ won: -1 }),
  choices: () => [0],
  play: (game, _, random) => void (game.won = random.weighted(rows.map(({ share }, row) => [row, share]))),
  prize: ({ won }) => (won < 0 ? undefined : { bets: winOf(won) }),
  tell: ({ won }, bet) => ({
    baseReward: { skuModel: item(SkuId.COINS, baseBets * bet) },
    rows: rows.map(({ multiplier }) => ({ rowState: { multiplier } })),
    won,
    rewards: won < 0 ? [] : [item(SkuId.COINS, winOf(won) * bet)],
  }),
});

export const holdHitGame = (player: Player, game?: { won: number }): string =>
  holdBonusGame(player, { type: hitGameType, bet: usualBet(player), ...(game && { game }) });
grants(SkuId.HIT_GAME, (player, { amount = 1 }) => {
  for (let i = 0; i < amount; i++) holdHitGame(player);
});
