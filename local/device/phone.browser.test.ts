/*
 * Opens `phone.html` with one query after another and checks both sides of the app: the page,
 * which has the document, the input and the frames, and the worker in which the game runs. Steps
 * on the page go through `page` or `player`; the worker comes from `phoneOf`, once a condition
 * holds there. Functions given to `evaluate` are sent over as text, so they see their arguments
 * and the globals there, but nothing of the test around them. Waiting for a login request begins
 * before the step that causes it, and what travels between page and worker is polled.
 */
import sharp from 'sharp';
import { describe, expect } from 'vitest';
import type { Game } from '../../src/engine/game/game.ts';
import type { TextNode } from '../../src/engine/text/text-node.ts';
import { onlineTest, test } from '../../tools/browser-test.ts';
import { tile } from '../../tools/player.ts';
import { fieldOf, phoneOf } from './phone-testkit.ts';

/**
 * Only a type for the functions that run in the worker, where `game` is a global; the test's own
 * process has no such variable.
 */
declare const game: Game;

test('a guest logs in, chooses a machine and spins', async ({ open, server }) => {
  const player = await open('phone.html?market=googleplay&login=guest');
  await server.control.force(await player.me(), 'nothing'); // by chance, a bonus game would wait to be played
  await player.tap(tile('OLD TOWN CLASSIC'));
  await player.see('//spinLook[@state = "spin"]');
  const spin = async () => {
    await player.tap('//spinBtn'); // a press while the reels still settle counts for nothing
    return player.read('//coinsTxt');
  };
  // Each poll presses the button again and does not just read again, so the interval spaces the
  // presses, too. Any text other than 1,000,000 ends it.
  await expect.poll(spin, { interval: 2000 }).not.toBe('1,000,000');
  expect(player.faults).toEqual([]);
});

onlineTest.for([
  ['galaxy', 'Android', 432],
  ['appstore', 'IOS', 29],
] as const)('the app from %s says who it is, and its link opens a machine', async ([market, type, id], { page, open }) => {
  // The login is sent while the app opens, so a wait that began after `open` could miss it.
  const login = page.waitForRequest(/server.*\/login\b/);
  // What follows the `#` reaches the worker as `link`, and `start` passes it to `__onIntent`, so
  // no button has to be tapped to get to the machine.
  const player = await open(`phone.html?market=${market}&login=guest#glimmerbay://machine?gameid=1`);
  const request = await login;
  // Fields of a form are text, so the id is made text as well: 432 is compared as "432".
  expect([request.headers()['x-mrbd-client-type'], fieldOf(request, 'client_type_id')]).toEqual([type, `${id}`]);
  await player.see('//spinBtn');
});

onlineTest('a new version comes while the player plays, and is played the next time', async ({ page, open }) => {
  // The server's own answer is fetched and only its first "0.1.0" becomes "7.0.0"; the rest of the
  // configuration stays as it is.
  await page.context().route('**/prod.json*', async (route) => {
    const answer = await route.fetch();
    await route.fulfill({ body: (await answer.text()).replace('0.1.0', '7.0.0') });
  });
  const player = await open('phone.html?login=guest');
  await player.see('//GameButton');
  // The app's note of the new version is written by the page, under its prefix `phone:`. Reloading
  // before it is there would start the app without knowledge of 7.0.0.
  await expect.poll(() => page.evaluate(() => localStorage.getItem('phone:account:clients'))).toContain('7.0.0');
  const login = page.waitForRequest(/server.*\/login\b/);
  await page.reload();
  expect(fieldOf(await login, 'app_version')).toBe('7.0.0');
});

onlineTest('an updated app plays the game that it has brought, and frees the phone of an older one', async ({ page, open }) => {
  const kept = 'phone:account:clients';
  // Runs before the page's own scripts, which read the storage as they start the worker. `??=`
  // leaves alone what the app has written, should the page load once more.
  await page.addInitScript((key) => (localStorage[key] ??= '["0.0.9"]'), kept);
  const login = page.waitForRequest(/server.*\/login\b/);
  const player = await open('phone.html?login=guest');
  expect(fieldOf(await login, 'app_version')).toBe('0.1.0');
  await player.see('//GameButton');
  await expect.poll(() => page.evaluate((key) => localStorage[key], kept)).toBe('[]');
});

