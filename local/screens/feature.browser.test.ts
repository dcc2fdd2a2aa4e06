/*
 * Goes from the list of stories to the rich player by a click, then adds a machine to that address
 * and waits for its spin button.
 */
import { test } from '../../tools/browser-test.ts';

test('the list leads to the rich player, who may enter the last machine', async ({ page, open }) => {
  const player = await open('?screen=feature');
  await page.getByText('rich player').click();
  await page.waitForURL('**/?screen=rich', { waitUntil: 'commit' });
  await page.goto(`${page.url()}&gameid=696`);
  await player.see('//spinBtn');
});
