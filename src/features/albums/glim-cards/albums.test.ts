import { expect, test } from 'vitest';
import { GameServer, startGame } from '../../../framework/testkit.ts';
import { sum } from '../../../runtime/numbers.ts';
import { reader } from '../../../runtime/record.ts';
import { Refused } from '../../../runtime/server.ts';
import { SkuId } from '../../../runtime/server/kinds.ts';
import { grant, item } from '../../../stand-in/inventory.ts';
import { read } from '../../../stand-in/testkit.ts';
import { days } from '../../../stand-in/time.ts';
import { activeAlbum, type Album, albumInfoOf, albumOf, cardsOf, GlimCards, loadAlbum } from './api.ts';
import { albumsOf, giveCards, sendCards } from './collection.stand-in.ts';
import { glimCardsModule, glimCardsV2Module } from './module.ts';
import { giveChoice, givePackage } from './packs.stand-in.ts';
import { cardsIn, currentAlbum, oldAlbum } from './seasons.stand-in.ts';
import { AlbumConfig, AlbumData, AlbumState, CardHistoryServer, CollectiblesServer } from './server.ts';
import { albumsStandIn } from './stand-in.ts';

async function play(level = 20) {
  const server = new GameServer(albumsStandIn);
  server.change((player) => (player.level = level));
  const game = await startGame([{ ...glimCardsModule, when: () => true }, glimCardsV2Module], server);
  return { ...game, server };
}
const copies = (album: Album) => sum(cardsOf(album).map(({ count }) => count));

test('albums and the length of their history stand unwrapped in the answers of the card storage', async () => {
  const { albums } = await read(CollectiblesServer.brief, {}, { albums: [{ id: 24 }] });
  expect([albums.map(({ id }) => id), await read(CardHistoryServer.count, {}, Object(12))]).toEqual([[24], 12]);
});

test('every card that the server grants is in the album, whichever way it came', async () => {
  const { session, server } = await play(1);
  server.change((player) => {
    const five = { totalCount: 5, topCard: { count: 2, rareness: 4 } };
    grant(player, [item(SkuId.GLIM_CARDS, five), item(SkuId.GLIM_CARDS, 1), item(SkuId.SHINY_CARD, 2), item(SkuId.CARD_PACK, 2)]);
    givePackage(player, 'SHINY', 'TEST');
  });
  const { packages } = await session.ask(CollectiblesServer.packages);
  const { cards } = await session.ask(CollectiblesServer.reveal, { packageIds: packages.map(({ id }) => id) });
  server.skip(5000); // what the lobby has read before is old by now
  expect([cards.length, copies(await loadAlbum(session, currentAlbum()))]).toEqual([3 + 3 + 1, 8 + 7]);
});

test('the next album has its name before it begins, also where the server refuses what the player has of it', async () => {
  const { session, server } = await play();
  server.answer(CollectiblesServer.state.path, () => {
    throw new Refused('state', 404, 404);
  });
  const next = await loadAlbum(session, currentAlbum() + 1);
  expect([next.name !== '', copies(next)]).toEqual([true, 0]);
  await expect(loadAlbum(session, currentAlbum())).rejects.toThrow(Refused);
});

test('a pack whose answer was lost gives the same cards again, and only once', async () => {
  const { session, server } = await play();
  server.change((player) => givePackage(player, 'GOLD', 'TEST'));
  const { packages } = await session.ask(CollectiblesServer.packages);
  const packageIds = packages.map(({ id }) => id);
  const first = await session.ask(CollectiblesServer.reveal, { packageIds });
  const again = await session.ask(CollectiblesServer.reveal, { packageIds });
  expect(again).toEqual(first);
  server.skip(5000);
  expect(copies(await loadAlbum(session, currentAlbum()))).toBe(5);
});

test('the last card of a set pays it once, and the last of the album pays that, too', () => {
  const server = new GameServer(albumsStandIn);
  const log = server.change((player) => {
    const coins = () => player.coins;
    const all = cardsIn(oldAlbum);
    return [all.slice(0, 9), [all[9]!], [all[9]!], all.slice(10)].map((cards) => {
      const before = coins();
      const receipts = giveCards(player, cards, { triggerType: 'TEST' });
      const finished = receipts.flatMap((one) => [one.completedSetMilestoneId ?? [], one.completedAlbumMilestoneId ?? []].flat());
      return [finished.join(), coins() > before];
    });
  });
  expect(log).toEqual([
    ['', false],
    ['1101', true],
    ['', false],
    ['1102,1103,1104,1105,1', true],
  ]);
});

test('a full set pays once more when all of its cards on foil have come', () => {
  const server = new GameServer(albumsStandIn);
  const all = cardsIn(currentAlbum());
  const set = all.filter(({ setId }) => setId === all.find(({ type }) => type === 'ACE')!.setId);
  const foil = set.filter(({ rareness }) => rareness >= 4).map((card) => ({ ...card, isShiny: true }));
  const paid = server.change((player) =>
    [set, foil.slice(1), foil, foil].map(
      (cards) => giveCards(player, cards, { triggerType: 'TEST' }).filter((one) => one.completedSetMilestoneId !== undefined).length,
    ),
  );
  expect(paid).toEqual([1, 0, 1, 0]);
});

