import { expect, test } from 'vitest';
import { GameServer, startGame } from '../../../framework/testkit.ts';
import { Refused } from '../../../runtime/server.ts';
import { LoggedIn } from '../../../stand-in/events.ts';
import { days } from '../../../stand-in/time.ts';
import { getCoinsAmount } from '../../../store/rewards/api.ts';
import { heldBonuses } from '../../../store/user-bonuses/stand-in.ts';
import { AceMachine } from '../ace-machine/api.ts';
import { aceMachineModule } from '../ace-machine/module.ts';
import { aceMachineStandIn, aceSpinsOf } from '../ace-machine/stand-in.ts';
import { giveCards } from '../glim-cards/collection.stand-in.ts';
import { cardsIn, currentAlbum } from '../glim-cards/seasons.stand-in.ts';
import { albumsStandIn } from '../glim-cards/stand-in.ts';
import { AceChallenge } from './api.ts';
import { buildState, calculateAceChallengeProgress } from './challenge.ts';
import { aceChallengeModule } from './module.ts';
import { AceChallengeServer } from './server.ts';
import { acesOf, aceChallengeStandIn } from './stand-in.ts';

const challenge = (currentCards: number, ...cards: number[]) =>
  buildState({
    milestoneConfiguration: {
      totalCards: 40,
      currentCards,
      milestones: cards.map((cardsRequired, i) => ({
        cardsRequired,
        spins: 5,
        prizes: i ? [{ prizeData: { amount: 3 } }, { prizeData: { amount: 4 } }] : [],
      })),
    },
  });

test.each([
  [0, 0, 1],
  [5, 1 / 6, 1],
  [10, 1 / 3, 2],
  [25, 0.75, 3],
  [40, 1, 3],
  [100, 1, 3],
])('%i aces are %f of the way, and the player is at milestone %i', (aces, progress, milestone) => {
  const state = challenge(aces, 10, 20, 40);
  expect(calculateAceChallengeProgress(state)).toBeCloseTo(progress);
  expect(state.aceChallengeCurrentMilestone).toBe(milestone);
});

test('milestones may come in any order', () => {
  expect(challenge(25, 40, 10, 20).rewards.map(({ cards }) => cards)).toEqual([10, 20, 40]);
});

test('a challenge without milestones is no way at all, and one without prizes pays no coins', () => {
  expect([calculateAceChallengeProgress(challenge(3)), challenge(3, 5, 9).rewards.map(({ rewardCoins }) => rewardCoins)]).toEqual([
    0,
    [0, 7],
  ]);
});

test('a milestone is celebrated and paid once, and leads to the machine', async () => {
  const server = new GameServer(albumsStandIn, aceMachineStandIn, aceChallengeStandIn);
  const ace = cardsIn(currentAlbum()).find(({ type }) => type === 'ACE')!;
  const give = (count: number) =>
    server.change(
      (player) =>
        void giveCards(
          player,
          Array.from({ length: count }, () => ace),
          { triggerType: 'TEST' },
        ),
    );
  const held = () => server.change((player) => [player.coins, aceSpinsOf(player).spins] as const);
  give(1);
  const { session, tap, settle, tappable } = await startGame([aceChallengeModule, aceMachineModule], server);
  const show = () => session.ask(AceChallenge.show, { albumId: currentAlbum(), newAces: 1 });
  await show(); // nothing is reached yet
  const quiet = tappable().length;
  give(1);
  const [coins, spins] = held();
  const shown = show();
  await settle();
  await tap('keepPlayingBtn');
  await shown;
  const after = held();
  const again = session.ask(AceChallenge.show, { albumId: currentAlbum() });
  await settle();
  await tap('closeBtn');
  await again;
  expect([quiet, after[0] > coins, after[1] - spins, held()]).toEqual([0, true, 5, after]);
});

