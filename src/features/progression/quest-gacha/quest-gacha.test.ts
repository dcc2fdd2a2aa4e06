import { afterEach, expect, test, vi } from 'vitest';
import { GameServer, startGame } from '../../../framework/testkit.ts';
import { range } from '../../../runtime/numbers.ts';
import { paymentPageStandIn } from '../../../store/pages/stand-in.ts';
import { QuestGacha } from './api.ts';
import { gachaState, layersOf, type QuestGachaReward } from './model.ts';
import { questGachaModule } from './module.ts';
import { GachaServer, type PreviewAnswer } from './server.ts';
import { bonusGameStandIn, miniGameConfiguration, newMiniGame } from './stand-in.ts';

afterEach(() => void vi.restoreAllMocks());

test('shells open once, the rest can be played later, and all is paid once', async () => {
  const server = new GameServer(bonusGameStandIn, paymentPageStandIn);
  const gameId = server.change((player) => newMiniGame(player, 2));
  const { session, tap, see } = await startGame([questGachaModule], server);
  const play = () => session.ask(QuestGacha.play, server.change((player) => miniGameConfiguration(player, gameId)!) as never);
  const picks = async () => (await server.ask(GachaServer.getGamePreview, { gameId, isFull: true }))?.picksLeft;

  const first = play();
  await tap('confirmBtn');
  await tap('shellBtn', 0);
  await server.ask(GachaServer.playBonusGame, { gameId, selection: 0 });
  await expect.poll(picks).toBe(1);
  await tap('sceneMiniGame@.object#closeBtn');
  expect(await first).toBe(false);
  await expect(server.ask(GachaServer.collectBonusGame, { gameId })).rejects.toThrow(/picks left/);

  const second = play();
  await tap('shellBtn', 1);
  await tap('grabBtn');
  await see('collectProgress');
  await tap('sceneWinningPopup@.object#okBtn');
  expect(await second).toBe(true);
  expect(await server.ask(GachaServer.collectBonusGame, { gameId })).toEqual({ rewardResults: [] });
});

test('a reward that makes no sense is told, and stays', () => {
  const warned = vi.spyOn(console, 'warn').mockReturnValue();
  const reward = (fields: Partial<QuestGachaReward>) => ({ rewarded: true, amount: undefined, skuId: undefined, skuData: undefined, ...fields }) as QuestGachaReward; // prettier-ignore
  const userRewards = [reward({ uid: 'a', type: 'COINS', amount: 0 }), reward({ uid: 'b', type: 'GOODS', skuId: '2' })];
  const state = gachaState('game', { userRewards, possibleRewards: [], lastWonRewardId: 'b' } as unknown as PreviewAnswer);
  expect([state.userRewards, state.lastWonReward]).toEqual([userRewards, userRewards[1]]);
  expect(warned.mock.calls.map(([line]) => String(line).split('-: ')[1])).toEqual([
    'Reward a with type COINS contains wrong amount value = 0',
    "Reward b with type GOODS doesn't contains skuId or dkuData",
  ]);
});

test('nine shells lie in rows of four, four and one', () => {
  expect(layersOf(range(9), 4).map(({ items }) => items.length)).toEqual([4, 4, 1]);
});
