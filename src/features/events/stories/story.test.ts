import { expect, test, vi } from 'vitest';
import { GameServer, startGame } from '../../../framework/testkit.ts';
import { Machines } from '../../../machine/api.ts';
import { answer } from '../../../runtime/bus.ts';
import { SkuId } from '../../../runtime/server/kinds.ts';
import { coinsFor } from '../../../stand-in/economy.ts';
import { switchFor } from '../../../stand-in/flags.ts';
import type { Player } from '../../../stand-in/player.ts';
import { buy } from '../../../store/api.ts';
import { currencyStandIn } from '../../../store/balance/stand-in.ts';
import { paymentPageStandIn } from '../../../store/pages/stand-in.ts';
import { getSkuAmount } from '../../../store/rewards/api.ts';
import { buysFrom } from '../../../store/testkit.ts';
import { playCutScene } from './cut-scene.ts';
import { tellStory } from './machine.ts';
import {
  getProgressValueInternal,
  calculateProgressStep,
  getRelativeProgressPercentage,
  getRelativeProgressValue,
  getStepFromPercentage,
} from './missions/progress.ts';
import { getFirstAvailableChoice, isPurchasable, missionStatusOf, priceOf } from './model.ts';
import { question } from './question.ts';
import { endings, script } from './script.stand-in.ts';
import { StoriesServer, StoryMoved } from './server.ts';
import { readerOf, storiesStandIn, storyMachine } from './stand-in.ts';
import { storyProgress } from './state.ts';
import scenes from './stories.scene.ts';

vi.mock('../../../store/api.ts', async (original) => ({ ...(await original<object>()), buy: vi.fn<typeof buy>() }));

const [paidStep] = Object.entries(script).find(([, { choices }]) => choices.some(({ gems }) => gems))!;
const choice = (more: object) => ({ id: '', locked: false, isDefault: false, conditionType: 'NONE', price: 0, ...more }) as never;

test.each([
  ['a locked one for gems', { locked: true, conditionType: 'GEMS_PURCHASE', price: 7 }, true, 20],
  ['an unlocked one for gems', { conditionType: 'GEMS_PURCHASE' }, false, 20],
  ['one for flames', { conditionType: 'FLAMES_PURCHASE', price: 7 }, true, 7],
])('a choice: %s', (_, change, isForSale, price) =>
  expect([isPurchasable(choice(change)), priceOf(choice(change), { cost: 20 })]).toEqual([isForSale, price]),
);

test('the first choice is the default one, or else one that is open', () => {
  const first = (...choices: object[]) => getFirstAvailableChoice({ question: { choices: choices.map(choice) } } as never)?.id;
  const [locked, open] = [{ id: 'a', locked: true }, { id: 'b' }];
  expect([first(open, { ...locked, isDefault: true }), first(locked, open), first(locked)]).toEqual(['a', 'b', undefined]);
});

test('the progress of a mission', () => {
  const steps = [10, 20, 30];
  expect([5, 10, 25, 30, 45].map((value) => calculateProgressStep(steps, value))).toEqual([-1, 10, 20, 30, 30]);
  expect([[0, 1000], [1, 1000], [29, 100], [1500, 1000], [0, 0]].map(([at, goal]) => [getRelativeProgressValue(at!, goal!), getRelativeProgressPercentage(at!, goal!)])).toEqual([[0, 0], [0.01, 1], [0.29, 29], [1.5, 150], [1, 100]]); // prettier-ignore
  expect([getStepFromPercentage(0.25, 10), getStepFromPercentage(0.07, 100), getProgressValueInternal(1, 4)]).toEqual([3, 7, 0.25]);
  expect(['active', 'Active', 'inactive', ''].map(missionStatusOf)).toEqual(['ACTIVE', 'UNKNOWN', 'INACTIVE', 'UNKNOWN']);
});

test('people say what the asset of their story has, and a locked choice is taken for flames', async () => {
  const server = new GameServer(storiesStandIn);
  server.change((player) => {
    switchFor(player, { stories: true });
    Object.assign(readerOf(player), { at: 'dining', flames: 12 });
  });
  const { session, screen, tap, see, tappable } = await startGame([], server, scenes);
  const { state } = await session.ask(StoriesServer.state, { machineId: storyMachine });
  const told = { step: state!.step!, state: state! };
  const lines = playCutScene(session, screen, told);
  await expect.poll(() => tappable().join()).toContain('sceneTouch'); // the first line is told
  expect((await see('txtSpeech', 0)).text).toBe('stories_dining_0');
  await tap('skipBtn');
  await lines;
  const answer = question(session, screen, told, () => {});
  await expect.poll(async () => (await see('choiceTxt')).text).toBe('stories_dining_to_hat');
  await tap('choiceBtn');
  expect(await answer).toEqual({ choiceId: 'hat' });
});

