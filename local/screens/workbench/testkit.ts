import { expect, inject } from 'vitest';
import { startTestServer, test as browserTest } from '../../../tools/browser-test.ts';
import { neverDraw } from '../../../tools/graphics-card.ts';
import { openDoor } from '../../../tools/serve.ts';
import { shareConnection } from '../../../tools/shared-connection.ts';
import { StoryPage } from '../../../tools/story.ts';
import { gatherStories } from '../../server/gather.ts';

/** Test files run side by side, so the stories are dealt out to this many. Each loads the game once, which takes as long as ten stories. */
const files = 5;

/** Stories share a page and a server: each has a player of its own. */
export const test = browserTest.extend<{ readonly stories: StoryPage }>({
  stories: [
    async ({ browser }, use) => {
      const { running: server } = await startTestServer();
      const door = await openDoor(inject('bundle'), inject('client'), server.address, server);
      const window = await browser.newContext({ viewport: { width: 640, height: 360 } });
      const disconnect = await shareConnection(window, server.answer);
      await use(new StoryPage(window, door.url, '', neverDraw));
      disconnect();
      await window.close();
      await door.close();
      await server.close();
    },
    { scope: 'file' },
  ],
});

export async function testStories(file: number): Promise<void> {
  const all = Object.entries(await gatherStories()).flatMap(([feature, stories]) =>
    Object.entries(stories).map(([name]) => `${feature}/${name}`),
  );
  for (const path of all.filter((_, place) => place % files === file - 1))
    test(`the story ${path} opens without a fault and leaves nothing behind`, async ({ stories }) => {
      const { faults, close } = await stories.open(path);
      expect(await faults()).toEqual([]);
      expect(await close()).toEqual([]);
    });
}
