import { expect, inject, test } from 'vitest';
import { launch } from '../tools/browser.ts';

test('the page reaches the game server', async () => {
  const browser = await launch();
  const page = await browser.newPage();
  await page.goto(inject('url'));
  await page.getByText('The harbour lights are on.').waitFor();
  expect(await page.title()).toBe('Glimmerbay');
  await browser.close();
});