test('a story that begins while its machine is open is told there', async () => {
  const server = new GameServer(storiesStandIn);
  const { session, say, settle } = await startGame([], server, scenes);
  const bet = { totalBet: 1, baseTotalBet: 1, betIndex: 0, totalBets: [1], maxTotalBet: 1 };
  answer(Machines, { current: () => ({ machine: storyMachine, ...bet }) })(session);
  session.start(tellStory);
  await settle();
  const before = session.get(storyProgress).value;
  server.change((player) => switchFor(player, { stories: true }));
  say(StoryMoved.type, { machineId: storyMachine });
  await expect.poll(() => session.get(storyProgress).value?.IsActive).toBe(true);
  expect(before).toBeUndefined();
});

test('a choice that is paid is taken, also where the server does not say that it is open', async () => {
  const server = new GameServer(storiesStandIn, paymentPageStandIn, currencyStandIn);
  server.change((player) => {
    switchFor(player, { stories: true });
    Object.assign(readerOf(player), { at: paidStep, flames: 0 });
  });
  const { session, tap, tappable, leaveLobby } = await startGame([], server, scenes);
  leaveLobby();
  vi.mocked(buy).mockImplementation(buysFrom(server));
  vi.spyOn(server.pushed, 'emit').mockReturnValue();
  const bet = { totalBet: 1, baseTotalBet: 1, betIndex: 0, totalBets: [1], maxTotalBet: 1 };
  answer(Machines, { current: () => ({ machine: storyMachine, ...bet }) })(session);
  session.start(tellStory);
  await expect.poll(() => tappable().join()).toContain('sceneTouch'); // the first line is told
  await tap('skipBtn');
  await tap(
    'choiceBtn',
    script[paidStep]!.choices.findIndex(({ gems }) => gems),
  );
  const at = () => server.change((player) => readerOf(player).at);
  await expect.poll(() => (server.skip(1000), at())).toBe(script[paidStep]!.choices.find(({ gems }) => gems)!.to);
});

test.each([13, 60])('on level %i a way that costs gems brings more than it costs beyond the free one beside it', (level) => {
  const player = { level } as Player;
  /** In gems, of which the store gives 50 for a dollar. */
  const worth = (end: string) => {
    const prize = endings[end];
    const items = typeof prize === 'function' ? prize(player) : [];
    return getSkuAmount(items, SkuId.GEMS) + (50 * getSkuAmount(items, SkuId.COINS)) / coinsFor(player, 1);
  };
  const { choices } = script[paidStep]!;
  const [free, paid] = [choices.find(({ gems }) => !gems)!, choices.find(({ gems }) => gems)!];
  expect(worth(paid.to) - worth(free.to)).toBeGreaterThan(paid.gems!);
});

test('every way of the story leads to its end, which pays once', async () => {
  const ends = new Set<string>();
  const follow = async (choices: readonly string[]): Promise<void> => {
    const server = new GameServer(storiesStandIn);
    server.change((player) => switchFor(player, { stories: true }));
    const machineId = storyMachine;
    let coins = 0;
    for (const choiceId of choices) {
      server.change((player) => Object.assign(readerOf(player), { wins: 99, flames: 99, unlocked: choiceId }));
      const { state } = await server.ask(StoriesServer.state, { machineId });
      const { stepId } = state!.step!;
      for (let tap = 0; tap < 2; tap++)
        coins += getSkuAmount((await server.ask(StoriesServer.choose, { machineId, stepId, choiceId })).rewards, SkuId.COINS);
    }
    const { at } = server.change((player) => ({ ...readerOf(player) }));
    if (at === 'end') ends.add(`${choices.at(-2)} ${coins > 0}`);
    else for (const { to } of script[at]!.choices) await follow([...choices, to]);
  };
  await follow([]);
  expect([...ends].sort()).toEqual(['hat true', 'kittens true', 'recipe true']);
});
