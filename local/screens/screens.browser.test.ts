import { expect } from 'vitest';
import type { Game } from '../../src/engine/game/game.ts';
import type { SceneNode as Node } from '../../src/engine/nodes/node.ts';
import { test } from '../../tools/browser-test.ts';

declare const game: Game;
declare const SceneNode: typeof Node;
declare let textures: number;

test('all popups open in the browser, and give back every texture and node', async ({ page }) => {
  const errors: string[] = [];
  page.on('pageerror', ({ message }) => errors.push(message));
  await page.addInitScript(() => {
    const gl = WebGL2RenderingContext.prototype;
    const { createTexture, deleteTexture } = gl;
    Object.assign(window, { textures: 0 });
    gl.createTexture = function () {
      textures++;
      return createTexture.call(this);
    };
    gl.deleteTexture = function (texture) {
      textures--;
      deleteTexture.call(this, texture);
    };
  });
  await page.goto(`/?screen=screens`);
  const look = () => page.evaluate(() => ({ nodes: game.screen.all(SceneNode).length, textures }));
  await page.waitForFunction(() => 'game' in window && game.screen.find('greetBtn'));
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
    for (let now = await look(); now.nodes !== nodes; now = await look()) {
      await page.keyboard.press('Escape');
      await page.waitForTimeout(100);
    }
    return look();
  };
  const first = await round();
  expect([await round(), errors]).toEqual([first, []]);
});
