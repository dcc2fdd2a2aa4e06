import { expect, test } from 'vitest';
import { compileScene } from '../../../src/engine/scenes/compile.ts';
import { SceneFile } from '../../../src/engine/scenes/scene-file.ts';
import { button, clip, container, fill, full, list, scene, text, type SourceNode } from '../../../src/engine/scenes/source.ts';
import { blankGame } from '../../../src/framework/testkit.ts';
import { crowding } from './crowding.ts';

/** What is found on a screen of 1280 × 720. */
function crowdingOf(...nodes: readonly SourceNode[]): string[] {
  const game = blankGame();
  const source = scene('Test/scene.object', container({}, ...nodes));
  game.screen.add(new SceneFile(compileScene(source), source.path).create(game));
  game.frame(16);
  return crowding(game.screen);
}
const ground = fill('#204060', { size: full });
const press = (id: string, x: number, y: number, size = 100, ...label: SourceNode[]) =>
  button(id, { at: 'top left', x, y, size: [size, size] }, ground, ...label);
const words = (x: number, y: number) => text('Three days', 'label', { id: 'timeTxt', at: 'top left', x, y, size: [100, 40] });
const box = { at: 'top left', x: 100, y: 100, size: [300, 200] } as const;

test.each<[why: string, nodes: SourceNode[], found: string[]]>([
  ['buttons on each other', [press('a', 100, 100), press('b', 150, 100)], ['The button b lies on a.']],
  ['buttons that touch at a corner', [press('a', 100, 100), press('b', 190, 190)], []],
  ['a mark at the corner of a card', [press('card', 100, 100, 200), press('closeBtn', 270, 80, 50)], []],
  ['a button on words', [words(100, 100), press('a', 150, 70)], ['The button a lies on "Three days" (timeTxt).']],
  ['words on their button', [press('a', 100, 100, 100, words(0, 30))], []],
  ['cards in a hand', [press('card', 100, 100), press('card', 150, 100)], []],
  ['a panel over the room', [press('a', 100, 100), words(150, 220), container(box, ground), press('b', 150, 150)], []],
  ['words beyond the edge', [words(1230, 100)], ['"Three days" (timeTxt) is cut off.']],
  ['a button beyond the edge', [press('a', -50, 100)], ['The button a is cut off.']],
  ['what is not there', [press('a', -100, 100), words(1280, 100), container({ hidden: true }, press('b', -50, 100))], []],
  ['a window that cuts words off', [clip(box, words(250, 20))], ['"Three days" (timeTxt) is cut off.']],
  ['a list that goes on', [list('rows', box, ...[1, 2, 3].map((row) => press(`row${row}`, 0, 0, 150)))], []],
  ['a list whose rows are too wide', [list('rows', box, words(250, 0))], ['"Three days" (rows/timeTxt) is cut off.']],
])('%s', (_why, nodes, found) => {
  expect(crowdingOf(...nodes)).toEqual(found);
});
