import { describe, expect } from 'vitest';
import { onlineTest, test, withhold } from '../../tools/browser-test.ts';
import { countTextures } from '../../tools/graphics-card.ts';
import { tile } from '../../tools/player.ts';

test('a feature that is switched off goes, and comes back', async ({ open, server }) => {
  const player = await open();
  await player.see('//piggyBtn');
  await server.control.flags({ piggyBankV2: false });
  await player.gone('//piggyBtn');
  await server.control.flags({ piggyBankV2: true });
  expect(await player.see('//piggyBtn')).toMatchObject({ type: 'BUTTON' });
});

test('a link opens its machine, and home leads to the lobby', async ({ open }) => {
  const player = await open('?gameid=11');
  await player.see('//spinBtn');
  await player.tap('//homeBtn');
  expect(await player.see(tile('LAMP BAZAAR'))).toMatchObject({ type: 'BUTTON' });
});

onlineTest('a machine that cannot open leads back to the lobby, where another one opens', async ({ page, open }) => {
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
  expect(await player.read('//bodyTxt')).toMatch('Please check it and try again');
  await server.control.calm();
  await player.tap('//mainBtn');
  await player.see('//collectBtn');
});

describe('with a file of the sources missing', () => {
  test.override({ isBundled: false });

  test('a feature whose code has not come is missed by nothing else, and is there after a new start', async ({ page, open }) => {
    const give = await withhold(page, 'piggy-bank/index.ts');
    const player = await open();
    expect(await player.read('//bodyTxt')).toMatch('A part of the game could not be loaded');
    await player.see('//collectBtn');
    await give();
    await player.tap('//mainBtn');
    await player.see('//piggyBtn');
  });
});

test('a player whom the server has forgotten is logged in again, and goes on', async ({ open, server }) => {
  const player = await open();
  await player.see('//collectBtn');
  await server.control.revoke(await player.me());
  await player.tap('//collectBtn');
  expect(await player.see('//nextTxt')).toMatchObject({ type: 'TEXT' });
});

onlineTest('a guest logs out, and is the same one when they come back', async ({ open }) => {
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

onlineTest(
  'rounds from lobby to machine and back leave nothing behind',
  { timeout: rounds * 300_000 },
  async ({ page, open, annotate }) => {
    const textures = await countTextures(page);
    const player = await open();
    const debug = await page.context().newCDPSession(page);
    const held = async () => {
      const { length: nodes } = await player.ids('//node()'); // first: the list is garbage
      await debug.send('HeapProfiler.collectGarbage');
      return {
        nodes,
        listeners: (await debug.send('Memory.getDOMCounters')).jsEventListeners,
        textures: await textures(),
        megabytes: (await debug.send('Runtime.getHeapUsage')).usedSize / 2 ** 20,
      };
    };
    const round = async () => {
      await player.tap(tile('LAMP BAZAAR'));
      await player.gone('//sceneIconRoot');
      await player.see('//*[@text = "SAVE"]'); // the guest's widget comes last, and belongs to every round
      await player.tap('//homeBtn');
      await player.see(`${tile('LAMP BAZAAR')}[@touchable]`);
    };
    // A texture reaches the card when it is first drawn, which may be rounds after its package came; a leak adds one in every
    // round. Code that is compiled on its way takes some memory.
    const slack = { nodes: 0, listeners: 0, textures: Math.min(2, rounds - 1), megabytes: 3 };
    const kinds = Object.keys(slack) as (keyof typeof slack)[];
    const growth = async () => {
      const before = await held();
      for (let i = 0; i < rounds; i++) await round();
      // The lobby changes by itself, as when another poster comes. What it has as little of as before, if only for a moment, has not leaked.
      const after = { nodes: Infinity, listeners: Infinity, textures: Infinity, megabytes: Infinity };
      for (const end = Date.now() + 10_000; ;) {
        const now = await held();
        for (const kind of kinds) after[kind] = Math.min(after[kind], now[kind]);
        const grown = kinds.filter((kind) => after[kind] > before[kind] + slack[kind]);
        if (grown.length === 0 || Date.now() > end) return { grown, before, after };
      }
    };
    await player.see('//piggyBtn');
    await player.hurry(10);
    await round();
    let found = await growth();
    // On a slow computer features and pictures may join the lobby only now, one after the other. Each comes once, and a leak every time.
    for (let again = 0; again < 6 && found.grown.length > 0; again++) found = await growth();
    expect(found).toMatchObject({ grown: [] });
    await annotate(JSON.stringify(found));
  },
);
