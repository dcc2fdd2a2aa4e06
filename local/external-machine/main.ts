/** A slot machine of other makers. The client starts it in a worker, where it has nothing but messages. */

import { EventsChannel } from '../../src/machine/external/events-channel.ts';
import { SdkLog } from '../../src/machine/external/toolkit/log.ts';
import { RequestError, serverErrors, ticketProlongation } from '../../src/machine/external/toolkit/retry.ts';
import { UrlBuilder } from '../../src/machine/external/toolkit/url-builder.ts';
import { Brush, type Part, type Picture } from './brush.ts';
import { openPage } from './page.ts';
import { Reels } from './reels.ts';
import { request } from './request.ts';
import { lines, type Round, rows } from './rules.ts';
import { MachineSounds, silence } from './sounds.ts';

interface Start {
  readonly ticket: string;
  readonly contextType: string;
  /** A phone keeps pictures to itself, and lends no sound. */
  readonly isNative: boolean;
  readonly machineConfigs: { readonly server: string };
}
interface Wanted {
  readonly bet: number;
  readonly token: string;
  readonly guid: string;
}

const log = new SdkLog('LanternLagoon');
const opening = openPage();
const channel = new EventsChannel(globalThis as unknown as Worker);
/**
 * This listener and the one for the page are in place before the worker reports itself ready
 * below, so neither first message can be missed.
 */
const started = new Promise<Start>((resolve) => channel.once('MACHINE', 'START', resolve));

/**
 * One object for the whole run, changed in place, so each frame reads the newest size. These
 * numbers hold until the first update.
 */
const size = { width: 1280, height: 540 };
channel.on('STUDIO_CANVAS', 'ON_VIEWPORT_UPDATE', (now: typeof size) => Object.assign(size, now));
channel.on('MONITORING', 'GET_LOGS', () => {
  const entries = [...SdkLog.entries];
  SdkLog.clear();
  return entries;
});
channel.dispatch('MONITORING_INTERNAL', 'WORKER_COMMUNICATOR_IS_READY');

const [page, { ticket, contextType, isNative, machineConfigs }] = await Promise.all([opening, started]);
/**
 * A relative address is taken from the origin, a full one stays. It has to end with a slash, since
 * names are put straight behind it.
 */
const server = new URL(machineConfigs.server, globalThis.location.origin).href;
const loadPixels = async (address: string) => {
  if (isNative) return (await channel.request('NATIVE_ASSETS', 'LOAD', address)) as { readonly width: number; readonly height: number };
  return request(address, async (answer) => {
    // An error answer has a body as well, which would otherwise be taken for a picture.
    if (!answer.ok) throw new RequestError(answer.status);
    // WebGL ignores its own premultiply setting for an ImageBitmap, so alpha is multiplied in
    // here, as the brush's blending expects.
    return createImageBitmap(await answer.blob(), { premultiplyAlpha: 'premultiply' });
  });
};
const brush = new Brush(page.drawingContext(contextType), loadPixels);

const names = ['background', 'symbols', 'reel', 'frame', 'heroes', 'logo', 'lantern', 'paytable'] as const;
const pictures = {} as Record<(typeof names)[number], Picture>;
// One after the other, each sent to the page before its progress is told: 13, 25, 38 and so on up
// to 100. If one fails for good, the module ends here and the machine does not become ready.
for (const [i, name] of names.entries()) {
  pictures[name] = await brush.load(`${server}${name}.webp`);
  page.flush();
  channel.dispatch('MACHINE', 'LOADING_PROGRESS', Math.round((100 * (i + 1)) / names.length));
}

// --- a round ---

const policies = [ticketProlongation(() => channel), serverErrors()];

/** The server plays a round once, however often it hears of it. */
const ask = (wanted: Wanted) =>
  request(
    new UrlBuilder(`${server}play`).getUrl().slice(0, -1),
    async (answer) => {
      // An error may come without JSON; the empty object then lets its status through. An answer
      // that is ok but carries an error response counts as failed too.
      const body = (await (answer.ok ? answer.json() : answer.json().catch(() => ({})))) as Round & RequestError['requestError'];
      if (!answer.ok || body.wyxErrorResponse) throw new RequestError(answer.status, body);
      return body;
    },
    { method: 'POST', body: JSON.stringify({ ticket, ...wanted }), policies },
  );

const sounds = isNative ? silence : new MachineSounds(page);
const reels = new Reels();
/**
 * Undefined from the start of a spin until its answer, and still so if that fails; showRound then
 * takes the win as 0.
 */
let round: Round | undefined;
let isQuick = false;
let isStopWanted = false;
let bet = 0;
/** Seconds since the reels have told the round. */
let shown = Infinity;
let isTableOpen = false;

const tell = (state: string) => channel.dispatch('MACHINE', 'SPIN_STATE', state);

