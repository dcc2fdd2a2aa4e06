import { expect, test, vi } from 'vitest';
import { IFeatureProvider, startModule } from '../../../framework/feature.ts';
import { GameServer, isStranger, startGame } from '../../../framework/testkit.ts';
import { RemoteTutorials, skipTutorial } from '../../../framework/tutorial/progress.ts';
import { DynamicAssetsServer } from '../../../runtime/assets/dynamic-assets.ts';
import { answer } from '../../../runtime/bus.ts';
import { clock } from '../../../runtime/clock.ts';
import { Unreachable } from '../../../runtime/server.ts';
import { segments } from '../../../runtime/server/flags.ts';
import { words } from '../../../runtime/words.ts';
import { days } from '../../../stand-in/time.ts';
import { userBonusStandIn } from '../../../store/user-bonuses/stand-in.ts';
import { type AlbumInfo, GlimCards } from '../glim-cards/api.ts';
import { cardHistoryOf, giveCards } from '../glim-cards/collection.stand-in.ts';
import { CraftingServer, refreshAlbums } from '../glim-cards/kit/api.ts';
import { glimCardsV2Module } from '../glim-cards/module.ts';
import { givePackage } from '../glim-cards/packs.stand-in.ts';
import { cardsIn, currentAlbum, oldAlbum } from '../glim-cards/seasons.stand-in.ts';
import { albumsStandIn } from '../glim-cards/stand-in.ts';
import { type CraftingAlbums, StarWheel } from '../star-wheel/api.ts';
import { initialIndex } from './collection.ts';
import { packTutorial } from './features-panel.ts';
import { albumGalleryModule } from './module.ts';
import { cardHistoryStandIn } from './stand-in.ts';

const item = 'sceneGalleryAlbumItem.object';
const gallery = 'sceneGalleryPopup@.object';
const content = 'sceneGalleryContent@.object';

async function start() {
  const server = new GameServer(albumsStandIn, cardHistoryStandIn, userBonusStandIn);
  server.change((player) => {
    player.level = 20;
    giveCards(player, cardsIn(oldAlbum).slice(0, 4), { triggerType: 'TEST' });
    giveCards(player, cardsIn(currentAlbum()).slice(3, 15), { triggerType: 'MISSION' });
  });
  const game = await startGame([], server);
  const flags = game.session.get(IFeatureProvider);
  vi.spyOn(flags, 'isSegmentIdEnabled').mockImplementation((segment) => segment !== segments.COLLECTIBLES_HIDDEN_MODE);
  for (const module of [glimCardsV2Module, albumGalleryModule]) await startModule(game.session, module);
  return { ...game, server };
}

/** They know where each album stands. */
const isOutOfOrder = isStranger('untidy');

test.skipIf(isOutOfOrder)('the lobby leads to all albums, and from an album back to them with what has changed meanwhile', async () => {
  const { session, server, see, tap, tappable, settle } = await start();
  const closed = session.ask(GlimCards.open, { source: 'LOBBY' });
  const progress = async (place: number) => (await see(`${item}#albumProgressTxt`, place)).text;
  expect([await progress(0), await progress(-1)]).toEqual(['4/50', '12/100']); // the one in the middle is in front

  await tap(`${item}#albumBtn`);
  await see('sceneGCAlbum@.object#titleTxt');
  server.change((player) => void giveCards(player, cardsIn(currentAlbum()).slice(20, 21), { triggerType: 'TEST' }));
  await tap('sceneGCAlbum@.object#closeBtn');
  await expect.poll(() => progress(-1)).toBe('13/100');
  await tap(`${gallery}#closeBtn`);
  await closed;
  await settle();
  expect(tappable()).toEqual([]);
});

