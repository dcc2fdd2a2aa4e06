import { expect } from 'vitest';
import { test } from '../../../tools/browser-test.ts';
import { openStory } from '../../../tools/story.ts';
import { gatherStories } from '../../server/gather.ts';

/** Test files run side by side, so the stories are dealt out to this many. */
const files = 4;

export async function testStories(file: number): Promise<void> {
  const all = Object.entries(await gatherStories()).flatMap(([feature, stories]) =>
    Object.entries(stories).map(([name, story]) => [`${feature}/${name}`, story] as const),
  );
  for (const [path, story] of all.filter((_, place) => place % files === file - 1))
    test(`the story ${path} opens without a fault and leaves nothing behind`, async ({ page, server }) => {
      const { faults, close } = await openStory(page, server.url, path, story);
      expect(await faults()).toEqual([]);
      expect([await close(), await faults()]).toEqual([[], []]);
    });
}
