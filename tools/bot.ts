/**
 * `npm run bot`, or for longer and with another seed `npm run bot 30 7`: for so many minutes something touches whatever can be
 * touched, as a rich player with every feature. It tells every error, every tap that did something else than meant, every screen
 * that has not changed for a minute, and in the end every coin and item that client, server and journal count differently.
 *
 * After `--`: `--phone` plays on a phone, `--size 360x640` on a small upright screen, `--faults` makes trouble on the way,
 * `--speed 4` plays four minutes in one. `--query 'facebook=cancel&googlePlayGames=cancel'` is a phone that stays with its guest,
 * since each other account begins the game anew. `STRANGER=all npm run bot` plays against a server that writes its answers as
 * somebody else's might, and `WORLD=pause|alone|late npm run bot` in a world that is less kind than ours.
 */

import { parseArgs } from 'node:util';
import type { Page } from 'playwright-core';
import { steer } from '../local/server/control.ts';
import { gatherStories } from '../local/server/gather.ts';
import { Random } from '../src/runtime/random.ts';
import { SkuId } from '../src/runtime/server/kinds.ts';
import { economy } from '../src/stand-in/economy.ts';
import { isIn } from '../src/stand-in/worlds.ts';
import { launch } from './browser.ts';
import { networkFaults, pageFaults } from './faults.ts';
import { countTextures, drawOnce, skipDrawing } from './graphics-card.ts';
import { harmless, play } from './player.ts';
import { scenesRead, serveBundled } from './serve.ts';
import { Workers } from './workers.ts';

const { values: options, positionals } = parseArgs({
  allowPositionals: true,
  options: {
    faults: { type: 'boolean' },
    phone: { type: 'boolean' },
    speed: { type: 'string', default: '1' },
    size: { type: 'string', default: '854x480' },
    query: { type: 'string', default: '' },
  },
});
const [minutes = 5, seed = Date.now() % 1000] = positionals.map(Number);
const [width = 854, height = 480] = options.size.split('x').map(Number);
const patience = 60_000;
/**
 * The bot also touches what lies behind the page of a payment, and closes screens before the offers and games come that it has asked them for.
 * And missions may change while somebody looks at them, logins and advertisements fail as it likes, and it leaves a room before all
 * its notices have had their turn. It also asks again for offers that still wait for theirs, cancels payments, and uses pods of the
 * party, of which the server tells though none has come.
 */
const expected =
  /Another purchase is in process|view context is not available|ViewContext is null or dead|Mission requirements changed|The player stays without|Ad failed to display|A notification is left out|already in display queue|Payment cancelled or need retry|No new chest/;
/** What the games of an event say as long as it has no season. */
const ofPause = /ShortInfoDto is null|Failed to get user progress for|No active doors games in storage/;
/** What the browser and the connection say of faults, and what the player is told of them; what the game makes of them counts. */
const ofFaults =
  /Failed to load resource|WebSocket connection to \S+ failed|WebSocketObserver|Messaging\.Connection|Unauthorized|Unreachable: |GenericErrorPopup\.onShow|could not be reached|dynamically imported module|does not answer|Loading failed for .*(, retrying|Failed to fetch)|The pictures? .* ha(s|ve) not come|\[VipChat\]|vip chat page|Vipchat: |widgetData: 401|LongPollingObserver|NativeLoaderFail|The connection has gone silent|in game settings\. Returned default model|The sound .* can't be played\nError: \S+ could not be loaded/;

const game = await serveBundled();
await scenesRead(game.url);
const server = steer(game.server);
const browser = await launch();
const page = await browser.newPage({ viewport: { width, height } });
page.on('popup', (popup) => void popup.close());
const workers = await Workers.of(page, game);
const textures = await countTextures(page, workers);
await skipDrawing(page, workers);
const debug = await page.context().newCDPSession(page);
if (isIn('late')) await delayFeatures();
const link = `?botSeed=${seed}`;
const address = `${game.url}${options.phone ? `phone.html?login=guest&${options.query}#glimmerbay://${link}` : link}`;
const player = await play(page, address);
let me = await player.me();
await server.makeRich(me);
await server.flags({ ExploratoryBot: true, HighRollerJackpot: true });
await page.reload({ waitUntil: 'commit' }); // most features begin with the session
console.log(`Seed ${seed}, ${minutes} minutes`);

/** The code of features comes after the login. It takes some seconds, in any order; all else is as quick as ever. */
async function delayFeatures(): Promise<void> {
  const late = new Random(seed);
  let isLoggedIn = false;
  page.on('request', (request) => {
    isLoggedIn = request.url().includes('/server/') || (isLoggedIn && !request.isNavigationRequest());
  });
  await page.route(/\.js$/, async (route) => {
    const wait = isLoggedIn ? page.waitForTimeout(late.nextInRange(2000, 8000)) : Promise.resolve();
    await wait.then(() => route.continue()).catch(() => {}); // the page may have gone meanwhile
  });
}