test('a friend gets spare copies only, and nobody gives away their last one', async () => {
  const server = new GameServer(albumsStandIn);
  const friend = new GameServer(server);
  const [card] = cardsIn(currentAlbum());
  server.change((player) => sendCards(player, [card!, card!, card!], 'TEST'));
  const give = (count: number) =>
    server.ask(CollectiblesServer.give, { friendId: String(friend.row.id), cards: [{ id: card!.id, count }] }).then(
      ({ isGiven }) => isGiven,
      () => 'refused',
    );
  const outcomes = [await give(3), await give(-1), await give(2), await give(1)];
  const countOf = (one: GameServer) => one.change((player) => albumsOf(player).rounds[currentAlbum()]![0]!.cards[card!.id]!.count);
  expect([outcomes, countOf(server), countOf(friend)]).toEqual([['refused', 'refused', true, 'refused'], 1, 2]);
});

test('a new season brings a new album, and the old one stays with its cards', async () => {
  const { session, server, settle } = await play();
  await settle();
  const last = currentAlbum();
  server.change((player) => sendCards(player, cardsIn(last).slice(0, 3), 'TEST'));
  server.skip(days(56));
  const summary = await session.ask(GlimCards.summary);
  expect([summary?.albumId, copies(await loadAlbum(session, last)), await session.ask(GlimCards.getCollectionByAlbum, last)]).toEqual([
    last + 1,
    3,
    2,
  ]);
});

test('when a season ends, everybody hears which album comes next', async () => {
  const { session, server, settle } = await play();
  const heard: number[] = [];
  session.on(GlimCards.currentAlbumChanged, ({ albumId }) => void heard.push(albumId));
  await settle();
  const last = currentAlbum();
  server.skip(days(56));
  await expect.poll(() => heard.at(-1)).toBe(last + 1);
});

test('of the spare cards, those that friends may have are offered and drawn', async () => {
  const { session, screen, server } = await play();
  const [common, , , , , , , , , rare] = cardsIn(currentAlbum());
  server.change((player) => sendCards(player, [common!, common!, common!, rare!, rare!], 'TEST'));
  server.skip(5000);
  const offered = await session.ask(GlimCards.cardsToGive);
  const drawn = await session.ask(GlimCards.drawCard, { into: screen, card: offered[0]! });
  expect([offered, drawn?.isDisposed]).toEqual([[{ albumId: currentAlbum(), id: common!.id, duplicatesCount: 2 }], false]);
});

test('a pack that the player may choose is offered once a visit, also where both generations of albums run', async () => {
  const { session, server, settle, returnToLobby } = await play();
  await settle();
  server.change((player) => void giveChoice(player));
  let offers = 0;
  session.on(GlimCards.choosePackage, () => void offers++);
  returnToLobby();
  await expect.poll(() => offers).toBe(1);
  await settle();
  expect(offers).toBe(1);
});

test.each([
  ['taps the albums while there is none', {}, []],
  ['wants one that there isn’t', { albumId: 12 }, [{ id: 60, state: 'OPENED' }]],
])('who %s is told so', async (_, wanted, albums) => {
  const server = new GameServer(albumsStandIn);
  server.answer('common/brief', () => ({ albums }));
  const { session, tap, tappable } = await startGame([glimCardsV2Module], server);
  const opened = session.ask(GlimCards.open, { source: 'TEST', ...wanted });
  await tap('sceneGeneralErrorPopup@.object#okBtn');
  await opened;
  expect(tappable()).toEqual([]);
});

test.each([
  ['STARTED, OPENED', ['STARTED', 'OPENED']],
  [3, ['STARTED', 'OPENED']],
  [['OPENED'], ['OPENED']],
  ['ARCHIVED', []],
  [undefined, []],
])('the state %j of an album', (state, flags) => expect(reader(AlbumData)({ id: 1, state }).state).toEqual(flags));

test('where the server calls no album open, the newest with time left is collected', () => {
  const albums = [{ id: 50 }, { id: 51, millisecondsToClose: 9 }, { id: 52, millisecondsToClose: 9, state: 'UPCOMING' }];
  expect(activeAlbum(albums.map((one) => albumInfoOf(reader(AlbumData)(one))))?.id).toBe(51);
});

test('pictures and colours are understood as other servers write them', () => {
  const cards = [0xffbe1c, 'ffbe1c', '#ffbe1c', 'gold'].map((frameColor, id) => ({ id, frameColor }));
  const told = { id: 1, backgroundAndCoverUrlTemplate: 'cover/{0}', sets: [{ id: 2, imageUrlTemplate: 'set/{0}', cards }] };
  const { backgroundAndCoverUrl, sets } = reader(AlbumConfig)(told);
  expect([backgroundAndCoverUrl, sets[0]!.imageUrl, sets[0]!.cards.map(({ frameColor }) => frameColor)]).toEqual([
    'cover/{0}',
    'set/{0}',
    ['#ffbe1c', '#ffbe1c', '#ffbe1c', ''],
  ]);
});

test.each([
  ['all cards is full', [1, 2], {}, true],
  ['a gap is not', [1], {}, false],
  ['a gap is full all the same where the server says so', [1], { isFirstMilestoneCompleted: true }, true],
])('an album with %s', (_, held, told, isFull) => {
  const config = reader(AlbumConfig)({ id: 60, sets: [{ id: 1, cards: [{ id: 1 }, { id: 2 }] }] });
  const state = reader(AlbumState)({ cards: held.map((id) => ({ id, count: 1 })), ...told });
  expect(albumOf(config, state).isFirstMilestoneCompleted).toBe(isFull);
});
