import { mkdtempSync, rmSync } from 'node:fs';
import type { RequestListener } from 'node:http';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import type { Browser, BrowserContextOptions, Page } from 'playwright-core';
import { inject, test as plainTest } from 'vitest';
import { steer } from '../local/server/control.ts';
import { startServer } from '../local/server/web.ts';
import { days, hours } from '../src/runtime/durations.ts';
import { launch, withoutBestCompiler } from './browser.ts';
import { neverDraw, skipDrawing, withoutDrawing } from './graphics-card.ts';
import { patience, play, type Player } from './player.ts';
import { openDoor } from './serve.ts';
import { reportNoRequests, shareConnection } from './shared-connection.ts';

/** Other weekdays and hours have other events: `HOURS=48 npm test browser` plays the day after tomorrow. */
const ahead = hours(Number(process.env['HOURS'] ?? 0));

/**
 * Seasons end at midnight, and their passes are sold until shortly before. So a server that starts in the last hour plays in the next
 * day: on a busy computer, the stories of one file may take half of that hour.
 */
export async function startTestServer(file?: string) {
  const running = await startServer({ control: true, ...(file && { file }) });
  const control = steer(running.address);
  const dayEndsIn = days(1) - ((Date.now() + ahead) % days(1));
  await control.skip(dayEndsIn < hours(1) ? ahead + dayEndsIn : ahead);
  return { running, control };
}

export interface TestServer {
  /** Where the game is played against it. */
  readonly url: string;
  readonly control: ReturnType<typeof steer>;
  /** Ends the server, and starts another on what it has saved when `meanwhile` is over. */
  restart(meanwhile: () => Promise<unknown>): Promise<void>;
  /** Answers a request that has come another way. */
  readonly answer: RequestListener;
}

interface World {
  readonly browser: Browser;
  /** The test's own game server: it may make any trouble there. */
  readonly server: TestServer;
  /** A browser window of a new guest, still empty. It is small, since the processor draws every pixel of it. */
  readonly page: Page;
  /** Opens the game there: `await open()`, `await open('phone.html?login=guest')`. */
  readonly open: (address?: string) => Promise<Player>;
  /** Opens it for one more player, with a window and an account of their own: `const bo = await openAnother()`. */
  readonly openAnother: (address?: string) => Promise<Player>;
  /** What is different about the window: `test.override({ device: { deviceScaleFactor: 2 } })`. */
  readonly device: BrowserContextOptions;
  /** For tests that look at pixels. Without a graphics card, drawing would take most of the others' time. */
  readonly isDrawn: boolean;
  /** Not for tests that keep one file of the sources from the page. */
  readonly isBundled: boolean;
  /**
   * For tests that watch, change or break requests, restart the server, or count textures. The others ask the server through one
   * connection, and no picture comes, which saves up to a third of the work.
   */
  readonly isOnline: boolean;
}

/** Or after each reload the reminder for guests would cover the first machine. */
function forgetGuestReminder(): void {
  if (!location.protocol.startsWith('http')) return;
  for (const key of Object.keys(localStorage)) if (key.endsWith('GuestModeReminder.SessionId')) localStorage.removeItem(key);
}

type Window = Pick<World, 'browser' | 'server' | 'device' | 'isDrawn' | 'isOnline'>;
async function openWindow({ browser, server, device, isDrawn, isOnline }: Window): Promise<Page> {
  const context = await browser.newContext({ viewport: { width: 640, height: 360 }, baseURL: server.url, ...device });
  context.setDefaultTimeout(patience);
  await context.addInitScript(forgetGuestReminder);
  if (!isOnline) context.on('close', await shareConnection(context, server.answer));
  const page = await context.newPage();
  if (!isOnline) await reportNoRequests(page);
  if (!isDrawn) await (isOnline ? skipDrawing : neverDraw)(page);
  return page;
}
/** What tests may override. */
export const usual = {
  isBundled: true,
  isDrawn: false,
  device: {},
  isOnline: ({ isDrawn, isBundled }: Pick<World, 'isDrawn' | 'isBundled'>, use: (isOnline: boolean) => Promise<void>) =>
    use(isDrawn || !isBundled),
};
/**
 * Keeps a file from the page, such as `piggy-bank/index.ts`, until it is undone. `page.route` would stop each of the 2,000 files
 * of the sources, to ask whether it is this one.
 */
export async function withhold(page: Page, file: string): Promise<() => Promise<void>> {
  const session = await page.context().newCDPSession(page);
  await session.send('Network.enable');
  await session.send('Network.setBlockedURLs', { urls: [`*/${file}`] });
  return () => session.detach();
}
const openGame = (page: Page, address = '') => play(page, `/${address}`);

/**
 * To start takes it nearly as long as to load the game, so test files share it where they share a process. The runner alone would start
 * one more for each `test.extend(…)`.
 */
let sharedBrowser: Promise<Browser> | undefined;

/**
 * A test in a browser: `test('…', async ({ open, server }) => …)`. All that it gets ends with it, also when it fails.
 * A game that stayed open would go on drawing, and starve the tests after it.
 */
export const test = plainTest.extend<World>({
  browser: [
    // oxlint-disable-next-line no-empty-pattern -- the pattern tells the test runner what is needed
    async ({}, use) => {
      const browser = await (sharedBrowser ??= launch(withoutBestCompiler));
      await use(browser);
      await browser.close();
    },
    { scope: 'worker' },
  ],
  ...usual,
  async server({ isBundled, isDrawn }, use) {
    const folder = mkdtempSync(join(tmpdir(), 'players-'));
    const file = join(folder, 'players.db');
    const { control, ...started } = await startTestServer(file);
    let { running } = started;
    const { address } = running;
    const door = await openDoor(inject('bundle'), inject('client'), address, {
      isBundled,
      onPhones: isDrawn ? undefined : withoutDrawing,
    });
    await use({
      url: door.url,
      control,
      answer: (request, response) => running.answer(request, response),
      async restart(meanwhile) {
        await running.close();
        await meanwhile();
        running = await startServer({ file, control: true, port: Number(new URL(address).port) });
      },
    });
    await door.close();
    await running.close();
    rmSync(folder, { recursive: true });
  },
  // It names the server so that it is closed first.
  async page({ browser, device, isDrawn, isOnline, server }, use) {
    const page = await openWindow({ browser, device, isDrawn, isOnline, server });
    await use(page);
    await page.context().close();
  },
  open: ({ page }, use) => use((address) => openGame(page, address)),
  async openAnother({ browser, device, isDrawn, isOnline, server }, use) {
    const pages: Page[] = [];
    await use(async (address) => {
      const page = await openWindow({ browser, device, isDrawn, isOnline, server });
      pages.push(page);
      return openGame(page, address);
    });
    for (const page of pages) await page.context().close();
  },
});

/** With requests as players have them: see `isOnline`. */
export const onlineTest = test.extend({ isOnline: true });