channel.on('MACHINE', 'SPIN', async (wanted: Wanted) => {
  // Clears the last round before the reels move, so its lines no longer light up, and closes the
  // table.
  [round, isStopWanted, isTableOpen, shown, bet] = [undefined, false, false, Infinity, wanted.bet];
  tell('SPIN_STARTED');
  reels.start();
  sounds.spin();
  try {
    // The reels turn for at least 650 ms, or 150 when quick, however fast the server is. A failed
    // request does not wait for that.
    const [answer] = await Promise.all([ask(wanted), new Promise((done) => setTimeout(done, isQuick ? 150 : 650))]);
    round = answer;
    channel.dispatch('MACHINE', 'ROUND', answer);
    tell('SPIN_REQUEST_FINISHED');
    // A stop pressed before the answer had no result to stop at, so it is passed on here.
    reels.stop(answer, isQuick || isStopWanted);
  } catch (error) {
    log.error('The round has not come', error);
    // Lets the reels end on the symbols that are just arriving. With 7.3 passed, rows -8, -7 and
    // -6 stand at -0.7, 0.3 and 1.3, and come to 0, 1 and 2 once 8 have passed.
    reels.stop(
      { fields: reels.all.map((reel) => [0, 1, 2].map((row) => reel.symbolAt(row - Math.ceil(reel.passed)))), wins: [], win: 0 },
      true,
    );
    channel.dispatch('MACHINE', 'CONNECTION_LOST');
  }
});
channel.on('MACHINE', 'STOP', () => {
  isStopWanted = true;
  reels.hurry();
  tell('STOP_PRESSED');
});
channel.on('MACHINE', 'QUICK_SPIN', (isOn: boolean) => (isQuick = isOn));
channel.on('MACHINE', 'MUTE', () => (sounds.isMuted = true));
channel.on('MACHINE', 'UNMUTE', () => (sounds.isMuted = false));
channel.on('MACHINE', 'SHOW_PAYTABLES', () => (isTableOpen = !isTableOpen));
channel.on('INPUT', 'POINTER_UP', () => (isTableOpen = false));

/** All reels stand: what was won is counted, and then the player may spin again. */
function showRound(): void {
  // Runs once a spin, from the frame in which the last reel stops.
  tell('SPIN_REELS_STOPPED');
  shown = 0;
  const { win = 0 } = round ?? {};
  if (win > 0) sounds.win(win / bet);
  // A win of 30 at a bet of 10 counts for 500 + 600 = 1100 ms, in twelve steps about 92 ms apart:
  // 3, 5, 8 and on to 30. From 4.5 times the bet the time stays at 1400.
  const counting = win > 0 ? Math.min(1400, 500 + (200 * win) / bet) : 0;
  const steps = win > 0 ? 12 : 0;
  for (let step = 1; step <= steps; step++)
    setTimeout(() => channel.dispatch('MACHINE', 'WIN', Math.round((win * step) / steps)), (counting * step) / steps);
  // A little after the last step, so the full win is told before the next spin is allowed. Without
  // a win this comes after 60 ms.
  setTimeout(() => tell('SPIN_READY'), counting + 60);
}

// --- what is seen ---

const [cellWidth, cellHeight] = [140, 134];
/**
 * x and y are its middle, and y grows downwards, as for everything the brush draws.
 */
const window: Part = { x: 0, y: 30, width: 5 * cellWidth, height: rows * cellHeight };
const symbolSize = 192;
/** Beside the reels of a lying screen, and over their lower corner, stand the client's own things. */
const tableWidth = { lying: 650, upright: 704 };
/** Of its picture, which reaches beyond the reels. */
const frameSize = { width: window.width + 80, height: window.height + 96 };
const columns = 5;

/**
 * Symbols lie in rows of five: number 7 is in column 2 of row 1, at 384, 192.
 */
const symbolPart = (symbol: number): Part => ({
  x: (symbol % columns) * symbolSize,
  y: Math.floor(symbol / columns) * symbolSize,
  width: symbolSize,
  height: symbolSize,
});

/** The winning lines one after the other, from all at once. */
function isWinning(reel: number, row: number): boolean {
  const wins = round?.wins ?? [];
  if (wins.length === 0 || shown === Infinity) return false;
  // With two wins a cycle has three turns of 1.2 seconds: both lines, the first, the second, and
  // then both again.
  const turn = Math.floor(shown / 1.2) % (wins.length + 1);
  // A win covers its first count reels from the left, and on each of them the row its line runs
  // through.
  return wins.some(({ line, count }, i) => (turn === 0 || turn === i + 1) && reel < count && lines[line]![reel] === row);
}

