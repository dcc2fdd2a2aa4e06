import type { Browser, Page, Worker } from 'playwright-core';
import sharp from 'sharp';
import { afterAll, beforeAll, expect, inject, test } from 'vitest';
import type { Game } from '../../src/engine/game/game.ts';
import type { TextNode } from '../../src/engine/text/text-node.ts';
import { launch } from '../../tools/browser.ts';
import { play } from '../../tools/player.ts';

declare const game: Game;

let browser: Browser;
beforeAll(async () => void (browser = await launch()));
afterAll(() => browser.close());

const open = async (query: string): Promise<Page> => {
  const page = await browser.newPage({ viewport: { width: 1280, height: 720 } });
  await page.goto(`${inject('url')}phone.html?${query}`);
  return page;
};

test('a guest logs in, chooses a machine and spins', async () => {
  const page = await browser.newPage({ viewport: { width: 1280, height: 720 } });
  const player = await play(page, `${inject('url')}phone.html?market=googleplay&login=guest`);
  await player.tap('//sceneIconRoot[.//nameTxt[@text = "OLD TOWN CLASSIC"]]/GameButton');
  await player.see('//spinLook[@state = "spin"]');
  await player.tap('//spinBtn');
  await player.see('//coinsTxt[@text != "1,000,000"]');
  expect(player.complaints).toEqual([]);
});

test('a host shows that it can draw', async () => {
  const page = await open('script=smoke-test');
  const colours = async () => {
    const { channels } = await sharp(await page.screenshot()).stats();
    return channels.slice(0, 3).map(({ max }) => max > 100);
  };
  await expect.poll(colours, { timeout: 20_000 }).toEqual([true, true, true]);
});

test('fingers, keyboard, back button, a link and a rest reach the game', async () => {
  const page = await open('screen=controls');
  const phone = (): Worker => page.workers()[0]!;
  await expect
    .poll(() => phone()?.evaluate(() => 'game' in globalThis && game.screen.find('tapBtn')!.width > 0), { timeout: 40_000 })
    .toBe(true);
  const tap = async (id: string) => {
    const { x, y, width, height } = await phone().evaluate((id) => game.screen.find(id)!.bounds(), id);
    await page.mouse.click(x + width / 2, y + height / 2);
  };
  await tap('tapBtn');
  await tap('name');
  await page.locator('input').fill('Marc');
  await page.keyboard.press('Backspace');
  await page.locator('input').fill('a');
  await page.keyboard.press('Enter');
  await page.locator('input').waitFor({ state: 'hidden' });

  await phone().evaluate(() => {
    const heard: string[] = [];
    Object.assign(globalThis, { heard });
    game.keyboard.back.add(() => heard.push('back'));
    document.addEventListener('intentParamsReceived', (event) => heard.push(JSON.stringify((event as CustomEvent).detail.dict)));
    document.addEventListener('resume', () => heard.push(`paused: ${game.isPaused}`));
  });
  await page.keyboard.press('Escape');
  await page.evaluate(() => (location.hash = 'glimmerbay://machine?gameid=12'));
  const seen = () =>
    phone().evaluate(() => ({
      taps: (game.screen.find('tapsTxt') as TextNode).text,
      hello: (game.screen.find('helloTxt') as TextNode).text,
      heard: Reflect.get(globalThis, 'heard'),
    }));
  await expect.poll(seen).toEqual({ taps: '1', hello: 'Hello, Mara!', heard: ['back', '{"gameid":"12"}'] });
});

test('what cannot start says so, and can be tried again', async () => {
  const page = await open('script=nonsense');
  await page.getByText('There is no script "nonsense"').waitFor();
  await page.getByRole('button', { name: 'Try again' }).waitFor();
});
