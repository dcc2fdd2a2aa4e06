import type { RequestListener } from 'node:http';
import type { Browser } from 'playwright-core';
import { inject } from 'vitest';
import { startTestServer, test as browserTest } from '../../../tools/browser-test.ts';
import { neverDraw } from '../../../tools/graphics-card.ts';
import { type Luck, ownLuck } from '../../../tools/own-luck.ts';
import { openDoor } from '../../../tools/serve.ts';
import { shareConnection } from '../../../tools/shared-connection.ts';
import { StoryPage } from '../../../tools/story.ts';
import { luckOf } from '../../../tools/test-luck.ts';
import { gatherStories } from '../../server/gather.ts';

/**
 * Test files run side by side, so the stories are dealt out to this many. Each tells some at once (`maxConcurrency`), and loads the game
 * for each of those, which takes as long as ten stories.
 */
const files = 5;

/** Where one story is told after the other: a window, a server and luck of its own, so that none sees anything of those beside it. */
interface Stage {
  readonly stories: StoryPage;
  readonly luck: Luck;
  close(): Promise<void>;
}

async function openStage(browser: Browser, luck: Luck): Promise<Stage> {
  const { running: server } = await ownLuck.run(luck, () => startTestServer());
  const answer: RequestListener = (request, response) => ownLuck.run(luck, () => server.answer(request, response));
  const door = await openDoor(inject('bundle'), inject('client'), server.address, { answer });
  const window = await browser.newContext({ viewport: { width: 640, height: 360 } });
  const disconnect = await shareConnection(window, answer);
  return {
    stories: new StoryPage(window, door.url, '', neverDraw),
    luck,
    async close() {
      disconnect();
      await window.close();
      await door.close();
      await server.close();
    },
  };
}

/** Stories share a page and a server with those before them: each has a player of its own. */
export const test = browserTest.extend<{ readonly freeStages: Stage[]; readonly stories: StoryPage }>({
  freeStages: [
    // oxlint-disable-next-line no-empty-pattern -- the pattern tells the test runner what is needed
    async ({}, use) => {
      const stages: Stage[] = [];
      await use(stages);
      await Promise.all(stages.map((stage) => stage.close()));
    },
    { scope: 'file' },
  ],
  async stories({ browser, freeStages, task }, use) {
    const next = luckOf(task.name);
    const stage = freeStages.pop() ?? (await openStage(browser, { next }));
    stage.luck.next = next;
    await use(stage.stories);
    freeStages.push(stage);
  },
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
    test.concurrent(`the story ${path} opens ${shape} without a fault and leaves nothing behind`, async ({ stories, expect }) => {
      const { faults, crowding, close } = await stories.open(path, shapes[shape]);
      expect(await faults()).toEqual([]);
      await expect.poll(crowding).toEqual([]); // coins that fly by may lie on a button for a moment
      expect(await close()).toEqual([]);
    });
}
