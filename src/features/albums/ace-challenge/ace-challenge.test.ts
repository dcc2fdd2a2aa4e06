import { expect, test } from 'vitest';
import { GameServer, startGame } from '../../../framework/testkit.ts';
import { aceMachineModule } from '../ace-machine/module.ts';
import { aceMachineStandIn, aceSpinsOf } from '../ace-machine/stand-in.ts';
import { albumsStandIn, cardsIn, currentAlbum, giveCards } from '../glim-cards/stand-in.ts';
import { AceChallenge } from './api.ts';
import { buildState, calculateAceChallengeProgress } from './challenge.ts';
import { aceChallengeModule } from './module.ts';
import { acesOf, aceChallengeStandIn } from './stand-in.ts';

const challenge = (currentCards: number, ...cards: number[]) =>
  buildState({
    milestoneConfiguration: {
      totalCards: 40,
      currentCards,
      milestones: cards.map((cardsRequired, i) => ({ cardsRequired, spins: 5, prizes: i ? [{ prizeData: { amount: 3 } }, { prizeData: { amount: 4 } }] : [] })), // prettier-ignore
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
  const give = (count: number) => server.change((player) => void giveCards(player, Array.from({ length: count }, () => ace), { triggerType: 'SPIN' })); // prettier-ignore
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