test('arrows stop at the first and last album, and only the album that closes has a countdown', async () => {
  const { session, see, tap, tappable, settle } = await start();
  session.start((host) => host.ask(GlimCards.openGallery, { source: 'TEST' }));
  await see(`${item}#albumProgressTxt`);
  const look = async () => {
    await settle();
    const arrows = tappable()
      .filter((name) => /#(left|right)Btn$/.test(name))
      .map((name) => name.replace(/.*#/, ''));
    return [...arrows, ((await see(`${content}#countdownClanAlbum`)) as unknown as { state: string }).state];
  };
  const seen = [await look()];
  await tap(`${content}#leftBtn`);
  seen.push(await look());
  await tap(`${content}#rightBtn`);
  await settle();
  await tap(`${content}#rightBtn`);
  seen.push(await look());
  expect(seen).toEqual([
    ['leftBtn', 'rightBtn', 'ShowCountdownClanAlbum'],
    ['rightBtn', 'HideCountdownClanAlbum'],
    ['leftBtn', 'HideCountdownClanAlbum'],
  ]);
});

test.skipIf(isOutOfOrder)('the album in the middle is the one that is explained', async () => {
  const { session, server, see, tap, settle } = await start();
  session.start((host) => host.ask(GlimCards.openGallery, { source: 'TEST' }));
  await see(`${item}#albumProgressTxt`);
  await tap(`${content}#leftBtn`);
  await settle();
  const sent = vi.spyOn(server, 'send');
  await tap(`${content}#tutorialBtn`);
  await expect.poll(() => JSON.stringify(sent.mock.calls)).toContain(`"AlbumTutorial_${oldAlbum}"`);
});

test('without the pictures of their tutorial the albums open all the same, and it is offered again', async () => {
  const { session, server, see } = await start();
  const processStep = vi.fn<() => void>();
  answer(RemoteTutorials, { hasTutorial: () => true, processStep })(session);
  server.answer(DynamicAssetsServer.read.path, () => {
    throw new Unreachable('nobody is there');
  });
  session.start((host) => host.ask(GlimCards.openGallery, { source: 'TEST' }));
  await see(`${item}#albumProgressTxt`);
  expect(processStep).not.toHaveBeenCalled();
});

test('whoever has filled the album unseen is told what comes next, and needs no other introduction', async () => {
  const { session, server, see } = await start();
  const processStep = vi.fn<() => void>();
  answer(RemoteTutorials, { hasTutorial: () => true, processStep })(session);
  server.change((player) => void giveCards(player, cardsIn(currentAlbum()), { triggerType: 'TEST' }));
  await refreshAlbums(session, [{ albumId: currentAlbum() }]);
  session.start((host) => host.ask(GlimCards.openGallery, { source: 'TEST' }));
  expect((await see('bubbleTxt')).text).toBe(words(session, 'fusion_gallery_1'));
  expect(processStep).toHaveBeenCalledOnce();
});

test('all features stand on a page of their own, in place of the albums', async () => {
  const { session, server, tap, see, tappable, settle } = await start();
  await skipTutorial(session, packTutorial, 'Local');
  server.change((player) => givePackage(player, 'GOLD', 'TEST'));
  await refreshAlbums(session, []);
  session.start((host) => host.ask(GlimCards.openGallery, { source: 'TEST' }));
  await see(`${item}#albumProgressTxt`);
  const places = () => ['#albumBtn', '#albumFeatureBtn'].map((button) => tappable().some((name) => name.endsWith(button)));
  await settle();
  const seen = [places()];
  for (const toggle of ['Features', 'Albums']) {
    await tap(`show${toggle}Btn`);
    await settle();
    seen.push(places());
  }
  expect(seen).toEqual([
    [true, false],
    [false, true],
    [true, false],
  ]);
});

test('when a season ends the gallery has one album more', async () => {
  const { session, server, see } = await start();
  session.start((host) => host.ask(GlimCards.openGallery, { source: 'TEST' }));
  await see(`${item}#albumProgressTxt`);
  server.skip(days(56));
  await expect.poll(async () => (await see(`${item}#albumProgressTxt`)).text).toBe('0/100');
});

test('new cards are counted until the player has looked at the history', async () => {
  const { session, server, see, tap } = await start();
  session.start((host) => host.ask(GlimCards.openGallery, { source: 'TEST' }));
  const unseen = () => server.change((player) => cardHistoryOf(player).unseen);
  expect(unseen()).toBe(16);
  await tap('historyBtn');
  await see('sceneHistoryItem.object#cardTxt');
  await tap('sceneCardsHistory@.object#closeBtn');
  await expect.poll(unseen).toBe(0);
});

test('the star wheel gets the old albums that the player has begun', async () => {
  const { session, see, tap } = await start();
  const crafted: CraftingAlbums[] = [];
  answer(StarWheel, { craft: async (_, albums) => void crafted.push(albums) })(session);
  session.start((host) => host.ask(GlimCards.openGallery, { source: 'TEST' }));
  await see(`${item}#albumProgressTxt`);
  await tap('logoBtn');
  expect(crafted).toEqual([{ collectionId: 1, albumIds: [oldAlbum] }]);
});

test('an invitation to the star wheel leads no further than to its countdown while the wheel rests', async () => {
  const { session, server, see, settle } = await start();
  const craft = vi.fn<() => void>();
  answer(StarWheel, { craft })(session);
  server.answer(CraftingServer.wheels.path, () => ({ wheels: [], startTimestampUtc: clock.now() + 3_600_000 }));
  session.start((host) => host.ask(GlimCards.openGallery, { source: 'TEST', postAction: 'OPEN_CRAFTING_PREVIEW_POPUP' }));
  await expect.poll(async () => (await see('craftTimerTxt')).text).not.toBe('');
  await settle();
  expect(craft).not.toHaveBeenCalled();
});

test.each<[AlbumInfo['state'][], number, string]>([
  [[['STARTED'], ['STARTED', 'OPENED'], ['UPCOMING']], 1, 'the one that is collected'],
  [[['STARTED'], ['STARTED'], ['UPCOMING']], 1, 'between two seasons the last one'],
  [[['UPCOMING'], ['UPCOMING']], 0, 'before the first season the next one'],
])('of %j the gallery opens at %i: %s', (states, index) => {
  expect(initialIndex(states.map((state) => ({ state })))).toBe(index);
});
