import { expect } from 'vitest';
import { test } from '../../tools/browser-test.ts';
import { openStory } from '../../tools/story.ts';
import { gatherStories } from '../server/gather.ts';

for (const [feature, stories] of Object.entries(await gatherStories()))
  for (const [name, story] of Object.entries(stories))
    test(`the story ${feature}/${name} opens without a fault and leaves nothing behind`, async ({ page, server }) => {
      const { faults, close } = await openStory(page, server.url, `${feature}/${name}`, story);
      expect(await faults()).toEqual([]);
      expect([await close(), await faults()]).toEqual([[], []]);
    });

test('the list leads to the rich player, who may enter the last machine', async ({ page, open }) => {
  const player = await open('?screen=feature');
  await page.getByText('rich player').click();
  await page.goto(`${page.url()}&gameid=696`);
  await player.see('//spinBtn');
});