const start = Date.now();
const tell = (line: string) => console.log(`${((Date.now() - start) / 60_000).toFixed(1).padStart(5)} min  ${line}`);
let [taps, told, stuck] = [0, 0, 0];
/** Where the bot has touched last. It lives in a session, and a dead end may lie behind one. */
let touched = 'nothing yet';
page.on('load', () => {
  tell('The page has loaded anew'); // from here on its memory grows from the beginning
  void page.mouse.click(1, 1).catch(() => {}); // browsers play no sound before a touch
});
async function tellComplaints(): Promise<void> {
  const complaints = player.complaints
    .splice(0)
    .filter(
      (line) =>
        ![harmless, expected, ...(isIn('pause') ? [ofPause] : []), ...(options.faults ? [ofFaults] : [])].some((known) => known.test(line)),
    );
  if (complaints.length === 0) return;
  told += complaints.length;
  for (const complaint of complaints) tell(`✗ ${complaint}`);
  tell(`  after touches of ${touched}`);
  const asked = await server.seen('').catch(() => []); // the server may be silent
  tell(
    `  and requests of ${asked
      .slice(-8)
      .map(({ path }) => path.split('/').slice(-2).join('/'))
      .join(', ')}`,
  );
}

/** What stands over the game, such as the page of a payment, takes no touches of the game's own. */
async function answerPages(turn: number): Promise<void> {
  for (const frame of page.frames()) {
    const buttons = frame.locator('button:visible');
    const count = await buttons.count().catch(() => 0); // the frame may be gone
    if (count > 0)
      await buttons
        .nth(turn % count)
        .dispatchEvent('click', {}, { timeout: 1000 }) // a whole click waits for frames, which are rare without a graphics card
        .catch(() => {});
  }
}

/**
 * Before the game is there, a phone draws screens that are none of its nodes. Says whether one is on. When something goes wrong
 * there, such as a start of more than a minute on a busy computer, the player is told, and taps to begin anew.
 */
async function passStart(): Promise<boolean> {
  if (!options.phone) return false;
  const game = await player.game().catch(() => undefined); // without one, a player would be asked for their login
  const look = () => {
    const screens = window.__nativePreloader;
    return screens && { current: screens.current, button: screens.placeOf('button-retry') };
  };
  const start = await (game as Page | undefined)?.evaluate(look).catch(() => undefined); // the page may just be loading
  if (!start?.button) return start !== undefined;
  tell(`✗ The start has ended in a ${start.current}`);
  told++;
  await page.mouse.click(start.button.x, start.button.y);
  return true;
}

/** The bot lives in a session. Without one, as after a lost connection, somebody else must tap to go on. */
async function goOn(touchable: string): Promise<void> {
  const [button] = /\w+Btn/.exec(touchable) ?? [];
  const hasBot = await player.call('/bot/touched').catch(() => 'perhaps'); // the page may just be loading
  if (button && !hasBot) await player.touch(`//${button}`).catch(() => {});
}

async function tellMemory(): Promise<void> {
  const { length: nodes } = await player.ids('//node()');
  await debug.send('HeapProfiler.collectGarbage');
  const { usedSize } = await debug.send('Runtime.getHeapUsage');
  const megabytes = (usedSize + (await workers.heapSize())) / 2 ** 20;
  tell(`${megabytes.toFixed(1)} MB, ${await textures(await player.game())} textures, ${nodes} nodes`);
}

async function tellStuck(): Promise<void> {
  const game = await player.game().catch(() => undefined);
  if (!game) return startAnew();
  const texts = (await player.all('//*[@text][@visible]')).map(({ text }) => text);
  const picture = `.cache/bot-${seed}-${++stuck}.png`;
  await drawOnce(game);
  await page.screenshot({ path: picture, timeout: 120_000 });
  tell(`✗ No way out of: ${texts.join(' | ')} (${picture}), after touches of ${touched}`);
}

/** Who has logged out on a phone chooses a login before the game runs. The bot can't tap there, so its choice is forgotten. */
async function startAnew(): Promise<void> {
  tell('The game has ended, and is started anew');
  await page.evaluate(() => localStorage.removeItem('phone:Settings_LastLoginTypeBackup'));
  await page.goto('about:blank'); // or the same address would only be a link
  await page.goto(address);
}

/** What seldom happens by itself: machines deal each of their outcomes in turn, and friends, jackpots and ranks come unasked. */
async function surprise(): Promise<void> {
  const random = new Random(seed + 1);
  const happenings = Object.entries(await gatherStories()).flatMap(([feature, stories]) =>
    Object.entries(stories).flatMap(([name, { happens }]) => (happens ? [[feature, name] as const] : [])),
  );
  while (Date.now() < end) {
    await page.waitForTimeout(random.nextInRange(5000, 10_000));
    await server.force(me, random.next(1000));
    if (isIn('pause')) continue; // most of them belong to events
    if (random.chance(1 / 4)) await server.story(me, ...random.pick(happenings)!, 'happens').catch(() => {}); // only in another situation
  }
}

