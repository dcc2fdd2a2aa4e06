import { expect, test, vi } from 'vitest';
import { holdInterruptions } from '../../../framework/screen/interrupt.ts';
import { GameServer } from '../../../framework/testkit.ts';
import { Unreachable } from '../../../runtime/server.ts';
import { userBonusStandIn } from '../../../store/user-bonuses/stand-in.ts';
import { found } from '../../clans/clans/clans.stand-in.ts';
import { clanGame, clanServer } from '../../clans/clans/testkit.ts';
import { wallModule } from '../../clans/wall/module.ts';
import { WallServer } from '../../clans/wall/server.ts';
import { wallStandIn } from '../../clans/wall/stand-in.ts';
import { wallOf } from '../../clans/wall/wall.stand-in.ts';
import { cardsOf, GlimCards, loadAlbum } from '../glim-cards/api.ts';
import { countOf, giveCards } from '../glim-cards/collection.stand-in.ts';
import { glimCardsV2Module } from '../glim-cards/module.ts';
import { cardsIn, clanSetOf, currentAlbum } from '../glim-cards/seasons.stand-in.ts';
import { albumsStandIn } from '../glim-cards/stand-in.ts';
import { clanCardsModule } from './module.ts';
import { findForClan } from './stand-in.ts';

const ofClan = cardsIn(currentAlbum()).filter(({ setId }) => setId === clanSetOf(currentAlbum()));
const world = () => clanServer(albumsStandIn, wallStandIn);
const visit = (server = world()) => clanGame(server, [], wallModule, glimCardsV2Module, clanCardsModule);

test('what one member finds of the clan’s set, the others get, and they can say thanks for it', async () => {
  const server = world();
  const bo = new GameServer(server);
  const clanId = server.change((player) => found({ name: 'Owls' }, player, { id: bo.row.id }).id);
  const ann = await visit(server);
  const face = bo.change((player) => {
    giveCards(player, [ofClan[0]!], { triggerType: 'TEST' });
    return player.avatar;
  });

  expect((await ann.see('sceneContributor.object#nameTxt')).text).toBe(bo.change(({ name }) => name));
  vi.spyOn(console, 'error').mockReturnValue();
  server.failOnce(WallServer.sendStatus.path);
  await ann.tap('thanksBtn');
  await ann.tap('thanksBtn'); // the wall has not heard it
  await expect.poll(() => server.change(() => wallOf(clanId).lines.map(({ assetId }) => assetId))).toContain('wall_cardThanks');
  await ann.tap('sceneClansCardsReceived@.object#closeBtn');
  const card = cardsOf(await loadAlbum(ann.session, currentAlbum())).find(({ id }) => id === ofClan[0]!.id);
  expect(card).toMatchObject({ count: 1, contributorIconUrl: face });
});

test('members find only what the player lacks, and all of it is shown at once', async () => {
  const { server, see, tap, settle, tappable } = await visit();
  const counts = server.change((player) => {
    found({ name: 'Owls' }, player, { id: 7 });
    giveCards(player, ofClan.slice(0, 8), { triggerType: 'TEST' });
    findForClan(player, 1);
    findForClan(player, 5);
    return ofClan.map(({ id }) => countOf(player, id));
  });
  expect(counts).toEqual(ofClan.map(() => 1));
  const names = [await see('sceneSimpleSmallCard.object#nameTxt', 0), await see('sceneSimpleSmallCard.object#nameTxt', 1)];
  expect(new Set(names.map(({ text }) => text)).size).toBe(2);
  await tap('sceneClansCardsReceived@.object#closeBtn');
  await settle();
  expect(tappable().filter((name) => name.includes('sceneClansCardsReceived'))).toEqual([]);
});

test('cards of the clan whose album cannot be reached are shown when the player comes elsewhere', async () => {
  const server = world();
  server.change((player) => found({ name: 'Owls' }, player, { id: 7 }));
  let isDown = true;
  const send = server.send.bind(server);
  vi.spyOn(server, 'send').mockImplementation((call) =>
    isDown && call.path.endsWith('config') ? Promise.reject(new Unreachable('down')) : send(call),
  );
  const { see, settle, tappable, leaveLobby, told } = await visit(server);
  server.change((player) => findForClan(player, 1));
  await expect.poll(() => told).toContain('COLLECTIBLES_CLANS_CARDS_RECEIVED_TRIGGER');
  await settle();
  expect(tappable().filter((name) => name.includes('sceneClansCardsReceived'))).toEqual([]);
  isDown = false;
  leaveLobby();
  await see('sceneClansCardsReceived@.object#clanCardsTxt');
});

const finished = 'sceneFinishSet@.object#checkBtn';
/** All but one card of the clan's set, whose prize waits until the player has seen it full. */
async function nearlyFull() {
  const server = clanServer({ ...albumsStandIn, ...userBonusStandIn }, wallStandIn);
  server.change((player) => {
    found({ name: 'Owls' }, player, { id: 7 });
    giveCards(player, ofClan.slice(0, 9), { triggerType: 'TEST' });
  });
  return visit(server);
}

test('the card with which the clan has filled its set is shown before the prize, also when the player comes back to both', async () => {
  const { server, session, tap, see, told, leaveLobby, returnToLobby, settle, tappable } = await nearlyFull();
  const free = holdInterruptions(session);
  leaveLobby();
  server.change((player) => findForClan(player, 1));
  returnToLobby();
  await settle();
  free();
  await see('sceneClansCardsReceived@.object#clanCardsTxt');
  expect(tappable()).not.toContainEqual(expect.stringContaining('sceneFinishSet'));
  await tap('sceneClansCardsReceived@.object#closeBtn');
  await tap(finished);
  await settle();
  expect([tappable(), told.filter((name) => name.includes('RESTORED'))]).toEqual([[], []]);
});

test('a card of the clan that comes while the album is open is shown above it, and leads to its page', async () => {
  const { server, session, tap, see } = await nearlyFull();
  void session.ask(GlimCards.open, { source: 'TEST' });
  await tap('sceneGCAlbumSetItem.object#setBtn', 1);
  server.change((player) => findForClan(player, 1));
  await tap('sceneClansCardsReceived@.object#toAlbumBtn');
  await tap(finished);
  await expect.poll(async () => (await see('sceneGCAlbum@.object#progressTxt')).text).toBe('10 / 10');
});
