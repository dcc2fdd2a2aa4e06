import { expect, test, vi } from 'vitest';
import { GameServer, startGame } from '../../../framework/testkit.ts';
import { skipTutorial } from '../../../framework/tutorial/progress.ts';
import { Unreachable } from '../../../runtime/server.ts';
import { wallet } from '../../../runtime/wallet.ts';
import { switchFor } from '../../../stand-in/flags.ts';
import { currencyStandIn } from '../../../store/balance/stand-in.ts';
import { SkuId, skuOf } from '../../../store/rewards/api.ts';
import { lifecycleStandIn } from '../../shared/feature-lifecycle/stand-in.ts';
import { arenaGamesStandIn } from '../kit/stand-in.ts';
import { playsToReward } from '../kit/testkit.ts';
import { ClawMachine } from './api.ts';
import { tutorialType } from './arena.ts';
import scenes from './claw.scene.ts';
import { itemsOf, loadLevels } from './levels.ts';
import { isCompleted, isToy, paytable, rowOf } from './model.ts';
import { clawMachine } from './module.ts';
import { claw, type ClawItem } from './server.ts';
import { clawRules, clawStandIn } from './stand-in.ts';

function newServer(): GameServer {
  const server = new GameServer(arenaGamesStandIn, clawStandIn, lifecycleStandIn, currencyStandIn);
  server.change((player) => switchFor(player, { SkuMachine: true, SkuMachineShowOutOfTokensGoSpinPopup: true }));
  return server;
}

test('the claw wins every crown, with a new page after each grab', async () => {
  const server = newServer();
  // One server serves all rounds, so each begins at the level that the last one opened.
  for (let level = 0, over = false; !over; level++) {
    const won = await playsToReward(server, {
      game: claw,
      give: (player) => clawRules.giveTokens(player, 20),
      move: ({ currentLevel }) => [currentLevel?.id],
      // The rewarded items belong to what is seen, so a grab that wins a plain toy changes the
      // page though the level stays.
      sees: ({ currentLevel, rewardedItemIds }) => [currentLevel?.id, [...rewardedItemIds]],
      isPaid: ({ levelCompleted }) => levelCompleted === true,
    });
    expect([won.levelId, won.rewards.map(({ skuId }) => skuId)]).toEqual([`level-${level + 1}`, [SkuId.COINS, SkuId.GEMS]]);
    // Asks in a new session, so the answer comes from the server's state. A board without a
    // current level ends the loop.
    const { session } = await startGame([], server);
    over = !(await session.ask(claw.board)).currentLevel;
    session.end();
  }
});

test('the last shell is played to its end before the player hears that there are none left', async () => {
  for (const level of ['warn', 'error'] as const) vi.spyOn(console, level).mockReturnValue(); // there are no pictures
  const server = newServer();
  server.change((player) => {
    clawRules.stateOf(player).taken = ['level-1-0']; // no crown this time
    // Five shells go beforehand, so that the one tap on play spends the last.
    for (let i = 0; i < 5; i++) clawRules.takeToken(player);
  });
  const { session, tap, see } = await startGame([clawMachine], server, scenes);
  await skipTutorial(session, tutorialType, 'Remote');
  // Not awaited yet, because the visit lasts until the arena is closed below.
  const visit = session.ask(ClawMachine.openArena, {});
  await tap('btn_play');
  // The win has to appear before the other popup is answered, which is the order this test is
  // about.
  await see('sceneToyWin.object#collectBtn');
  await tap('sceneOutOfTokens.object#okBtn');
  await tap('sceneArena@.object#btn_cancel');
  await visit;
  // Polled, since the wallet may show the new sum a little later than the visit ends.
  await expect.poll(() => session.get(wallet).shown).toBe(server.change(({ coins }) => coins));
});

test('levels are asked for once, and one that the server leaves out is missed', async () => {
  const server = newServer();
  const { session } = await startGame([], server);
  const [first, unknown] = [
    { id: 'level-1', index: 0 },
    { id: 'level-9', index: 8 },
  ];
  // Awaited one after the other, so each call finds what the earlier ones loaded: the first asks
  // once despite the duplicate, the second asks nothing and the third asks again for level-9.
  const loaded = [
    await loadLevels(session, [first, first]),
    await loadLevels(session, [first]),
    await loadLevels(session, [first, unknown]),
  ];
  expect(loaded).toEqual([true, true, false]);
  expect(server.calls.filter((path) => path === 'sku-machine/levels')).toHaveLength(2);
});