/** By chance alone, machines would seldom be played: the bot leaves them after some seconds. */
async function spin(): Promise<void> {
  const random = new Random(seed + 2);
  while (Date.now() < end) {
    await page.waitForTimeout(500);
    const isSpinning = await player.touch('//spinBtn').catch(() => false); // the page may just be loading
    if (isSpinning && random.chance(1 / 2)) await player.call('/bot/rest').catch(() => {});
  }
}

/** Lets something go wrong every few seconds, one after the other. */
async function makeTrouble(): Promise<void> {
  const random = new Random(seed);
  const faults = Object.entries({ ...networkFaults(''), ...(options.phone ? {} : pageFaults) });
  while (Date.now() < end) {
    await page.waitForTimeout(random.nextInRange(5000, 20_000));
    const [name, happen] = random.pick(faults)!;
    tell(name);
    await happen(player, server).catch((error: unknown) => tell(`Not now: ${String(error)}`)); // the page may just be loading
  }
}

/** Whatever the client shows, the server has, or the journal leads to, unless all three agree. */
async function miscounted(): Promise<string[]> {
  const [shown, { balance }, inventory, journal] = [
    JSON.parse(await player.call('/bot/balances')) as Record<string, number>,
    await server.status(me),
    await server.inventory(me),
    await server.journal(me),
  ];
  const held: Record<string, number> = { ...inventory, [SkuId.COINS]: balance };
  const written: Record<string, number> = { [SkuId.COINS]: economy.coins };
  for (const { coins, items } of journal)
    for (const [sku, amount] of Object.entries({ ...items, [SkuId.COINS]: coins })) written[sku] = (written[sku] ?? 0) + amount;
  return [...new Set([...Object.keys(shown), ...Object.keys(held), ...Object.keys(written)])].flatMap((sku) => {
    const [has = 0, booked = 0, sees = has] = [held[sku], written[sku], shown[sku]];
    return has === booked && has === sees ? [] : `SKU ${sku}: the client shows ${sees}, the server has ${has}, the journal ${booked}`;
  });
}

const idsOf = async (query: string) => (await player.ids(query).catch(() => [])).join(' ');

const end = start + minutes * 60_000;
const happening = Promise.all([surprise(), spin(), options.faults && makeTrouble()]);
const seen = new Set<string>();
let [minute, changedAt, before] = [0, start, ''];
for (let turn = 0; Date.now() < end; turn++) {
  await page.waitForTimeout(2000);
  await player.hurry(Number(options.speed)).catch(() => {}); // the page may have been loaded anew
  await answerPages(turn);
  touched = await player.call('/bot/touched').catch(() => touched);
  await tellComplaints();
  taps += Number(await player.call('/bot/taps').catch(() => 0)); // the page may just be loading
  const touchable = await idsOf('//*[@id][@touchable]');
  await goOn(touchable);
  const now = touchable || (await idsOf('//*[@visible][@id]')); // one screen may load after the other before there is anything to touch
  const isHidden = await page.evaluate(() => document.hidden).catch(() => true);
  if (now !== before || isHidden || (await passStart())) [before, changedAt] = [now, Date.now()];
  else if (Date.now() - changedAt > patience) {
    changedAt = Date.now();
    await tellStuck().catch((error: unknown) => tell(`✗ No picture of a dead end: ${String(error)}`));
  }
  seen.add(touchable);
  if (Date.now() < start + minute * 60_000) continue;
  minute++;
  await tellMemory().catch(() => {}); // the page may just be loading
}
await happening;
await server.calm();
await player.game().catch(startAnew); // the bot may just have logged out
me = await player.me(); // another login may have brought another player

// The bot plays on: in some moment between two spins everybody has counted everything.
let wrong = ['The game does not run.'];
for (const last = Date.now() + patience; wrong.length > 0 && Date.now() < last; await page.waitForTimeout(200)) {
  await answerPages(0); // while a payment is open, the bar stands still
  wrong = await miscounted().catch(() => wrong);
}
for (const line of wrong) tell(`✗ ${line}`);
if (wrong.length > 0) {
  const latest = (await server.journal(me)).slice(-10).map(({ what, coins }) => `${coins} by ${what}`);
  tell(`  after touches of ${await player.call('/bot/touched').catch(() => touched)}`);
  tell(`  and these coins: ${latest.join(', ')}`);
}
await tellMemory();
await tellComplaints();
const spins = new Set((await server.journal(me)).flatMap(({ id }) => id ?? [])).size;
console.log(
  `${seen.size} screens, ${taps} taps, ${spins} spins, ${told} errors and warnings, ${stuck} screens without a way out, ${wrong.length} wrong sums`,
);
await browser.close();
await game.close();
process.exitCode = told + stuck + wrong.length > 0 ? 1 : 0;