onlineTest('sounds play to their end and are given back, and so plays a video', async ({ page, open }) => {
  await page.addInitScript(() => {
    const { play } = HTMLMediaElement.prototype;
    HTMLMediaElement.prototype.play = function () {
      // `timeupdate` comes only when the playing position moves or jumps, so the class tells more
      // than that `play` was called. `localName` is "audio" or "video", and the locator below
      // wants both classes on the body.
      this.addEventListener('timeupdate', () => document.body.classList.add(this.localName));
      return play.call(this);
    };
  });
  const player = await open('phone.html?screen=gallery&page=words');
  const phone = await phoneOf(page, () => 'tessaron' in globalThis);
  const isGivenBack = await phone.evaluate(async () => {
    // Counts the players that are out: creating one adds 1, removing one takes 1 away, so 0 at the
    // end means that as many were given back as were made. The methods must be wrapped before
    // `prepare`, or players made there would escape the count.
    let players = 0;
    const { prototype } = Reflect.get(globalThis, 'InternalSoundPlayer');
    for (const [name, change] of Object.entries({ createSoundPlayer: 1, removeSoundPlayer: -1 })) {
      const call = prototype[name];
      prototype[name] = function (...args: unknown[]) {
        players += change;
        call.apply(this, args);
      };
    }
    await tessaron!.game.sounds.prepare();
    await tessaron!.game.sounds.play('popup-open').ended;
    return players === 0;
  });
  await page.locator('body.audio.video').waitFor({ state: 'attached' });
  expect([isGivenBack, player.faults]).toEqual([true, []]);
});

describe('on the screen', () => {
  test.override({ isDrawn: true });

  test('an app shows that it can draw', async ({ page }) => {
    await page.goto('/phone.html?script=smoke-test');
    const colours = async () => {
      // The slice leaves out an alpha channel. A black screen has a maximum of 0 in each colour
      // and gives three times false; one bright enough pixel per colour is sufficient for true.
      const { channels } = await sharp(await page.screenshot()).stats();
      return channels.slice(0, 3).map(({ max }) => max > 100);
    };
    await expect.poll(colours).toEqual([true, true, true]);
  });
});

test('fingers, keyboard, back button, links and rests reach the game', async ({ page }) => {
  await page.goto('/phone.html?screen=controls');
  // The button may not exist yet, or have no size; a tap would then miss it, so both count as not
  // ready.
  const phone = await phoneOf(page, () => 'game' in globalThis && (game.screen.find('tapBtn')?.width ?? 0) > 0);
  // The game measures in units of which 720 fill the height, the mouse in pixels of the page. With
  // a viewport 1080 high the scale is 1.5, and a centre at 200 is clicked at 300.
  const scale = page.viewportSize()!.height / 720;
  const tap = async (id: string) => {
    const { x, y, width, height } = await phone.evaluate((id) => game.screen.find(id)!.bounds(), id);
    await page.mouse.click((x + width / 2) * scale, (y + height / 2) * scale);
  };
  await tap('tapBtn');
  await tap('name');
  // "Marc" loses its last letter and gains an "a", which makes the "Mara" greeted below. `fill`
  // replaces what the field holds, so "Mar" has to survive outside of the field's value.
  await page.locator('#keyboard').fill('Marc');
  await page.keyboard.press('Backspace');
  await page.locator('#keyboard').fill('a');
  await page.keyboard.press('Enter');
  await page.locator('#keyboard').waitFor({ state: 'hidden' });

  await phone.evaluate(() => {
    // Kept as a global because later calls of `evaluate` share nothing else with this one.
    const heard: string[] = [];
    Object.assign(globalThis, { heard });
    game.keyboard.back.add(() => heard.push('back'));
    document.addEventListener('intentParamsReceived', (event) => heard.push(JSON.stringify((event as CustomEvent).detail.dict)));
    game.paused.add(() => heard.push('paused'));
  });
  await page.keyboard.press('Escape');
  await page.evaluate(() => {
    location.hash = 'glimmerbay://machine?gameid=12';
    // Changes the value without an event, so the app does not pause yet and the first check finds
    // no "paused". `configurable` allows the second definition further down.
    Object.defineProperty(document, 'hidden', { value: true, configurable: true });
  });
  const seen = () =>
    phone.evaluate(() => ({
      taps: (game.screen.find('tapsTxt') as TextNode).text,
      hello: (game.screen.find('helloTxt') as TextNode).text,
      heard: Reflect.get(globalThis, 'heard'),
    }));
  await expect.poll(seen).toEqual({ taps: '1', hello: 'Hello, Mara!', heard: ['back', '{"gameid":"12"}'] });
  await page.evaluate(() => document.dispatchEvent(new Event('visibilitychange')));
  await expect.poll(async () => (await seen()).heard.at(-1)).toBe('paused');
  await page.evaluate(() => {
    Object.defineProperty(document, 'hidden', { value: false });
    document.dispatchEvent(new Event('visibilitychange'));
  });
  // Counts only if the game has woken up again after its rest.
  await tap('tapBtn');
  await expect.poll(async () => (await seen()).taps).toBe('2');
});

