import { expect, test, vi } from 'vitest';
import { GameServer, isStranger, startGame } from '../../../framework/testkit.ts';
import { skipTutorial } from '../../../framework/tutorial/progress.ts';
import { SkuId } from '../../../runtime/server/kinds.ts';
import { wallet } from '../../../runtime/wallet.ts';
import type { Manner } from '../../../stand-in/stranger.ts';
import { days, minutes } from '../../../stand-in/time.ts';
import { heldBonuses } from '../../../store/user-bonuses/stand-in.ts';
import { giveCards } from '../glim-cards/collection.stand-in.ts';
import { cardsIn, currentAlbum, stickerSetOf } from '../glim-cards/seasons.stand-in.ts';
import { albumsStandIn } from '../glim-cards/stand-in.ts';
import { Stickers } from './api.ts';
import { isMilestoneAchieved, loadActiveSet } from './challenge.ts';
import { stickersModule } from './module.ts';
import { StickersMilestoneServer, StickersServer } from './server.ts';
import { stickersTutorial } from './set-screen.ts';
import { stickersOf, stickersStandIn } from './stand-in.ts';

const challenge = (stickersRequired: number, isPaid: boolean, rewardLocked = false) => ({
  points: 40,
  rewardLocked,
  isSingleMilestone: true,
  milestones: [{ id: 1, stickersRequired, isPaid, paysItself: false, rewards: [{ skuId: '77', skuData: {} }] }],
});
test.each([
  ['the added stickers reach it', challenge(50, false), true],
  ['they do not', challenge(51, false), false],
  ['it has been paid before', challenge(50, true), false],
  ['its rewards are locked', challenge(50, false, true), false],
])('a milestone is achieved, if %s', (_, now, isAchieved) => {
  expect(isMilestoneAchieved(now, 10)).toBe(isAchieved);
});

async function play(count: number, ...manners: readonly Manner[]) {
  const server = new GameServer(albumsStandIn, stickersStandIn);
  server.manners = [...server.manners, ...manners];
  const stickers = cardsIn(currentAlbum()).filter(({ type }) => type === 'STICKER');
  server.change((player) => void giveCards(player, stickers.slice(0, count), { triggerType: 'TEST' }));
  const game = await startGame([stickersModule], server);
  await skipTutorial(game.session, stickersTutorial, 'Local');
  return { ...game, server, stickers, paid: () => server.change((player) => stickersOf(player).paid) };
}

const prizes = (tappable: () => string[]) => tappable().filter((name) => name.includes('okBtn'));

/** A server that doesn't tell what is paid pays by itself. */
const paysItself = isStranger('terse');

test.skipIf(paysItself)('three stickers win the first prize, once, and copies count, too', async () => {
  const { session, server, stickers, tap, paid, settle, tappable } = await play(2);
  await settle();
  const early = prizes(tappable);
  server.change((player) => void giveCards(player, stickers.slice(0, 1), { triggerType: 'TEST' }));
  const came = session.ask(Stickers.stickersCame, { albumId: currentAlbum(), cardIds: [] });
  await tap('okBtn');
  await came;
  const opened = session.ask(Stickers.openActiveSet, 'TEST');
  await settle();
  const late = prizes(tappable);
  await tap('sceneGCStickersAlbumSet@.object#closeBtn');
  expect([early, late, await opened, paid()]).toEqual([[], [], true, [0]]);
});

test.skipIf(paysItself)('what was reached beside the reels is paid in the lobby, also when the set has ended meanwhile', async () => {
  const { server, stickers, tap, leaveLobby, returnToLobby, settle, tappable } = await play(0);
  await settle();
  leaveLobby();
  const coins = () => server.change((player) => player.coins);
  server.change((player) => void giveCards(player, stickers.slice(0, 3), { triggerType: 'SPIN' }));
  server.skip(days(14));
  const [before, beside] = [coins(), prizes(tappable)];
  returnToLobby();
  await tap('okBtn');
  await expect.poll(coins).toBeGreaterThan(before);
  await settle();
  expect([beside, prizes(tappable)]).toEqual([[], []]);
});

test('what nobody has collected for a whole set waits in the inbox', () => {
  const server = new GameServer(albumsStandIn, stickersStandIn);
  const stickers = cardsIn(currentAlbum()).filter(({ type }) => type === 'STICKER');
  server.change((player) => void giveCards(player, stickers.slice(0, 3), { triggerType: 'TEST' }));
  const held = () => server.change((player) => (stickersOf(player), heldBonuses(player, 'PROMOTION').length));
  server.skip(days(14));
  const asLast = held();
  server.skip(days(14));
  const forgotten = held();
  server.skip(days(14));
  expect([asLast, forgotten, held()]).toEqual([0, 1, 1]);
});

test('where the server pays by itself, each prize is shown once', async () => {
  const { session, server, tap, settle, tappable } = await play(0);
  const collected = vi.fn<() => unknown>();
  server.answer(StickersMilestoneServer.collect.path, collected);
  server.answer(StickersMilestoneServer.progress.path, () => ({
    points: 4,
    milestones: [{ id: 1, stickersRequired: 3, rewards: [{ skuId: SkuId.GEMS, skuData: { amount: 5 } }] }],
  }));
  const came = () => session.ask(Stickers.stickersCame, { albumId: currentAlbum(), cardIds: [] });
  const first = came();
  await tap('okBtn');
  await first;
  await came();
  await settle();
  expect([prizes(tappable), collected.mock.calls]).toEqual([[], []]);
});

const end = Date.UTC(2040, 0, 1);
test.each([
  ['which ends', { finishingTimeTicks: end }, end],
  ['without an end', {}, undefined],
])('a set %s runs', async (_, told, expected) => {
  const { session, server, settle } = await play(0);
  await settle();
  server.answer(StickersServer.activeSet.path, () => ({
    groupId: 1,
    albumId: currentAlbum(),
    setId: stickerSetOf(currentAlbum()),
    ...told,
  }));
  server.skip(minutes(1)); // what is known is old
  expect((await loadActiveSet(session))?.expireTime).toBe(expected);
});

test('what a sticker pays stands in the balance at once, also where no answer tells that', async () => {
  const { session, server, stickers, settle } = await play(0, 'balanceless');
  await settle();
  const coins = server.change((player) => (giveCards(player, stickers.slice(0, 1), { triggerType: 'TEST' }), player.coins));
  void session.ask(Stickers.stickersCame, { albumId: currentAlbum(), cardIds: [] });
  await expect.poll(() => session.get(wallet).shown).toBe(coins);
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
