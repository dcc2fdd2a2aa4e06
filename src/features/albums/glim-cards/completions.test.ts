import { expect, test, vi } from 'vitest';
import { GameServer, startGame } from '../../../framework/testkit.ts';
import { Refused } from '../../../runtime/server.ts';
import { userBonusStandIn } from '../../../store/user-bonuses/stand-in.ts';
import { glimCardsV2Module } from './module.ts';
import { albumsStandIn, cardsIn, currentAlbum, giveCards, sendCards } from './stand-in.ts';

const setPopup = 'sceneFinishSet@.object#checkBtn';
/** All cards of the first sets but their last ones. */
const nearlyFull = (sets: number) => cardsIn(currentAlbum()).filter((_, i) => i < sets * 10 && i % 10 !== 9);

async function play(given: (server: GameServer) => unknown) {
  const server = new GameServer({ ...albumsStandIn, ...userBonusStandIn });
  server.change((player) => (player.level = 20));
  given(server);
  const game = await startGame([glimCardsV2Module], server);
  const coins = () => server.change((player) => player.coins);
  return { ...game, server, coins };
}

test('the last card of a set pays once the player collects, and what they have not seen waits in the lobby', async () => {
  const { server, coins, tap, see, settle, tappable, leaveLobby, returnToLobby } = await play((one) =>
    one.change((player) => giveCards(player, nearlyFull(1), { triggerType: 'TEST' })),
  );
  const before = coins();
  server.change((player) => sendCards(player, cardsIn(currentAlbum()).slice(9, 10), 'MISSION'));
  await tap('sceneOpenedPackPopup@.object#closeBtn');
  await see(setPopup);
  const unpaid = coins() - before;
  leaveLobby();
  returnToLobby();
  await tap(setPopup);
  await settle();
  const paid = coins() - before;
  returnToLobby();
  await settle();
  expect([unpaid, paid > 0, coins() - before, tappable()]).toEqual([0, true, paid, []]);
});

test('sets that are finished together share a popup, and each is paid', async () => {
  const { server, coins, tap, settle, tappable } = await play((one) =>
    one.change((player) => giveCards(player, nearlyFull(2), { triggerType: 'TEST' })),
  );
  const before = coins();
  const cards = cardsIn(currentAlbum());
  server.change((player) => sendCards(player, [cards[9]!, cards[19]!], 'MISSION'));
  await tap('sceneOpenedPackPopup@.object#closeBtn');
  await tap(setPopup);
  await settle();
  const stake = coins() - before;
  expect([stake > 0, tappable()]).toEqual([true, []]);
});

test('a prize that cannot be collected is safe, and comes again', async () => {
  const { server, coins, tap, settle, returnToLobby } = await play((one) =>
    one.change((player) => giveCards(player, nearlyFull(1), { triggerType: 'TEST' })),
  );
  const before = coins();
  const send = server.send.bind(server);
  const refusing = vi
    .spyOn(server, 'send')
    .mockImplementation((call) => (call.path.endsWith('collect') ? Promise.reject(new Refused('collect', 500, 500)) : send(call)));
  server.change((player) => sendCards(player, cardsIn(currentAlbum()).slice(9, 10), 'MISSION'));
  await tap('sceneOpenedPackPopup@.object#closeBtn');
  await tap(setPopup);
  await tap('sceneGeneralErrorPopup@.object#okBtn');
  const unpaid = coins() - before;
  refusing.mockRestore();
  await settle();
  returnToLobby();
  await tap(setPopup);
  await settle();
  expect([unpaid, coins() > before]).toEqual([0, true]);
});
