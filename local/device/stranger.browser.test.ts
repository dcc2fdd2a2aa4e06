/*
 * Leads one player in a browser through a login, a purchase, a client update, a start without the
 * server, and a gift. The steps build on each other: the purchase sets the balance that later ones
 * are measured against, and the update from the first half is what the reload must run. Routes
 * change the network's answers in between. `tapEarly` touches what is seen before the game, and
 * `getTo` finds the way inside it.
 */
import type { Page, Worker } from 'playwright-core';
import { beforeAll, expect, inject } from 'vitest';
import { test } from '../../tools/browser-test.ts';
import { fieldOf, phoneOf } from './phone-testkit.ts';

test.override({ isOnline: true });

/** A touch of one of the pictures that are seen before the game. */
async function tapEarly(page: Page, picture: 'facebook' | 'button-retry'): Promise<void> {
  const phone = await phoneOf(page, () => ['login', 'connectionError'].includes(window.__nativePreloader?.current ?? ''));
  const { x, y } = (await phone.evaluate((picture) => window.__nativePreloader!.placeOf(picture), picture))!;
  await page.mouse.click(x, y);
}

/** Its package is made when somebody asks for it, which takes a while. */
beforeAll(async () => void (await fetch(`${inject('client')}app/googleplay/client/game.js`)));

test('the app of somebody else: a player logs in, buys, gets an update and a gift, and watches a film', async ({ page, open, server }) => {
  const network = page.context();
  await network.route('**/prod.json*', async (route) => {
    const answer = await route.fetch();
    await route.fulfill({ body: (await answer.text()).replace('0.1.0', '7.0.0') });
  });
  const missing = new Set<string>();
  page.on('response', (answer) => answer.status() === 404 && answer.url().includes('/app/') && missing.add(new URL(answer.url()).pathname));
  const player = await open('phone.html?host=stranger&store=success&ads=success');
  /** Newcomers are shown round, and greetings wait for whoever comes back. */
  const getTo = (query: string, ...others: string[]) =>
    player.until(`to get to ${query}`, async () => {
      // The goal is tried first, and at most one obstacle is cleared in each round, because a
      // touch may change what is on the screen.
      if (await player.touch(query)) return true;
      for (const other of others) if (await player.touch(other)) break;
      return false;
    });

  // The wait begins together with the tap, so that the request can't slip by unseen.
  const [login] = await Promise.all([page.waitForRequest(/server.*\/login\b/, { timeout: 0 }), tapEarly(page, 'facebook')]);
  expect(fieldOf(login, 'client_type_id')).toBe('7');
  const me = await player.me();
  const balance = async () => (await server.control.status(me)).balance;
  await getTo('//buyBtn', '//skipBtn', '//closeBtn');
  await getTo('//tile[.//txtBuy[@text = "$1.99"]]//btnBuy', '//skipBtn');
  await player.tap('//purchase//collectBtn');
  await expect.poll(balance).toBe(2_000_000);
  await expect.poll(() => page.evaluate(() => localStorage.getItem('phone:account:clients'))).toContain('7.0.0');
  expect(player.faults).toEqual([]);

  await server.control.set(me, { level: 12 });
  await server.control.makeRegular(me); // others are shown no film
  await network.route('**/server/**', (route) => route.abort());
  // Taken away so that finding it again after the retry proves that it was written anew.
  await page.evaluate(() => localStorage.removeItem('phone:plugin:push'));
  await page.reload();
  const phone = await phoneOf(page, () => window.__nativePreloader?.current === 'connectionError');
  // The server can't be reached at this point, yet the app already runs the updated client.
  expect(await phone.evaluate(() => app_vars.client?.version)).toBe('7.0.0');
  expect(await phone.evaluate('vip_chat.Sdk.open({}).catch((error) => error)')).toContain('Failed to initialize VipChat.');
  await network.unroute('**/server/**');
  player.complaints.length = 0;

  const [renewed, version] = ['tiles/1', '9.9.9'];
  await network.route(/\d\/assets\/720W\/tiny\.assets\.json/, async (route) => {
    const answer = await route.fetch();
    // Gives one picture a version that no device has kept, so that it must be fetched again.
    const list = (await answer.text()).replace(new RegExp(`("id":"${renewed}","version":)"[^"]+"`), `$1"${version}"`);
    await route.fulfill({ body: list });
  });
  const newPicture = page.waitForRequest(`**/${renewed}/${version}/**`);
  await tapEarly(page, 'button-retry');
  await newPicture;
  await expect.poll(() => page.evaluate(() => localStorage.getItem('phone:plugin:push'))).toBe(`"${me}"`); // the campaigns know who plays
  await ((await player.game()) as Worker).evaluate(() =>
    dispatchEvent(new CustomEvent('push', { detail: { couponToken: 'HARBOUR-LIGHTS' } })),
  );
  await expect.poll(balance).toBeGreaterThan(2_000_000);
  const before = await balance();
  // A close button beside a `cloudBtn` is left alone, or the window that is being sought would be
  // shut.
  await getTo('//cloudBtn', '//collectBtn', '//skipBtn', '//btn_x', '//closeBtn[not(..//cloudBtn)]');
  await expect.poll(balance).toBeGreaterThan(before);
  // Exactly these two lists may be absent, in this order; any other 404 under `/app/` fails the
  // test.
  expect([player.faults, [...missing]]).toEqual([[], [480, 640].map((set) => `/app/googleplay/public/assets/${set}W/tiny.assets.json`)]);
});
