import { expect, test } from 'vitest';
import { SceneNode } from '../../../engine/nodes/node.ts';
import { GameServer, isStranger, startGame } from '../../../framework/testkit.ts';
import { type Album, loadAlbum } from '../glim-cards/api.ts';
import { giveCards } from '../glim-cards/collection.stand-in.ts';
import { cardsIn, oldAlbum } from '../glim-cards/seasons.stand-in.ts';
import { albumsStandIn } from '../glim-cards/stand-in.ts';
import { AlbumSetsPopup } from './album-sets.ts';
import { cardHistoryStandIn } from './stand-in.ts';

/** They look at the first sets. */
const isOutOfOrder = isStranger('untidy');

test.skipIf(isOutOfOrder)('an old album has the prizes and latest cards at hand', async () => {
  const server = new GameServer(albumsStandIn, cardHistoryStandIn);
  server.change((player) => void giveCards(player, cardsIn(oldAlbum).slice(0, 1), { triggerType: 'TEST' }));
  const { session, see, tap } = await startGame([], server);
  const album = await loadAlbum(session, oldAlbum);
  session.start((host) => host.show(AlbumSetsPopup, { album, reload: async () => album }));
  await tap('prizesBtn');
  expect((await see('albumTxt')).text).toBe(album.name);
  await tap('scenePrizes@.object#closeBtn');
  await tap('historyBtn');
  expect((await see('cardTxt')).text).toBe(album.sets[0]!.cards[0]!.name);
});

test.skipIf(isOutOfOrder)('a set tells how much more it pays, until it is full', async () => {
  const server = new GameServer(albumsStandIn, cardHistoryStandIn);
  server.change((player) => void giveCards(player, cardsIn(oldAlbum).slice(0, 10), { triggerType: 'TEST' }));
  const { session, screen, see, settle } = await startGame([], server);
  const album: Album = await loadAlbum(session, oldAlbum);
  const sets = album.sets.map((set, i) => ({ ...set, setBenefitPercent: i < 2 ? 15 : 0 }));
  session.start((host) => host.show(AlbumSetsPopup, { album: { ...album, sets }, reload: async () => album }));
  await see('PercentTxt');
  await settle();
  expect(screen.game.screen.all(SceneNode).filter(({ id }) => id === 'PercentTxt')).toHaveLength(1);
});
