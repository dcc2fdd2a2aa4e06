import { expect, test } from 'vitest';
import { GameServer, startGame } from '../../../framework/testkit.ts';
import { Refused } from '../../../runtime/server.ts';
import { switchFor } from '../../../stand-in/flags.ts';
import { GlimCards, knownAlbums } from '../glim-cards/api.ts';
import { giveCards, spareCopies } from '../glim-cards/collection.stand-in.ts';
import { glimCardsV2Module } from '../glim-cards/module.ts';
import { cardsIn, currentAlbum } from '../glim-cards/seasons.stand-in.ts';
import { albumsStandIn } from '../glim-cards/stand-in.ts';
import { AlbumRecompletion } from './api.ts';
import { albumRecompletionModule } from './module.ts';
import { RecompletionServer } from './server.ts';
import { recompletionStandIn } from './stand-in.ts';

async function play(copies: number, cards = cardsIn(currentAlbum())) {
  const server = new GameServer({ ...albumsStandIn, ...recompletionStandIn });
  server.change((player) => {
    player.level = 20;
    switchFor(player, { albumRecompletion: true, albumRecompletionV2: true });
    for (let i = 0; i < copies; i++) giveCards(player, cards, { triggerType: 'TEST' });
  });
  const game = await startGame([glimCardsV2Module, albumRecompletionModule], server);
  const spares = () => server.change((player) => spareCopies(player, currentAlbum()));
  return { ...game, server, spares, coins: () => server.change((player) => player.coins) };
}

test('spare cards become coins, and one of each stays', async () => {
  const { session, tap, spares, coins } = await play(3, cardsIn(currentAlbum()).slice(0, 8));
  const before = [await session.ask(AlbumRecompletion.getConversionInfo), coins()] as const;
  const traded = session.ask(AlbumRecompletion.startConversion);
  await tap('sceneConversion@.object#allBtn');
  await tap('sceneSimpleSmallCard.object#cardIconBtn', 0); // this one is for a friend
  await tap('sceneConversion@.object#tradeBtn');
  expect([before[0].duplicatesCount, await traded, spares().map(({ count }) => count), coins() > before[1]]).toEqual([16, true, [2], true]);
});

test.each([
  ['more than the spare ones', 3],
  ['none', 0],
  ['a negative number', -1],
])('nobody can trade %s', async (_, count) => {
  const cards = cardsIn(currentAlbum()).slice(0, 1);
  const { session, spares, coins } = await play(3, cards);
  const before = [spares(), coins()];
  const asked = session.ask(RecompletionServer.convert, { albumId: currentAlbum(), cards: [{ id: cards[0]!.id, count }] });
  await expect(asked).rejects.toThrow('spare copies');
  expect([spares(), coins()]).toEqual(before);
});

test('a full album begins anew after the player has said so, and pays for its spare cards', async () => {
  const { session, tap, coins } = await play(2);
  const before = coins();
  const open = () => session.ask(AlbumRecompletion.open, { source: 'DEFAULT' });
  const declined = open();
  await tap('sceneRecompletion@.object#closeBtn');
  await declined;
  const unpaid = coins() - before;
  const begun = open();
  await tap('sceneRecompletion@.object#beginBtn');
  await tap('sceneNewRound@.object#okBtn');
  await begun;
  const album = (await session.ask(knownAlbums)).find(({ id }) => id === currentAlbum());
  expect([unpaid, coins() > before, album?.iteration, album?.uniqueCardsCollected]).toEqual([0, true, 2, 0]);
  expect((await session.ask(GlimCards.getAbsentCards)).length).toBe(100);
});

test('an album with a gap cannot begin anew', async () => {
  const { session, tap, tappable } = await play(1, cardsIn(currentAlbum()).slice(1));
  const opened = session.ask(AlbumRecompletion.open, { source: 'DEFAULT' });
  await tap('sceneGeneralErrorPopup@.object#okBtn');
  await opened;
  expect(tappable()).toEqual([]);
});

test('who trades spare cards while the server refuses is told so, and keeps them', async () => {
  const { session, server, tap, spares } = await play(2, cardsIn(currentAlbum()).slice(0, 12));
  server.answer('duplicates/convert', () => {
    throw new Refused('convert', 409, 409);
  });
  const traded = session.ask(AlbumRecompletion.startConversion);
  await tap('sceneConversion@.object#allBtn');
  await tap('sceneConversion@.object#tradeBtn');
  await tap('sceneGeneralErrorPopup@.object#okBtn');
  expect([await traded, spares().length]).toEqual([false, 12]);
});

test('a server that names neither album nor round means the one that the player collects', async () => {
  const { session, server, see } = await play(2);
  server.answer(RecompletionServer.duplicates.path, () => ({ isAvailable: true, coinsPerStar: 5 }));
  server.answer(RecompletionServer.offer.path, () => ({ spares: 100, coins: 5000 }));
  const { duplicatesCount } = await session.ask(AlbumRecompletion.getConversionInfo);
  void session.ask(AlbumRecompletion.open, { source: 'DEFAULT' });
  expect([duplicatesCount, (await see('sceneRecompletion@.object#roundTxt')).text]).toEqual([100, '2']);
});