function drawReels(): void {
  const hasWon = shown !== Infinity && (round?.wins.length ?? 0) > 0;
  const left = window.x - window.width / 2 + cellWidth / 2;
  const top = window.y - window.height / 2 + cellHeight / 2;
  brush.draw(pictures.frame, { ...window, ...frameSize });
  for (const i of reels.all.keys())
    brush.draw(pictures.reel, { x: left + i * cellWidth, y: window.y, width: cellWidth - 6, height: window.height + 16 });
  brush.clip(size, { ...window, height: window.height + 10 });
  for (const [i, reel] of reels.all.entries()) {
    // With 7.3 passed, first is -8, and the loop begins at place -1.7. Rows reach beyond both
    // edges, so no gap opens while the reel moves; the clip cuts off the rest.
    const first = Math.floor(-reel.passed);
    for (let row = first - 1; row <= first + rows + 1; row++) {
      const place = row + reel.passed;
      const isLit = !reel.isTurning && isWinning(i, Math.round(place));
      // Swells between 1 and 1.12 times. While shown is Infinity nothing is lit, so the sine does
      // not get to see it.
      const pulse = isLit ? 1.06 + 0.06 * Math.sin(shown * 9) : 1;
      const wide = 132 * pulse;
      const part = symbolPart(reel.symbolAt(row));
      const at = { x: left + i * cellWidth, y: top + place * cellHeight, width: wide, height: reel.isTurning ? wide * 1.16 : wide };
      brush.draw(pictures.symbols, at, { light: hasWon && !isLit ? 0.5 : 1, alpha: reel.isTurning ? 0.86 : 1 }, part);
    }
  }
  // Also sends the symbols; the title drawn next would otherwise be cut off at the reels.
  brush.clip(size);
}

/** Lanterns rise from the water, slowly and for ever. */
function drawLanterns(seconds: number): void {
  const { width, height } = brush.view;
  for (let i = 0; i < 14; i++) {
    // The way up, from 0 to just under 1, then from the start again. Lantern 1 after 10 seconds:
    // 10 * 0.022 + 0.173 = 0.393.
    const part = (((seconds * (0.018 + (i % 5) * 0.004) + i * 0.173) % 1) + 1) % 1;
    const x = ((i * 0.618) % 1) * width - width / 2 + Math.sin(seconds * 0.5 + i) * 14;
    const wide = 34 + (i % 4) * 12;
    // Fades in over the first sixth and out over the last quarter, so the jump back to the bottom
    // is not seen.
    const alpha = Math.min(1, part * 6, (1 - part) * 4) * 0.85;
    // The brush's shift cancels out here: lanterns go from 30 units below the lower edge of the
    // view to 50 above the upper one, wherever the reels stand.
    brush.draw(pictures.lantern, { x, y: brush.shift + height / 2 + 30 - part * (height + 80), width: wide, height: wide }, { alpha });
  }
}

const logoAt = window.y - window.height / 2 - 34;
/** They stand on the title, as large as there is room. */
function drawHeroes(): void {
  const { heroes } = pictures;
  const feet = logoAt - 24;
  const { width: across, height: high } = brush.view;
  // The smaller of two heights: the one at which they fill 94 % of the width, and the room between
  // their feet and 16 units below the upper edge. At 90 or less they are left out.
  const height = Math.min((0.94 * across * heroes.height) / heroes.width, feet - brush.shift + high / 2 - 16);
  if (height > 90) brush.draw(heroes, { x: 0, y: feet - height / 2, width: (height * heroes.width) / heroes.height, height });
}

function draw(seconds: number): void {
  brush.begin(size);
  const { width, height } = brush.view;
  const { background, logo, paytable } = pictures;
  // The larger ratio, so the background leaves no edge free and may reach beyond the view.
  const cover = Math.max(width / background.width, height / background.height);
  const ground = { x: 0, y: brush.shift, width: background.width * cover, height: background.height * cover };
  brush.draw(background, ground);
  drawLanterns(seconds);
  drawHeroes();
  drawReels();
  brush.draw(logo, { x: 0, y: logoAt, width: 430, height: (430 * logo.height) / logo.width });
  if (isTableOpen) {
    // The background goes over the reels a second time, darkened, and the table on top of it.
    brush.draw(background, ground, { light: 0.36 });
    drawHeroes();
    const scale = Math.min(tableWidth[brush.isUpright ? 'upright' : 'lying'] / paytable.width, height / paytable.height);
    brush.draw(paytable, {
      x: 0,
      y: brush.isUpright ? window.y - 40 : -20,
      width: paytable.width * scale,
      height: paytable.height * scale,
    });
  }
  brush.end();
}

let last = performance.now();
function frame(now: number): void {
  // Asked for first, so that the returns below do not end the loop.
  requestAnimationFrame(frame);
  // At rest only the lanterns move, and slowly.
  if (!page.isReady || (!reels.areTurning && shown === Infinity && now - last < 45)) return;
  // After a long pause the reels move on by a tenth of a second at most instead of leaping. Frames
  // skipped above leave last alone, so their time counts here.
  const seconds = Math.min(0.1, Math.max(0, now - last) / 1000);
  last = now;
  const stopped = reels.tick(seconds);
  for (const reel of stopped) sounds.reelStops(reel);
  // Reels that already stood are not among the stopped, so a round is shown just once.
  if (stopped.length > 0 && !reels.areTurning) showRound();
  // Infinity stays Infinity, so this counts only once a round has been shown.
  shown += seconds;
  draw(now / 1000);
  page.flush();
}
requestAnimationFrame(frame);
channel.dispatch('MACHINE', 'INFO', { lines: lines.length });
// Comes after the pictures are loaded and the listeners set, so a spin asked for now is heard.
tell('SPIN_READY');
log.debug('ready');
