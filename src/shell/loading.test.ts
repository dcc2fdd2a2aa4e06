/*
 * Plays the loading screen against a page that notes when the game has started and when its splash
 * leaves. Faked timers decide how long the player has waited, and frames are drawn by hand, so a
 * test can bring the lobby early, late or at once. The last test turns to the operators' splash
 * picture and what the device remembers of it between starts.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { Game } from '../engine/game/game.ts';
import { LoadingEvents } from '../framework/app/loading-events.ts';
import { IFeatureProvider } from '../framework/feature.ts';
import { GenericErrorPopup } from '../framework/popups/generic-error.ts';
import { Screen } from '../framework/screen/screen.ts';
import { GameServer, startGame } from '../framework/testkit.ts';
import { provide } from '../runtime/inject.ts';
import { IAppSettingsProvider, settingsInMemory } from '../runtime/settings.ts';
import { operators, picture } from '../stand-in/operators.ts';
import { hasOwnSplash, rememberSplash } from './dynamic-splash.ts';
import { LoadingScreen } from './loading.ts';

// Only these two are faked. Time for them stands still until a test moves it on, while promises
// settle as usual.
beforeEach(() => void vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] }));
afterEach(() => void vi.useRealTimers());

/** The game behind a page's splash, with what the page has heard. */
async function begin() {
  const game = await startGame([], new GameServer());
  const drawn = game.session.get(Game);
  // Loads no content, so that the progress stays where it is.
  drawn.content.start = async () => {};
  const heard: string[] = [];
  const screen = new LoadingScreen(game.session, {
    started: () => heard.push('started'),
    splash: { leave: () => heard.push('splash leaves') },
  });
  // Draws a frame of 16 before it looks, and does so again until the log matches. The whole log is
  // compared, so order and repeats count too.
  const hears = (...all: string[]) => expect.poll(() => (drawn.frame(16), heard)).toEqual(all);
  return { ...game, screen, heard, hears };
}

test('the page hears of the start and loses its splash also when the lobby is there at once', async () => {
  const { screen, heard } = await begin();
  // Nothing is awaited before or after, so both calls must have been made by the time `dispose`
  // returns.
  screen.dispose();
  expect(heard).toEqual(['started', 'splash leaves']);
});

test('who waits for long sees how far it is', async () => {
  const { see, hears } = await begin();
  await hears('started');
  // With no lobby in sight, this wait brings up the progress, and the splash makes room for it.
  await vi.advanceTimersByTimeAsync(2000);
  expect((await see('percentTxt')).text).toBe('0%');
  await hears('started', 'splash leaves');
});

test('a lobby that comes soon takes the place of the splash', async () => {
  const { screen, heard, hears, session } = await begin();
  await hears('started');
  await screen.leave();
  expect(heard).toEqual(['started', 'splash leaves']);
  // The same two seconds that bring up the progress for a waiting player must add nothing once the
  // screen has left.
  await vi.advanceTimersByTimeAsync(2000);
  expect(session.get(Screen).errors.view.children).toEqual([]);
});

test('the splash hides neither a message nor the size of a download', async () => {
  const told = await begin();
  // The clock is not moved here, so the text appears because of the signal and not because of a
  // long wait.
  told.session.get(LoadingEvents).showDownloadSize.emit(12);
  expect((await told.see('statusTxt')).text).toBe('loading_size');
  // A fresh game, because the message has to be tried on a splash of its own.
  const asked = await begin();
  asked.session.start((me) => me.at(me.get(Screen).errors).show(GenericErrorPopup));
  await asked.see('progress');
  await asked.hears('started', 'splash leaves');
});

test('a download can be cancelled for as long as that is possible', async () => {
  const { session, see } = await begin();
  const { showDownloadSize, showDownloadCancel, disableCancelDownloading } = session.get(LoadingEvents);
  showDownloadSize.emit(12);
  // The order matters: both signals go to the same screen, and the second takes back what the
  // first has allowed.
  for (const [told, canCancel] of [
    [showDownloadCancel, true],
    [disableCancelDownloading, false],
  ] as const) {
    told.emit();
    // Looks repeatedly, since the button may follow the signal a little later.
    await expect.poll(async () => (await see('cancelBtn')).visible).toBe(canCancel);
  }
});

test("the operators' picture waits for the next start, and goes with its season", async () => {
  operators({
    config: { preloader: { preloader_image_asset_id: 'winter' } },
    assets: { winter: [picture('imageUrl', 'https://example.com/snow.webp')] },
  });
  const { session } = await startGame([], new GameServer());
  const device = new Map<string, string | undefined>();
  // `hasOwnSplash` answers `false` where no settings provider is found. One map serves both
  // rounds, as a device keeps its notes from one start to the next.
  session.scope.add(provide(IAppSettingsProvider, () => settingsInMemory(device)));
  const flags = session.get(IFeatureProvider);
  const seen: boolean[] = [hasOwnSplash(session)];
  for (const isSeason of [true, false]) {
    // In season the picture's address differs from the empty one saved and is noted. Afterwards
    // the address is empty again, which differs from the saved one and switches the note off.
    flags.isFeatureIdEnabled = (id) => isSeason && id === 'dynamicSplash';
    await rememberSplash.run(session);
    seen.push(hasOwnSplash(session));
  }
  expect(seen).toEqual([false, true, false]);
});
