import { expect, test } from 'vitest';
import { GameServer, startGame } from '../../../framework/testkit.ts';
import { skipTutorial } from '../../../framework/tutorial/progress.ts';
import { albumsStandIn, cardsIn, currentAlbum, giveCards } from '../glim-cards/stand-in.ts';
import { Stickers } from './api.ts';
import { isMilestoneAchieved } from './challenge.ts';
import { stickersModule } from './module.ts';
import { stickersTutorial } from './set-screen.ts';
import { stickersOf, stickersStandIn } from './stand-in.ts';

const challenge = (stickersRequired: number, isPaid: boolean, rewardLocked = false) => ({
  points: 40,
  rewardLocked,
  isSingleMilestone: true,
  milestones: [{ id: 1, stickersRequired, isPaid, rewards: [{ skuId: '77', skuData: {} }] }],
});
test.each([
  ['the added stickers reach it', challenge(50, false), true],
  ['they do not', challenge(51, false), false],
  ['it has been paid before', challenge(50, true), false],
  ['its rewards are locked', challenge(50, false, true), false],
])('a milestone is achieved, if %s', (_, now, isAchieved) => {
  expect(isMilestoneAchieved(now, 10)).toBe(isAchieved);
});

async function play(count: number) {
  const server = new GameServer(albumsStandIn, stickersStandIn);
  const stickers = cardsIn(currentAlbum()).filter(({ type }) => type === 'STICKER');
  server.change((player) => void giveCards(player, stickers.slice(0, count), { triggerType: 'TEST' }));
  const game = await startGame([stickersModule], server);
  await skipTutorial(game.session, stickersTutorial, 'Local');
  return { ...game, server, stickers, paid: () => server.change((player) => stickersOf(player).paid) };
}

test('three stickers win the first prize, once', async () => {
  const { session, tap, paid, settle, tappable } = await play(3);
  const opened = session.ask(Stickers.openActiveSet, 'TEST');
  await tap('okBtn');
  await settle();
  await tap('sceneGCStickersAlbumSet@.object#closeBtn');
  const again = [await opened, paid()];
  const second = session.ask(Stickers.openActiveSet, 'TEST');
  await settle();
  const asks = tappable().filter((name) => name.includes('okBtn'));
  await tap('sceneGCStickersAlbumSet@.object#closeBtn');
  await second;
  expect([again, asks, paid()]).toEqual([[true, [0]], [], [0]]); // prettier-ignore
});

test('a new sticker leads to its set, and another card does not', async () => {
  const { session, tap, see, stickers, tappable } = await play(1);
  await session.ask(Stickers.stickersCame, {
    albumId: currentAlbum(),
    cardIds: [cardsIn(currentAlbum()).find(({ type }) => type === 'SIMPLE')!.id],
  });
  expect(tappable()).toEqual([]);
  void session.ask(Stickers.stickersCame, { albumId: currentAlbum(), cardIds: [stickers[0]!.id] });
  await tap('openSetBtn');
  expect((await see('stickersCountTxt')).text).toBe('1 / 10');
});
