import { expect } from 'vitest';
import type { Game } from '../../src/engine/game/game.ts';
import type { ListNode } from '../../src/engine/input/list.ts';
import type { SceneNode as Node } from '../../src/engine/nodes/node.ts';
import { test } from '../../tools/browser-test.ts';
import { countTextures } from '../../tools/graphics-card.ts';

test.override({ isOnline: true });

declare const game: Game;
declare const SceneNode: typeof Node;

test('all popups open in the browser, and give back every texture and node', async ({ page }) => {
  const errors: string[] = [];
  page.on('pageerror', ({ message }) => errors.push(message));
  const textures = await countTextures(page);
  await page.goto(`/?screen=screens`);
  const look = async () => ({ nodes: await page.evaluate(() => game.screen.all(SceneNode).length), textures: await textures() });
  await page.waitForFunction(() => {
    if (!('game' in window)) return false;
    // The first rows tell a list how many more there is room for.
    const isFull = (list: string, button: string) => {
      const { last } = (game.screen.find(list) as ListNode | undefined)?.range ?? { last: 0 };
      return last > 1 && game.screen.all(SceneNode).filter(({ id }) => id === button).length === last + 1;
    };
    return isFull('menu', 'runBtn') && isFull('friends', 'greetBtn');
  });
  const { nodes } = await look();

  const round = async () => {
    const at = await page.evaluate(() => {
      const { x, y, width, height } = game.screen
        .all(SceneNode)
        .findLast(({ id }) => id === 'runBtn')!
        .bounds();
      return { x: (x + width / 2) * game.density, y: (y + height / 2) * game.density };
    });
    await page.mouse.click(at.x, at.y);
    await page.waitForFunction((nodes) => game.screen.all(SceneNode).length > nodes, nodes);
    const goBack = async () => {
      await page.keyboard.press('Escape');
      return (await look()).nodes;
    };
    await expect.poll(goBack, { interval: 100 }).toBe(nodes);
    return look();
  };
  const first = await round();
  expect([await round(), errors]).toEqual([first, []]);
});
