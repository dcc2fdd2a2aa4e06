/*
 * Runs the bar icons in a test session and reads the lobby's list of icons to see what they show.
 * The tests themselves answer for the cards, the factory and the hero games, and so decide which
 * of them are there and when they come. The cases cover the sum in the badge, a source that comes
 * late, and the lock that stays until the first packs can be had.
 */
import { expect, test } from 'vitest';
import { GameServer, startGame } from '../../../framework/testkit.ts';
import { barIcons } from '../../../lobby/bottom-bar/bar-icon.ts';
import { HeroGames } from '../../../minigames/hero-games/api.ts';
import { answer, IEventBusService } from '../../../runtime/bus.ts';
import { clock } from '../../../runtime/clock.ts';
import { segments } from '../../../runtime/server/flags.ts';
import { wallet } from '../../../runtime/wallet.ts';
import { unlockFeatures } from '../../../store/unlock/api.ts';
import { AlbumFactory } from '../../albums/album-factory/api.ts';
import { GlimCards } from '../../albums/glim-cards/api.ts';
import { wheelOfStarsModule } from '../../albums/star-wheel/module.ts';
import { barIcons as iconsModule } from './module.ts';

test("the album's icon is there while the albums are, and counts all that waits in them", async () => {
  const { session } = await startGame([iconsModule], new GameServer());
  // The answers belong to a child of the session, so ending it takes them away together while the
  // session and its list of icons go on.
  const albums = session.child();
  const shown = () => session.get(barIcons).value.map(({ state }) => state.value);
  const cooling = (ms: number) => ({ activatable: false, inCooldown: true, activationTime: clock.now() + ms });
  // One cool-down ended a millisecond ago and counts as playable, the other has an hour to go and
  // doesn't, so the hero games add 1.
  answer(HeroGames, { getState: () => [cooling(-1), cooling(3_600_000)] })(albums);
  answer(AlbumFactory, { getInfo: () => ({ readyCount: 10 }) })(albums);
  answer(GlimCards, {
    open() {},
    summary: () => ({ albumId: 51, unopenedPacks: 100, isUnpackCardPackFeatureEnabled: true }),
    getWildCardsCount: () => 1000,
  })(albums);
  // That is 1 hero game, 10 rewards of the factory, 100 packs and 1000 wild cards. Each source has
  // its own digit, so a wrong sum shows which one is missing. No album has been opened yet, which
  // makes this one new.
  await expect.poll(shown).toMatchObject([{ badge: 1111, isNew: true }]);
  albums.end();
  expect(shown()).toEqual([]);
});

test("the album's icon also counts what a feature has that starts later", async () => {
  const { session } = await startGame([iconsModule], new GameServer());
  const haveStarted = session.get(IEventBusService).beginStart();
  const summary = { albumId: 51, unopenedPacks: 100, isUnpackCardPackFeatureEnabled: true };
  answer(GlimCards, { open() {}, summary: () => summary, getWildCardsCount: () => 0 })(session);
  const badge = () => session.get(barIcons).value.map(({ state }) => state.value.badge);
  await expect.poll(badge).toEqual([100]);
  // The factory begins to answer after the badge has shown 100, so the icon must notice it without
  // being built anew: 100 + 10 = 110.
  answer(AlbumFactory, { getInfo: () => ({ readyCount: 10 }) })(session);
  haveStarted();
  await expect.poll(badge).toEqual([110]);
});

test('album and wheel show a lock until the first packs come, and stay away without albums', async () => {
  const server = new GameServer();
  // Sets the unlock level of the albums to 12, the level that the wallet hears of at the end.
  server.answer('features', () => ({ features: [{ feature: String(segments.COLLECTIBLES), unlockLevelId: 12 }] }));
  const { session, settle } = await startGame([iconsModule, wheelOfStarsModule], server);
  await session.get(unlockFeatures).initUnlockFeaturesData();
  const icons = () => session.get(barIcons).value.map(({ icon, state }) => `${icon}${state.value.locked === undefined ? '' : ' locked'}`);
  await settle();
  expect(icons()).toEqual([]);
  // Without a summary there is no album to show, but the cards are answered for, and that is
  // enough for the icon to appear.
  answer(GlimCards, { open() {}, summary: () => undefined })(session);
  await expect.poll(() => icons().sort()).toEqual(['GLIM_CARDS locked', 'STAR_WHEEL locked']);
  session.get(wallet).hear({ balance: 0, level: 12, progress: 0, changes: 99 });
  // Read without polling: the lock has to be gone as soon as the wallet has heard of level 12.
  expect(icons().sort()).toEqual(['GLIM_CARDS', 'STAR_WHEEL']);
});
