import { expect, test } from 'vitest';
import { GameServer } from '../../../framework/testkit.ts';
import { SkuId } from '../../../runtime/server/kinds.ts';
import { grant, item } from '../../../stand-in/inventory.ts';
import { choose, finish, heldBonusGames, holdBonusGame } from '../../games.stand-in.ts';
import { bonusGameStandIn } from '../../stand-in.ts';
import { wildAct } from '../match-picks/stand-in.ts';
import { presentsInOrder } from './stand-in.ts';

test('presents from a time when milestones brought them are played to their end, beside the milestones of today', () => {
  const server = new GameServer(bonusGameStandIn);
  server.change((player) => {
    const type = 'OstrevanMilestone';
    const gameId = holdBonusGame(player, { type, machine: 454, bet: 1000, game: { ...presentsInOrder(), opened: [7] } });
    holdBonusGame(player, { type, machine: 454, bet: 1000 });
    grant(player, [item(SkuId.MFE_BONUS_GAME, { gameType: 'OstrevanMilestone_mfe', bet: 1000 })]);
    const held = heldBonusGames(player, type);
    expect(held.map((each) => each.type)).toEqual(['WrappedPresents', type]);
    expect(wildAct.choices(held[1]!.game as never)).toHaveLength(15);
    expect(heldBonusGames(player, 'OstrevanMilestone_mfe').map((each) => each.type)).toEqual(['WrappedPresents_mfe']);

    const before = player.coins;
    for (const present of [6, 5]) choose(player, gameId, present);
    expect([finish(player, gameId).win, player.coins - before]).toEqual([19_000, 19_000]);
  });
});
