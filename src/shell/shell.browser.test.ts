import { expect } from 'vitest';
import { test } from '../../tools/browser-test.ts';
import { tile } from '../../tools/player.ts';

test('a feature that is switched off goes, and comes back', async ({ open, server }) => {
  const player = await open();
  await player.see('//badgeBtn');
  await server.control.flags({ CoinJar: false });
  await player.gone('//badgeBtn');
  await server.control.flags({ CoinJar: true });
  expect(await player.see('//badgeBtn')).toMatchObject({ type: 'BUTTON' });
});

test('a link opens its machine, and home leads to the lobby', async ({ open }) => {
  const player = await open('?gameid=11');
  await player.see('//spinBtn');
  await player.tap('//homeBtn');
  expect(await player.see(tile('LAMP BAZAAR'))).toMatchObject({ type: 'BUTTON' });
});

test('a machine that cannot open leads back to the lobby, where another one opens', async ({ page, open }) => {
  await page.route('**/game1/**', (route) => route.abort());
  const player = await open();
  await player.tap(tile('OLD TOWN CLASSIC'));
  expect(await player.read('//bodyTxt')).toMatch('This machine could not open');
  await player.tap('//okBtn');
  await player.tap(tile('LAMP BAZAAR'));
  await player.see('//spinBtn');
});

test('without the list of machines the player reads why, and starts anew', async ({ open, server }) => {
  await server.control.trouble({ path: 'lobby_server_path/machines', status: 502, times: 1000 });
  const player = await open();
  expect(await player.read('//mainTxt')).toBe('RECONNECT');
  await server.control.calm();
  await player.tap('//mainBtn');
  await player.see('//collectBtn');
});

test('a player whom the server has forgotten is logged in again, and goes on', async ({ open, server }) => {
  const player = await open();
  await player.see('//collectBtn');
  await server.control.revoke(await player.me());
  await player.tap('//collectBtn');
  expect(await player.see('//timerTxt')).toMatchObject({ type: 'TEXT' });
});

test('a guest logs out, and is the same one when he comes back', async ({ open }) => {
  const player = await open();
  await player.tap('//menuBtn');
  const me = await player.me();
  const login = player.page.waitForRequest('**/login');
  await player.tap('//itemBtn[.//captionTxt[@text = "LOG OUT"]]');
  await login;
  await player.see(`${tile('LAMP BAZAAR')}[@touchable]`);
  expect(await player.me()).toBe(me);
});

/** More of them, such as `ROUNDS=100`, show what leaks slowly. */
const rounds = Number(process.env['ROUNDS'] ?? 3);

test('rounds from lobby to machine and back leave nothing behind', { timeout: 60_000 + rounds * 20_000 }, async ({ open }) => {
  const player = await open();
  const { page } = player;
  const debug = await page.context().newCDPSession(page);
  const seen = async () => {
    const { jsEventListeners } = await debug.send('Memory.getDOMCounters');
    return { nodes: (await player.all('//node()')).length, jsEventListeners };
  };
  const megabytes = async () => {
    await debug.send('HeapProfiler.collectGarbage');
    return (await debug.send('Runtime.getHeapUsage')).usedSize / 2 ** 20;
  };
  const round = async () => {
    await player.tap(tile('LAMP BAZAAR'));
    await player.tap('//homeBtn');
    await player.see(`${tile('LAMP BAZAAR')}[@touchable]`);
  };
  await round();
  const [first, before] = [await seen(), await megabytes()];
  for (let i = 0; i < rounds; i++) await round();
  const isMore = async () => {
    const now = await seen();
    return now.nodes > first.nodes || now.jsEventListeners > first.jsEventListeners;
  };
  await expect.poll(isMore, { timeout: 30_000 }).toBe(false);
  expect((await megabytes()) - before).toBeLessThan(3); // code that is compiled on its way takes some
});
