import { expect, test } from 'vitest';
import { ButtonNode } from '../engine/input/button.ts';
import { isInside } from '../engine/input/touch.ts';
import { fills } from '../engine/layout/layout.ts';
import { FillNode } from '../engine/nodes/fill.ts';
import type { SceneNode } from '../engine/nodes/node.ts';
import { SpriteNode } from '../engine/nodes/sprite.ts';
import { compileScene } from '../engine/scenes/compile.ts';
import { SceneFile } from '../engine/scenes/scene-file.ts';
import type { SceneSource } from '../engine/scenes/source.ts';
import { blankGame } from '../framework/testkit.ts';
import { middleOf } from '../framework/views/nodes.ts';
import { machine } from '../machine/machine.ts';
import { kitScenes, provideScenes } from '../machine/view/testkit.ts';
import { range } from '../runtime/numbers.ts';

const files = import.meta.glob<SceneSource | readonly SceneSource[]>('../**/*.scene.ts', { import: 'default' });

/** From back to front, with all that lies in it. */
const drawn = (node: SceneNode): SceneNode[] => [node, ...node.children.flatMap(drawn)];
const isShown = (node: SceneNode): boolean => node.visible && !node.hidden && (!node.parent || isShown(node.parent));

/** A page, menu or question that opens within a scene. One of several looks stands in place of the others, and not over them. */
const isSheet = (node: SceneNode) =>
  !node.visible && !node.press && node.acceptTouch !== false && !node.id.startsWith('look ') && drawn(node).some(({ press }) => press);

/** Buttons behind a sheet that a finger presses through its ground. */
function pressedThrough(sheet: SceneNode, behind: readonly SceneNode[]): SceneNode[] {
  const isLarge = ({ width, height }: SceneNode) => width >= 0.8 * sheet.width && height >= 0.8 * sheet.height;
  const grounds = drawn(sheet).filter((node) => (node instanceof SpriteNode || node instanceof FillNode) && isLarge(node));
  return behind.filter((button) => {
    const middle = middleOf(button);
    return grounds.some((ground) => isInside(ground, middle)) && button.game.touches.nodeAt(middle) === button;
  });
}

test('no finger plays a game through a page that lies over it', async () => {
  const game = blankGame();
  const scenes = (await Promise.all(Object.values(files).map((load) => load()))).flat();
  const faults: string[] = [];
  for (const scene of scenes) {
    const root = new SceneFile(compileScene(scene), scene.path).create(game);
    game.screen.add(root);
    const nodes = drawn(root);
    for (const node of nodes) node.enabled = true; // as if the game waited for the player
    for (const sheet of nodes.filter(isSheet)) {
      sheet.visible = true;
      game.frame(16);
      const behind = nodes.slice(0, nodes.indexOf(sheet)).filter((node) => node.press && isShown(node));
      const pressed = isShown(sheet) ? pressedThrough(sheet, behind).map(({ id }) => id) : [];
      if (pressed.length > 0) faults.push(`${scene.path}: "${sheet.id}" needs acceptTouch. Behind it lie ${pressed.join(', ')}`);
      sheet.visible = false;
    }
    root.dispose();
  }
  expect([faults, scenes.length > 100]).toEqual([[], true]);
});

test('no finger opens a widget through the menus of a machine, not even between their buttons', () => {
  const game = blankGame();
  provideScenes(game, kitScenes(machine(1, {})));
  const root = game.content.sceneNow('game1/machine.object');
  game.screen.add(root);
  const menus = drawn(root).filter(isSheet);
  const leaky = menus.filter((menu) => {
    const widget = Object.assign(new ButtonNode(game), { layout: fills });
    for (const node of [widget, menu]) menu.parent!.add(node);
    menu.visible = true;
    game.frame(16);
    const places = range(20).map((i) => menu.toScreen({ x: menu.width / 2, y: ((i + 0.5) / 20) * menu.height }));
    return places.some((place) => game.touches.nodeAt(place) === widget);
  });
  expect([menus.length > 0, leaky.map(({ id }) => id)]).toEqual([true, []]);
});
