import { expect, test } from 'vitest';
import { GameServer, startGame } from '../../../framework/testkit.ts';
import { Unreachable } from '../../../runtime/server.ts';
import { userBonusStandIn } from '../../../store/user-bonuses/stand-in.ts';
import { giveCards, sendCards } from './collection.stand-in.ts';
import { GlimCards } from './contract.ts';
import { glimCardsV2Module, shinySetsModule } from './module.ts';
import { cardsIn, currentAlbum } from './seasons.stand-in.ts';
import { CollectiblesServer } from './server.ts';
import { albumsStandIn } from './stand-in.ts';

test('a shiny set opens once, and whoever asks meanwhile waits for the same screen', async () => {
  const server = new GameServer(albumsStandIn);
  server.change((player) => (player.level = 20));
  const { session, see, tap, settle, tappable } = await startGame([glimCardsV2Module, shinySetsModule], server);
  const shiny = cardsIn(currentAlbum()).filter(({ type }) => type === 'SHINY');
  server.change((player) => giveCards(player, shiny.slice(0, 1), { triggerType: 'TEST' }));
  await see('sceneUnlockShinySets@.object#okBtn');
  let isOver = false;
  const asked = session.ask(GlimCards.playShinySets).then(() => (isOver = true));
  await settle();
  const before = [isOver, tappable().filter((name) => name.endsWith('okBtn')).length];
  await tap('sceneUnlockShinySets@.object#closeBtn');
  await asked;
  server.change((player) => giveCards(player, shiny.slice(1), { triggerType: 'TEST' }));
  await session.ask(GlimCards.playShinySets);
  await settle();
  expect([before, tappable().filter((name) => name.includes('Shiny'))]).toEqual([[false, 1], []]);
});

test('cards that come while a shiny set opens are shown above the album to which it leads, with what they finish', async () => {
  const server = new GameServer({ ...albumsStandIn, ...userBonusStandIn });
  server.change((player) => (player.level = 20));
  const { see, tap } = await startGame([glimCardsV2Module, shinySetsModule], server);
  const cards = cardsIn(currentAlbum());
  server.change((player) => giveCards(player, [...cards.slice(0, 9), ...cards.slice(-1)], { triggerType: 'TEST' }));
  await see('sceneUnlockShinySets@.object#okBtn');
  server.change((player) => sendCards(player, cards.slice(9, 10), 'MISSION'));
  await tap('sceneUnlockShinySets@.object#okBtn');
  await see('sceneGCAlbum@.object#titleTxt');
  await tap('sceneOpenedPackPopup@.object#okBtn');
  expect(await see('sceneFinishSet@.object#checkBtn')).toBeDefined();
});

test('a shiny set is shown although the albums can’t be read anew just then', async () => {
  const server = new GameServer(albumsStandIn);
  server.change((player) => (player.level = 20));
  const { see } = await startGame([glimCardsV2Module, shinySetsModule], server);
  server.answer(CollectiblesServer.brief.path, () => {
    throw new Unreachable('nobody answers');
  });
  server.change((player) => giveCards(player, [cardsIn(currentAlbum()).find(({ type }) => type === 'SHINY')!], { triggerType: 'TEST' }));
  expect(await see('sceneUnlockShinySets@.object#okBtn')).toBeDefined();
});

test('shiny sets that the server tells by their ids alone have their names from their albums', async () => {
  const server = new GameServer(albumsStandIn);
  const { see, say, leaveLobby, returnToLobby } = await startGame([glimCardsV2Module, shinySetsModule], server);
  leaveLobby();
  const names: string[] = [];
  for (const albumId of [currentAlbum(), currentAlbum() - 1]) {
    const { sets } = await server.ask(CollectiblesServer.config, { albumId, iteration: -1 });
    const { id, name } = sets[0]!;
    names.push(name.toUpperCase());
    say('collectibles.storage.shinySetsUnlocked', { albumId, sets: [{ id }] });
  }
  returnToLobby();
  const name = async (row: number) => (await see('sceneShinySetItem.object#nameTxt', row)).text;
  await expect.poll(() => Promise.all([name(0), name(1)])).toEqual(names);
});
