import { expect, test } from 'vitest';
import { GameServer, startGame } from '../../../framework/testkit.ts';
import { cardHistoryStandIn } from '../gallery/stand-in.ts';
import { GlimCards } from '../glim-cards/api.ts';
import { giveCards } from '../glim-cards/collection.stand-in.ts';
import { recentCardsCount } from '../glim-cards/history.ts';
import { resolveTutorialType } from '../glim-cards/kit/api.ts';
import { glimCardsV2Module } from '../glim-cards/module.ts';
import { cardsIn, currentAlbum, oldAlbum } from '../glim-cards/seasons.stand-in.ts';
import { CollectiblesServer } from '../glim-cards/server.ts';
import { albumsStandIn } from '../glim-cards/stand-in.ts';
import { AlbumMenu } from './api.ts';
import { albumArchiveModule, albumMenuModule } from './module.ts';

test.each([
  [12, 12],
  ['12', 12],
  ['many', 0],
  [undefined, 0],
])('a history of %s has %i cards', (answer, count) => {
  expect(recentCardsCount(answer)).toBe(count);
});

test('the menu leads to the latest cards and to albums that are over', async () => {
  const server = new GameServer(albumsStandIn, cardHistoryStandIn);
  server.change((player) => {
    giveCards(player, cardsIn(oldAlbum).slice(0, 3), { triggerType: 'TEST' });
    giveCards(player, cardsIn(currentAlbum()).slice(0, 1), { triggerType: 'TEST' });
  });
  const { session, tap, see, settle } = await startGame([albumMenuModule], server);
  void session.ask(AlbumMenu.open, { albumId: currentAlbum() });
  await settle();
  await tap('historyBtn');
  const newest = (await see('cardTxt')).text;
  await tap('sceneCardsHistory@.object#closeBtn');
  await tap('archiveBtn');
  expect(newest).not.toBe('');
  await expect.poll(async () => (await see('archiveCountTxt')).text).toBe('3 / 50');
});

const visitArchive = (server: GameServer) => startGame([glimCardsV2Module, { ...albumArchiveModule, when: () => true }], server);

test('an album that only the archive knows opens from there', async () => {
  const server = new GameServer(albumsStandIn);
  const { session, tap, see } = await visitArchive(server);
  const { name } = await server.ask(CollectiblesServer.config, { albumId: currentAlbum() - 1, iteration: -1 });
  void session.ask(GlimCards.showAlbumsArchive, {});
  await tap('archiveBtn', 0);
  await expect.poll(async () => (await see('sceneGCAlbum@.object#albumNameTxt')).text).toBe(name);
});

test('an album that still runs is in no archive, also where the server does not call it open', async () => {
  const server = new GameServer(albumsStandIn);
  server.answer('common/brief', () => ({ albums: [{ id: 60, state: 'STARTED', millisecondsToClose: 1e6 }] }));
  server.answer('albums/archive', () => ({ albums: [] }));
  const { session } = await visitArchive(server);
  expect(await session.ask(GlimCards.hasArchivedAlbums)).toBe(false);
});

test('newer albums explain each round by itself, older ones the album once', async () => {
  const { session } = await startGame([], new GameServer(albumsStandIn));
  const types = [60, 49].map((id) => resolveTutorialType(session, { id, iteration: 2 }));
  expect(types).toEqual(['collectiblesAlbum_60_2', 'collectiblesAlbum49']);
});
