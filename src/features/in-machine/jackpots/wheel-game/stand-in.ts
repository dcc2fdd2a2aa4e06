import { SkuId } from '../../../../runtime/server/kinds.ts';
import { economy, usualBet } from '../../../../stand-in/economy.ts';
import { grants } from '../../../../stand-in/inventory.ts';
import { operators } from '../../../../stand-in/operators.ts';
import type { Player } from '../../../../stand-in/player.ts';
import { ordersOn } from '../../../../stand-in/sales.ts';
import { standIn } from '../../../../stand-in/stand-in.ts';
import { describe, giveWheelGame, heldGame, maxCoinsIn, playWheelGame } from './games.stand-in.ts';
import { JackpotAndWheelServer } from './server.ts';

operators({
  on: ['jackpotAndWheel'],
  assets: { jackpot_wheel_royal: [{ name: 'jackpot_tile_super', kind: 'IMAGE', data: 'Jackpot/hub' }] },
});

/** `item(SkuId.JACKPOT_AND_WHEEL, { gameConfigId: 'premium', bet: 5000 })` */
grants(SkuId.JACKPOT_AND_WHEEL, (player, { gameConfigId, bet = economy.bets[0].bet }) => giveWheelGame(player, gameConfigId, Number(bet)));

/** A wheel that is for sale has a bet of its own. */
function betOf(player: Player, gameConfigId: string): number {
  const sold = ordersOn(player, 'DOORS_PREMIUM_WHEEL').flatMap(({ items }) => items);
  const wheel = sold.find(({ skuId, skuData }) => skuId === SkuId.JACKPOT_AND_WHEEL && skuData['gameConfigId'] === gameConfigId);
  return Number(wheel?.skuData['bet'] ?? usualBet(player));
}

export const jackpotAndWheelStandIn = standIn(JackpotAndWheelServer, {
  game(player, { gameGuid }) {
    const held = heldGame(player, gameGuid);
    return { game: held && describe(held) };
  },
  preview: (player, { gameConfigId }) => maxCoinsIn(gameConfigId, betOf(player, gameConfigId)),
  play: (player, { gameGuid }) => playWheelGame(player, gameGuid),
});
