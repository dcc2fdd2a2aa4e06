import { expect, test, vi } from 'vitest';
import { GameServer, isStranger, startGame } from '../../../../framework/testkit.ts';
import { clock } from '../../../../runtime/clock.ts';
import { Refused, Unreachable } from '../../../../runtime/server.ts';
import { userBonusStandIn } from '../../../../store/user-bonuses/stand-in.ts';
import { countOf, giveCards, spareCopies } from '../../glim-cards/collection.stand-in.ts';
import { CraftingServer, type CraftingWheel } from '../../glim-cards/kit/api.ts';
import { glimCardsV2Module } from '../../glim-cards/module.ts';
import { cardsIn, oldAlbum } from '../../glim-cards/seasons.stand-in.ts';
import { albumsStandIn } from '../../glim-cards/stand-in.ts';
import { StarWheel } from '../api.ts';
import { craftingModule } from '../module.ts';
import { starWheelStandIn } from '../stand-in.ts';
import { convertAnglesToSector, tickerAngle } from '../ticker.ts';
import scenes from './crafting.scene.ts';
import { choiceText } from './preview.ts';
import { tabsOf } from './selection.ts';
import { CraftingGameServer } from './server.ts';

const preview = 'sceneCraftingPopupsPreview@.object';
const cards = 'Collectibles/Crafting/Popups/SelectionCards/sceneSelectionCards@.object';
const wheel = 'sceneCraftingMiniGame@.object';
const best = cardsIn(oldAlbum).filter(({ rareness }) => rareness === 5);

/** Aces of five stars count twice: three of them pay for the first wheel. */
async function play(copies = 4) {
  const server = new GameServer(albumsStandIn, starWheelStandIn, userBonusStandIn);
  server.change((player) => {
    player.level = 20;
    for (let i = 0; i < copies; i++) giveCards(player, best.slice(0, 2), { triggerType: 'TEST' });
  });
  const modules = [glimCardsV2Module, { ...craftingModule, when: () => true }];
  const game = await startGame(modules, server, scenes);
  const craft = () => game.session.ask(StarWheel.craft, { collectionId: 1, albumIds: [oldAlbum] });
  const pick = async (times: number) => {
    await game.tap(`${preview}#starsBtnOne`);
    for (let i = 0; i < times; i++) await game.tap('sceneCraftingSelectionSmallCard.object#PlusBtn', 0);
  };
  const held = () => server.change((player) => best.slice(0, 2).map(({ id }) => countOf(player, id)));
  const coins = () => server.change((player) => player.coins);
  return { ...game, server, craft, pick, held, coins };
}

/** They take the first cards. */
const isOutOfOrder = isStranger('untidy');

test.skipIf(isOutOfOrder)('spare cards turn the wheel, which pays once, and the last copy of each card stays', async () => {
  const { craft, pick, tap, tappable, held, coins } = await play();
  const before = coins();
  const crafted = craft();
  await pick(3);
  const more = tappable().filter((one) => one.endsWith('#PlusBtn')); // of the other card
  await tap(`${cards}#goBtn`);
  await tap(`${wheel}#collectBtn`);
  await tap(`${preview}#backBtn`);
  await crafted;
  expect([more.length, held(), coins() > before]).toEqual([1, [1, 4], true]);
});

test.skipIf(isOutOfOrder)('two quick taps on GO spend the cards once', async () => {
  const { server, craft, pick, see, tap, held } = await play();
  void craft();
  await pick(3);
  const go = await see(`${cards}#goBtn`);
  await expect.poll(() => go.enabled).toBe(true);
  for (const press of [go.press!, go.press!]) {
    press.begin();
    press.end();
  }
  await tap(`${wheel}#collectBtn`);
  expect([held(), server.calls.filter((path) => path === CraftingGameServer.play.path).length]).toEqual([[1, 4], 1]);
});

