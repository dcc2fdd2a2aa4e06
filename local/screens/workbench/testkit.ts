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

/** Windows of a phone lying and upright, and of a tablet. They are small, since letters are drawn in their size. */
const shapes = { lying: { width: 640, height: 360 }, tablet: { width: 640, height: 480 }, upright: { width: 390, height: 844 } };
type Shape = keyof typeof shapes;
const shapeNames = Object.keys(shapes) as Shape[];

/** Each story has one shape, in turn with the others of its feature, and keeps it when other features get more. */
const shapeOf = (feature: string, place: number): Shape => shapeNames[(feature.length + place) % shapeNames.length]!;

export async function testStories(file: number): Promise<void> {
  const all = Object.entries(await gatherStories()).flatMap(([feature, stories]) =>
    Object.keys(stories).map((name, place) => ({ path: `${feature}/${name}`, shape: shapeOf(feature, place) })),
  );
  const own = all.filter((_, place) => place % files === file - 1);
  for (const { path, shape } of own.toSorted((a, b) => a.shape.localeCompare(b.shape)))
    test(`the story ${path} opens ${shape} without a fault and leaves nothing behind`, async ({ stories }) => {
      const { faults, crowding, close } = await stories.open(path, shapes[shape]);
      expect(await faults()).toEqual([]);
      await expect.poll(crowding).toEqual([]); // coins that fly by may lie on a button for a moment
      expect(await close()).toEqual([]);
    });
}