test('all milestones are celebrated once, in the lobby, and more aces bring no other', async () => {
  const server = new GameServer(albumsStandIn, aceMachineStandIn, aceChallengeStandIn);
  const ace = cardsIn(currentAlbum()).find(({ type }) => type === 'ACE')!;
  const give = (count: number) =>
    server.change(
      (player) =>
        void giveCards(
          player,
          Array.from({ length: count }, () => ace),
          { triggerType: 'SPIN' },
        ),
    );
  const { session, tap, settle, tappable, leaveLobby, returnToLobby } = await startGame([aceChallengeModule, aceMachineModule], server);
  leaveLobby();
  give(30);
  await settle();
  const beside = tappable();
  returnToLobby();
  await expect.poll(() => server.change((player) => acesOf(player).paid[currentAlbum()])).toBe(4);
  await settle();
  await tap('keepPlayingBtn');
  await settle();
  give(1);
  await session.ask(AceChallenge.show, { albumId: currentAlbum(), newAces: 1 });
  expect([beside, tappable()]).toEqual([[], []]);
});

test('what aces have reached is paid once, also when their album has ended before anybody has celebrated it', () => {
  const server = new GameServer(aceChallengeStandIn);
  const ace = cardsIn(currentAlbum()).find(({ type }) => type === 'ACE')!;
  const now = () =>
    server.change((player) => [aceSpinsOf(player).spins, heldBonuses(player, 'PROMOTION').map(({ items }) => getCoinsAmount(items) > 0)]);
  server.change((player) => void giveCards(player, [ace, ace], { triggerType: 'SPIN' }));
  server.raise(LoggedIn, undefined);
  const before = now();
  server.skip(days(56));
  for (let day = 0; day < 2; day++) server.raise(LoggedIn, undefined);
  expect([before, now()]).toEqual([
    [10, []],
    [15, [true]],
  ]);
});

test('spins that are won above the machine are played there, and all ways to it lead back to the one that is open', async () => {
  const server = new GameServer(albumsStandIn, aceMachineStandIn, aceChallengeStandIn);
  const ace = cardsIn(currentAlbum()).find(({ type }) => type === 'ACE')!;
  const spins = () => server.change((player) => aceSpinsOf(player).spins);
  const { session, see, tap, settle, tappable } = await startGame([aceChallengeModule, aceMachineModule], server);
  void session.ask(AceMachine.open, {});
  const left = async () => (await see('sceneAceMachine.object#spinsTxt')).text;
  const before = await left();
  server.change((player) => {
    giveCards(player, [ace, ace], { triggerType: 'TEST' });
    aceSpinsOf(player).spins = 0; // those that came with the aces themselves are played
  });
  await tap('sceneAceMachine.object#aceChallengeBtn');
  await expect.poll(spins).toBe(5);
  await tap('acesBtn');
  await tap('machineBtn');
  await expect.poll(left).toBe('5');
  await settle();
  const machines = tappable().filter((name) => name.includes('aceChallengeBtn')).length;
  await tap('sceneAceMachine.object#spinBtn');
  await expect.poll(spins).toBe(4);
  expect([before, machines]).toEqual(['0', 1]);
});

test('where the server pays by itself, a milestone is celebrated once all the same', async () => {
  const server = new GameServer(albumsStandIn, aceMachineStandIn, aceChallengeStandIn);
  const ace = cardsIn(currentAlbum()).find(({ type }) => type === 'ACE')!;
  server.change((player) => void giveCards(player, [ace, ace], { triggerType: 'TEST' }));
  server.answer(AceChallengeServer.collect.path, () => {
    throw new Refused(AceChallengeServer.collect.path, 404, 0);
  });
  const { session, tap, settle, tappable } = await startGame([aceChallengeModule, aceMachineModule], server);
  const show = () => session.ask(AceChallenge.show, { albumId: currentAlbum(), newAces: 1 });
  const shown = show();
  await settle();
  await tap('keepPlayingBtn');
  await shown;
  await show();
  expect(tappable()).toEqual([]);
});
