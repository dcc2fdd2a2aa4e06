import type { Worker } from 'playwright-core';
import { describe, expect } from 'vitest';
import type { LoginKind } from '../../src/native/editions.ts';
import { test } from '../../tools/browser-test.ts';
import { type Player, tile } from '../../tools/player.ts';

/** Taps a button of the login screen, as soon as that is there. */
async function logIn({ page }: Player, login: LoginKind): Promise<void> {
  const find = async () => {
    const places = [page, ...page.workers()] as Worker[]; // on phones the game runs in one
    const ask = (place: Worker) => place.evaluate((login) => globalThis.window?.__nativePreloader?.placeOf(login), login);
    return (await Promise.all(places.map((place) => ask(place).catch(() => undefined)))).find(Boolean);
  };
  await expect.poll(find).toBeDefined();
  const { x, y } = (await find())!;
  await page.mouse.click(x, y);
}

test.for([
  ['phone.html', 'facebook'],
  ['desktop.html', 'guest'],
] as const)('from the icon to the lobby, and the next time without a question: %s, %s', async ([address, login], { open }) => {
  const player = await open(address);
  await logIn(player, login);
  await player.see('//games//*[@text]');
  await player.page.reload({ waitUntil: 'commit' });
  expect(await player.see('//games//*[@text]')).toMatchObject({ visible: true });
});

test('whose last login counts no longer is led to the logins, and finds their game again by a new one', async ({ open, server }) => {
  const player = await open('phone.html?market=googleplay');
  await logIn(player, 'google');
  await player.see('//games//*[@text]');
  const me = await player.me();
  await server.control.doubt(me);
  await player.page.reload({ waitUntil: 'commit' });
  await player.tap('//okBtn');
  await logIn(player, 'google');
  await player.see('//games//*[@text]');
  expect(await player.me()).toBe(me);
});

test.for(['guest', 'pwa&facebook'])('a page on the web leads straight to the lobby: %s', async (edition, { open }) => {
  const player = await open(`web.html?edition=${edition}`);
  expect(await player.see('//games//*[@text]')).toMatchObject({ visible: true });
});

test('on a page of the web the game fills the screen if the player likes', async ({ page, open }) => {
  const player = await open('web.html?edition=guest');
  await player.tap('//menuBtn');
  await player.tap('//itemBtn[.//captionTxt[@text = "SETTINGS"]]');
  const row = '//settingFieldTxt[@text = "Full screen"]/../..';
  for (const [isFull, text] of [
    [true, 'ON'],
    [false, 'OFF'],
  ] as const) {
    await player.tap(`${row}//CheckBoxDefault`);
    await expect.poll(() => page.evaluate(() => document.fullscreenElement !== null)).toBe(isFull);
    await player.see(`${row}//*[@text = "${text}"]`); // the browser tells the game of it only after the change
  }
});

/** Takes away what browsers have learnt since the oldest that the game is built for, as far as somebody might use it. */
function forgetNews(): void {
  const news: readonly (readonly [object, ...string[]])[] = [
    [AbortSignal, 'any'],
    [URL, 'canParse', 'parse'],
    [Promise, 'withResolvers', 'try'],
    [Array, 'fromAsync'],
    [Object, 'groupBy'],
    [Map, 'groupBy'],
    [RegExp, 'escape'],
    [Uint8Array, 'fromBase64', 'fromHex'],
    [Uint8Array.prototype, 'toBase64', 'toHex'],
    [ArrayBuffer.prototype, 'transfer', 'resize'],
    [Set.prototype, 'union', 'intersection', 'difference', 'symmetricDifference', 'isSubsetOf', 'isSupersetOf', 'isDisjointFrom'],
    [Map.prototype, 'getOrInsert', 'getOrInsertComputed'],
    [Blob.prototype, 'bytes'],
    [Response.prototype, 'bytes'],
    [Element.prototype, 'checkVisibility', 'showPopover', 'moveBefore'],
    // What all iterators share since then: map, filter, take, toArray …
    [
      Object.getPrototypeOf(Object.getPrototypeOf([].values())) as object,
      'map',
      'filter',
      'take',
      'drop',
      'flatMap',
      'reduce',
      'toArray',
      'forEach',
      'some',
      'every',
      'find',
    ],
  ];
  for (const [owner, ...names] of news) for (const name of names) Reflect.deleteProperty(owner, name);
}

test('a browser of spring 2023 is new enough to play', async ({ page, open, server }) => {
  await page.addInitScript(forgetNews);
  const player = await open('web.html?edition=guest');
  await server.control.force(await player.me(), 'nothing'); // by chance, a bonus game would wait to be played
  await player.tap(tile('LAMP BAZAAR'));
  await player.tap('//spinBtn[.//spinLook[@state = "spin"]]');
  await player.see('//spinLook[@state = "spin"]');
  expect(player.faults).toEqual([]);
});

describe('with a file of the sources missing', () => {
  test.override({ isBundled: false });

  test.for([
    ['web.html', 'web.ts'],
    ['web.html', 'game.js'],
    ['desktop.html', 'late/main.ts'],
  ])('%s without %s has a button that leads on', async ([address, file], { page, open }) => {
    await page.route(`**/${file}`, (route) => route.abort(), { times: 1 });
    await open(address);
    await page.getByRole('button', { name: 'Try again' }).click();
    await page.locator('#splash').waitFor({ state: 'detached' });
    expect(await page.getByRole('dialog').isVisible()).toBe(false);
  });
});