test.skipIf(isOutOfOrder)('a game whose answer is lost is played when the player comes back, and no card is taken twice', async () => {
  const { server, craft, pick, see, tap, settle, held, coins, session, leaveLobby, returnToLobby } = await play();
  const before = coins();
  const send = server.send.bind(server);
  const spy = vi.spyOn(server, 'send').mockImplementation(async (call) => {
    const told = await send(call);
    if (call.path === CraftingGameServer.play.path) throw new Unreachable('The answer is lost');
    return told;
  });
  const crafted = craft();
  await pick(3);
  await tap(`${cards}#goBtn`);
  await tap('sceneGeneralErrorPopup@.object#okBtn');
  spy.mockRestore();
  await tap(`${cards}#albumsBtn`);
  await crafted;
  expect([held(), coins()]).toEqual([[1, 4], before]);

  leaveLobby();
  returnToLobby();
  await see(`${wheel}#collectBtn`);
  await tap(`${wheel}#collectBtn`);
  await settle();
  expect([held(), coins() > before, await session.ask(CraftingGameServer.unfinished)]).toEqual([[1, 4], true, { game: undefined }]);
});

test('a wheel that rests takes no cards', async () => {
  const { server, craft, tap, tappable } = await play();
  server.answer(CraftingServer.wheels.path, () => ({ wheels: [], startTimestampUtc: clock.now() + 3_600_000 }));
  const crafted = craft();
  await tap('sceneGenericPopup@.object#leftBtn');
  await crafted;
  expect(tappable()).toEqual([]);
});

test.each([
  ['the last copy', 4, 2, 'spare copies'],
  ['a negative number', -1, 2, 'spare copies'],
  ['too few stars', 1, 1, 'do not pay'],
])('the server refuses %s', async (_, count, copies, why) => {
  const { session, server } = await play(copies + 1);
  const before = server.change((player) => spareCopies(player, oldAlbum));
  const bet = { collectionId: 1, wheelId: 0, cards: [{ albumId: oldAlbum, id: best[0]!.id, count }] };
  await expect(session.ask(CraftingGameServer.play, bet)).rejects.toThrow(why);
  expect(server.change((player) => spareCopies(player, oldAlbum))).toEqual(before);
});

test.skipIf(isOutOfOrder)('a special card raises the greatest win', async () => {
  const { craft, server, see, tap } = await play();
  const golden = cardsIn(oldAlbum).find(({ type }) => type === 'GOLD')!;
  server.change((player) => giveCards(player, [golden, golden], { triggerType: 'TEST' }));
  void craft();
  await tap(`${preview}#starsBtnOne`);
  const maxWin = async () => Number((await see(`${cards}#maxWinTxt`)).text.replaceAll(',', ''));
  const before = await maxWin();
  await tap('sceneCraftingSelectionSmallCard.object#PlusBtn', 0);
  await expect.poll(maxWin).toBe(Math.round(before * 1.08)); // it has four stars
});

test('each album has a tab, by their ids, and the shiny one comes first', () => {
  expect([tabsOf([3, 1, 4, 2], undefined), tabsOf([3, 1, 2], 2), tabsOf([3, 1], 9)]).toEqual([
    [1, 2, 3, 4],
    [2, 1, 3],
    [1, 3],
  ]);
});

test.each([
  [-10, 20, 1, -20, 'a peg pushes it'],
  [-10, 5, 1, 0, 'between two it springs back'],
  [-25, 20, 2, -28, 'no further than this'],
])('the ticker at %i on a wheel at %i, step %i, goes to %i: %s', (now, angle, step, next) => {
  expect(tickerAngle(now, angle, step)).toBe(next);
});

test('the sector under the pointer changes half a sector before its middle', () => {
  expect([0, 14, 16, 30, 345, 359, 720 + 90].map((angle) => convertAnglesToSector(angle, 12))).toEqual([0, 0, 11, 11, 1, 0, 9]);
});

test.each([
  [0, 'crafting_packs'],
  [3, 'collectibles_CraftingPreview_ChooseCardDynamicText'],
  [12, 'collectibles_CraftingPreview_ChooseCardEveryWedgeText'],
])('a wheel with packs to choose on %i wedges says "%s"', async (amountChoosePackageWedges, text) => {
  const { session } = await startGame([], new GameServer());
  expect(choiceText(session, { isChoosePackageAvailable: true, amountChoosePackageWedges } as CraftingWheel)).toBe(text);
});

test.skipIf(isOutOfOrder)('cards that were given away meanwhile are no longer offered', async () => {
  const { server, craft, pick, tap, see } = await play();
  void craft();
  await pick(3);
  server.answer(CraftingGameServer.play.path, () => {
    throw new Refused('play', 409, 409);
  });
  await tap(`${cards}#goBtn`);
  await tap('sceneGeneralErrorPopup@.object#okBtn');
  expect((await see(`${preview}#availableStarsTxt`)).text).not.toBe('');
});
