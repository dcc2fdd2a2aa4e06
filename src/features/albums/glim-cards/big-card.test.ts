import { expect, test } from 'vitest';
import { GameServer, startGame } from '../../../framework/testkit.ts';
import { answer } from '../../../runtime/bus.ts';
import { days } from '../../../stand-in/time.ts';
import { userBonusStandIn } from '../../../store/user-bonuses/stand-in.ts';
import { GiftCoupons } from '../../social/gifts/api.ts';
import { giveCards } from './collection.stand-in.ts';
import { GlimCards } from './contract.ts';
import { glimCardsV2Module } from './module.ts';
import { giveChoice } from './packs.stand-in.ts';
import { cardsIn, currentAlbum, hasShinyVersion, oldAlbum } from './seasons.stand-in.ts';
import { albumsStandIn } from './stand-in.ts';

const scene = 'sceneSimpleBigCard.object';

async function open(copies: number, place: number, left = 1) {
  const server = new GameServer(albumsStandIn, userBonusStandIn);
  const card = cardsIn(oldAlbum)[place]!;
  server.change((player) => void giveCards(player, Array<typeof card>(copies).fill(card), { triggerType: 'TEST' }));
  const game = await startGame([glimCardsV2Module], server);
  const sent: string[] = [];
  answer(GiftCoupons, {
    showSendPopup: async (_, { giftKind, card }) => sent.push(`${giftKind} ${card?.id}`),
    getSendingAvailability: async () => left,
  })(game.session);
  const closed = game.session.ask(GlimCards.showCardInfo, { albumId: oldAlbum, cardId: card.id });
  await game.see(`${scene}#nameTxt`);
  const state = async (id: string) => ((await game.see(`${scene}#${id}`)) as unknown as { state: string }).state;
  return { ...game, card, closed, sent, state };
}

test.each([
  { copies: 2, place: 0, left: 1, tip: undefined, why: 'a spare copy goes to a friend' },
  { copies: 1, place: 0, left: 1, tip: 'ShowDailyLimit', why: 'nobody gives away their only one' },
  { copies: 2, place: 0, left: 0, tip: 'ShowDailyLimit', why: 'all gifts of the day are sent' },
  { copies: 2, place: 9, left: 1, tip: 'ShowRareCard', why: 'an ace stays with whoever has found it' },
])('of $copies copies: $why', async ({ copies, place, left, tip }) => {
  const { tap, card, closed, sent, state } = await open(copies, place, left);
  await tap(`${scene}#sendBtn`);
  if (tip) await expect.poll(() => state('tooltipContainer')).toBe(tip);
  else await closed;
  expect(sent).toEqual(tip ? [] : [`GLIM_CARDS ${card.id}`]);
});

test('a card that the player has turns to its story and back, a missing one to the ways to get it', async () => {
  const mine = await open(1, 0);
  const seen: string[] = [];
  for (let i = 0; i < 2; i++) {
    await mine.tap(`${scene}#infoBtn`);
    seen.push(await mine.state('bigCardContainer'));
  }
  const missing = await open(0, 0);
  for (let i = 0; i < 5; i++) {
    await missing.tap(`${scene}#howToBtn`);
    seen.push(await missing.state('bigCardContainer'));
  }
  expect(seen).toEqual(['ShowInformation', 'ShowBigIcon', 'ShowPacks', 'ShowFriends', 'ShowClan', 'ShowBigIconDis', 'ShowPacks']);
  expect(mine.told.filter((event) => event.includes('BIG_CARD'))).toHaveLength(1);
});

test('the arrow back from the first card, which is still fading, leads nowhere', async () => {
  const { tap, see } = await open(1, 0);
  const name = async () => (await see(`${scene}#nameTxt`)).text;
  const first = await name();
  await tap(`${scene}#arrowBtnNextCard`);
  await expect.poll(name).not.toBe(first);
  await tap(`${scene}#arrowBtnBackCard`);
  (await see(`${scene}#arrowBtnBackCard`)).press!.tapped.emit();
  await expect.poll(name).toBe(first);
});

test('once its season is over, a spare card can’t go to a friend any more', async () => {
  const server = new GameServer(albumsStandIn);
  const card = cardsIn(currentAlbum())[0]!;
  server.change((player) => void giveCards(player, [card, card], { triggerType: 'TEST' }));
  const { session, see, tap, settle } = await startGame([glimCardsV2Module], server);
  answer(GiftCoupons, { showSendPopup: async () => 0 })(session);
  const isOffered = async () => {
    const closed = session.ask(GlimCards.showCardInfo, { albumId: card.albumId, cardId: card.id });
    await see('sceneGCBigCardInfo.object#nameTxt');
    await settle();
    const { visible } = await see('sceneGCBigCardInfo.object#sendBtn');
    await tap('sceneGCBigCardInfo.object#closeBtn');
    await closed;
    return visible;
  };
  const during = await isOffered();
  server.skip(days(56));
  expect([during, await isOffered()]).toEqual([true, false]);
});

test('a pack that the player has chosen comes once, and its cards are shown', async () => {
  const server = new GameServer(albumsStandIn, userBonusStandIn);
  server.change((player) => void giveChoice(player));
  const { session, tap, see } = await startGame([glimCardsV2Module], server);
  session.start((host) => host.ask(GlimCards.open, { source: 'TEST', postAction: 'CHOOSE_PACKAGE' }));
  await tap('allStarSpringBtn');
  await see('sceneGCAlbum@.object#titleTxt');
  await see('okBtn'); // an ace has a scene of its own
  expect(server.calls.filter((path) => path.includes('packages/choose/')).length).toBe(2);
});

test('after a missing ace, the other missing cards still tell how to get them', async () => {
  const { tap, see, settle } = await open(0, 9);
  const isShown = async () => (await see(`${scene}#howToBtn`)).visible;
  await settle();
  await tap(`${scene}#arrowBtnBackCard`);
  await expect.poll(isShown).toBe(true);
});

test('a tap turns a card that also comes on foil', async () => {
  const server = new GameServer(albumsStandIn);
  const card = cardsIn(currentAlbum()).find(hasShinyVersion)!;
  server.change((player) => void giveCards(player, [card, { ...card, isShiny: true }], { triggerType: 'TEST' }));
  const { session, see, tap } = await startGame([glimCardsV2Module], server);
  void session.ask(GlimCards.showCardInfo, { albumId: card.albumId, cardId: card.id });
  const gleam = async () => ((await see('gleam')) as unknown as { state: string }).state;
  await see('sceneGCBigCardInfo.object#turnBtn');
  await expect.poll(gleam).toBe('SHINY');
  await tap('sceneGCBigCardInfo.object#turnBtn');
  await expect.poll(gleam).not.toBe('SHINY');
});