/**
 * A toy that pays coins and still lies in the machine, unless told otherwise.
 */
const toy = (id: string, type: ClawItem['type'], amount: number, status: ClawItem['status'] = 'IN_MACHINE'): ClawItem => ({
  id,
  type,
  status,
  skuUnits: [skuOf(SkuId.COINS, amount)],
});

test('toys of further types stay out of the case, and the toys are known by the id of their level', async () => {
  for (const level of ['warn', 'info'] as const) vi.spyOn(console, level).mockReturnValue();
  const server = newServer();
  const { session } = await startGame([], server);
  // An id unlike the usual level-1 shows that the answer is looked up by id and not by a name made
  // from the index.
  const level = { id: 'first', index: 0 };
  const items = ['REGULAR', 'WILD', 'JACKPOT'].map((type) => ({ id: type, type, skuUnits: [skuOf(SkuId.COINS, 5)] }));
  server.answer('sku-machine/levels', () => ({ first: items }));
  expect(await loadLevels(session, [level])).toBe(true);
  // WILD is dropped without making the whole load fail.
  expect(itemsOf(session, level).map(({ id }) => id)).toEqual(['REGULAR', 'JACKPOT']);
});

test('a grab that gets lost is told and asked for once more, and the arcade of a server that names two levels goes on', async () => {
  for (const level of ['warn', 'error'] as const) vi.spyOn(console, level).mockReturnValue();
  const server = newServer();
  server.answer('feature-games/{featureGameId}/board-state', () => ({
    currentLevel: { id: 'level-1', index: 0 },
    finalLevel: { id: 'level-5', index: 4 },
  }));
  // Fails each time, so the repeated ask gets lost as well.
  server.answer('feature-games/{featureGameId}/play', () => Promise.reject(new Unreachable()));
  const { session, tap } = await startGame([clawMachine], server, scenes);
  await skipTutorial(session, tutorialType, 'Remote');
  const visit = session.ask(ClawMachine.openArena, {});
  await tap('btn_play');
  await tap('sceneGeneralErrorPopup@.object#okBtn');
  // The first OK leads to the second attempt and this one closes the error about it, hence two
  // calls in the end.
  await tap('sceneGeneralErrorPopup@.object#okBtn');
  // The arena still has to take taps after the failure.
  await tap('levelBtn');
  await tap('sceneArena@.object#btn_cancel');
  await visit;
  expect(server.calls.filter((path) => path === 'feature-games/{featureGameId}/play')).toHaveLength(2);
});

test('toys that pay the same share a row, the best ones first', () => {
  const items = [toy('a', 'REGULAR', 5), toy('b', 'JACKPOT', 90), toy('c', 'REGULAR', 5), toy('d', 'REGULAR_TOP_PRIZE', 5)];
  // The won toy c stays in its row but is no longer left. The row of d stands apart although it
  // also pays 5, because its type differs, and it comes before the regular one.
  const rows = paytable(items, ['c']);
  expect(rows.map(({ toys, left }) => [toys, left])).toEqual([
    [['b'], ['b']],
    [['d'], ['d']],
    [['a', 'c'], ['a']],
  ]);
  // A toy that is in no row gives -1.
  expect(['c', 'x'].map((id) => rowOf(rows, id))).toEqual([2, -1]);
});

test('a level is completed by its jackpot toy alone', () => {
  // A won regular toy does not count while the jackpot is still there.
  expect(isCompleted([toy('a', 'REGULAR', 1, 'REWARDED'), toy('b', 'JACKPOT', 1)])).toBe(false);
  expect(isCompleted([toy('a', 'REGULAR', 1), toy('b', 'JACKPOT', 1, 'REWARDED')])).toBe(true);
});

test('a toy without a reward is none', () => {
  const warned = vi.spyOn(console, 'warn').mockReturnValue();
  expect(isToy({ ...toy('a', 'REGULAR', 1), skuUnits: [] })).toBe(false);
  // The arguments are joined, so it does not matter which of them carries the words.
  expect(warned.mock.calls.flat().join()).toContain('Item has no rewards');
});
