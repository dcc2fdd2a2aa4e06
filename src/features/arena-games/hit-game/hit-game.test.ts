import { expect, test, vi } from 'vitest';
import { BonusGameServer } from '../../../bonus/api.ts';
import { heldBonusGames } from '../../../bonus/games.stand-in.ts';
import { bonusGameStandIn } from '../../../bonus/stand-in.ts';
import { GameServer, startGame } from '../../../framework/testkit.ts';
import { wallet } from '../../../runtime/wallet.ts';
import { switchFor } from '../../../stand-in/flags.ts';
import { currencyStandIn } from '../../../store/balance/stand-in.ts';
import { skuOf } from '../../../store/rewards/api.ts';
import { GiftUserBonuses } from '../../../store/user-bonuses/api.ts';
import scenes from './hit-game.scene.ts';
import { hitGame } from './module.ts';
import { HitGameState } from './server.ts';
import { holdHitGame } from './stand-in.ts';
import { getSkuText } from './texts.ts';

const start = (server: GameServer) => startGame([hitGame], server, scenes);

test('a game is paid once, also when the page closes after the stroke, and one that is won meanwhile follows', async () => {
  for (const level of ['warn', 'error'] as const) vi.spyOn(console, level).mockReturnValue(); // there are no pictures
  const server = new GameServer(bonusGameStandIn, currencyStandIn);
  const before = server.change((player) => {
    switchFor(player, { HitGame: true });
    holdHitGame(player);
    return player.coins;
  });
  const first = await start(server);
  expect([(await first.see('baseValueTxt')).text, (await first.see('multiplierTxt')).text]).toEqual([
    expect.stringMatching(/^[1-9]/),
    '×1',
  ]);
  await first.tap('hitBtn');
  await first.see('collectBtn');
  first.session.end();
  const paid = server.change(({ coins }) => coins);
  expect(paid).toBeGreaterThan(before);

  const { session, tap, see } = await start(server);
  await see('collectBtn');
  server.change((player) => holdHitGame(player));
  session.publish(GiftUserBonuses.collectedWithResult, { bonusType: 'SCAPES_HIT_GAME_REWARD', bonusSkuId: '1' } as never);
  await tap('collectBtn');
  await see('hitBtn');
  expect(server.change(({ coins }) => coins)).toBe(paid);
  await tap('hitBtn');
  await tap('collectBtn');
  await expect.poll(() => server.change((player) => heldBonusGames(player).length)).toBe(0);
  await expect.poll(() => session.get(wallet).shown).toBe(server.change(({ coins }) => coins));
});

test('a stroke that gets lost is told, and the player strikes again', async () => {
  for (const level of ['warn', 'error'] as const) vi.spyOn(console, level).mockReturnValue();
  const server = new GameServer(bonusGameStandIn, currencyStandIn);
  const before = server.change((player) => {
    switchFor(player, { HitGame: true });
    holdHitGame(player);
    return player.coins;
  });
  const { tap, see } = await start(server);
  await see('hitBtn');
  server.failOnce(BonusGameServer.play.path);
  await tap('hitBtn');
  await tap('sceneGeneralErrorPopup@.object#okBtn');
  expect(server.change(({ coins }) => coins)).toBe(before);
  await tap('hitBtn');
  await tap('collectBtn');
  await expect.poll(() => server.change((player) => heldBonusGames(player).length)).toBe(0);
  expect(server.change(({ coins }) => coins)).toBeGreaterThan(before);
});

test.each([
  { paid: undefined, row: -1, why: 'it waits for the stroke' },
  { paid: 4, row: 0, why: 'the lowest row, whose zero may be left out' },
  { paid: 12, row: 2, why: 'by its multiplier' },
  { paid: 5, row: 0, why: 'none fits' },
])('a game without a word about its row that has paid $paid has hit row $row: $why', ({ paid, row }) => {
  const rows = [1, 2, 3].map((multiplier) => ({ rowState: { multiplier } }));
  const rewards = paid === undefined ? [] : [skuOf('1', paid)];
  expect(HitGameState({ baseReward: { skuModel: skuOf('1', 4) }, rows, rewards }).won).toBe(row);
});

test.each([
  [0, false, ''],
  [0.5, false, ''],
  [999_999_999, false, '999,999,999'],
  [1_000_000_000, false, '1B'],
  [1_000_000_000, true, '1,000,000,000'],
])('%d is written (in full: %s) as "%s"', (amount, isFull, text) => expect(getSkuText(skuOf('1', amount), isFull)).toBe(text));