test('scripts run beside the game, and pages open over it', async ({ page }) => {
  await page.goto('/phone.html?script=smoke-test');
  const phone = await phoneOf(page, () => '__onWebAppMessage' in globalThis);
  const answer = await phone.evaluate(
    () =>
      new Promise((heard) => {
        localStorage.setItem('name', 'Mara');
        // The text contains spaces, so `native-worker.ts` runs it as a script instead of loading
        // it from an address. The answer shows that it shares the app's storage and has no
        // document.
        const worker = new Worker("onmessage = ({ data }) => postMessage(`${data} ${localStorage.getItem('name')}, ${typeof document}`);");
        worker.addEventListener('message', ({ data }) => heard(data));
        // Posted at once, perhaps before `onmessage` is set; the worker holds messages back until
        // its script has run or listens.
        worker.postMessage('Hello');
      }),
  );
  expect(answer).toBe('Hello Mara, undefined');

  // The promise is stored, not returned: `evaluate` would wait for it, and it is fulfilled only
  // after the click that follows.
  await phone.evaluate(() => void Object.assign(globalThis, { passed: Captcha!.open('key') }));
  await page.frameLocator('iframe').getByRole('checkbox').click();
  expect(await phone.evaluate(() => Reflect.get(globalThis, 'passed'))).toBe(true);
  await page.locator('iframe').waitFor({ state: 'hidden' });

  // A chat that cannot start gives the game back.
  expect(await phone.evaluate('vip_chat.Sdk.open({}).catch((error) => error)')).toContain('Failed to initialize VipChat.');
  await page.locator('iframe').waitFor({ state: 'hidden' });
});

test('what cannot start says so, and can be tried again', async ({ page }) => {
  await page.goto('/phone.html?script=nonsense');
  await page.getByRole('button', { name: 'Try again' }).waitFor();
  // The error thrown in the worker comes here through `page.fail`, which writes it into the
  // dialog.
  expect(await page.getByRole('dialog').textContent()).toContain('There is no script "nonsense"');
});

test('a developer picks a stage, and what the app has reported meanwhile reaches analytics', async ({ page, open, server }) => {
  const player = await open('phone.html?login=guest&stage=ask');
  await page.getByLabel('Stage').selectOption('GB Stage 7');
  const phone = await phoneOf(page, () => '__earlyEventStream' in globalThis);
  // Reported while the stage is still being chosen, before "Play" lets the game start, so the
  // report has to be kept until the game can send it.
  await phone.evaluate('__onSentryCrashDetect()');
  await page.getByRole('button', { name: 'Play' }).click();
  await player.see('//GameButton');
  expect(await phone.evaluate(() => app_vars.config_url)).toMatch(/^https:\/\/stage7\./);
  await expect.poll(async () => JSON.stringify(await server.control.seen('events'))).toContain('BEHAVIOR_APP_CLOSED_ABNORMALLY');
  expect(await phone.evaluate(() => new Promise((rated) => window.invokeNativeRateUs!(() => rated(true))))).toBe(true);
});
