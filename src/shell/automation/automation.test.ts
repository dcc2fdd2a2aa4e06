/*
 * Checks what tests and tools can do to the game through `Automation`, with a real `Game` and a
 * small scene, but no browser canvas. The scene holds one thing for each obstacle expected, such
 * as being covered, hidden, switched off or scrolled away. `open` builds game and scene afresh and
 * runs a frame before anything is touched, so taps and scroll of one test don't reach the next.
 * Tests that wait for movement run further frames themselves.
 */
import { expect, test } from 'vitest';
import { Game } from '../../engine/game/game.ts';
import type { ListNode } from '../../engine/input/list.ts';
import { compileScene } from '../../engine/scenes/compile.ts';
import { SceneFile } from '../../engine/scenes/scene-file.ts';
import { button, container, holder, list, scene } from '../../engine/scenes/source.ts';
import { Automation, clear, expose } from './automation.ts';

const at = (x: number) => ({ at: 'top left', x, size: [100, 100] }) as const;
const rows = Array.from({ length: 9 }, () => holder('row', { size: [100, 100] }, button('rowBtn', { size: [100, 100] })));
/**
 * `edgeBtn` spans 300 to 400, so its middle at 350 is free, but a finger that slips by 12 to 362
 * lands on `neighbour`, which begins at 355.
 */
const source = scene(
  'Test/scene.object',
  container(
    {},
    button('spinBtn', at(100)),
    button('spinBtn', at(300)),
    button('menuBtn', at(500)),
    button('cover', at(500)),
    holder('coins', at(700)),
    button('edgeBtn', { ...at(300), y: 200 }),
    button('neighbour', { ...at(355), y: 200 }),
    button('offBtn', { ...at(100), y: 200 }),
    button('farBtn', at(1400)),
    holder('drawer', { size: [100, 100] }, button('innerBtn', at(0))),
    list('games', { at: 'top left', x: 900, size: [100, 400] }, rows),
  ),
);

function open() {
  const game = new Game();
  game.screen.place(0, 0, 1280, 720);
  const root = new SceneFile(compileScene(source), source.path).create(game);
  game.screen.add(root);
  root.find('offBtn')!.enabled = false;
  root.find('drawer')!.visible = false;
  game.frame(16);
  const taps: string[] = [];
  // Only direct children of the scene are heard, so a test that taps a button in a row must add
  // its own listener.
  for (const button of root.children)
    if (button.id.endsWith('Btn')) button.tapped.add(() => void taps.push(`${button.id} at ${button.bounds().x}`));
  return { game, root, taps, api: new Automation(game, {} as HTMLCanvasElement) };
}

// A click has no duration, so down, move and up are all done before `interact` returns, and `taps`
// can be read at once.
test('a tap goes to the one node that is meant, as from a finger', () => {
  const { api, taps } = open();
  expect([api.interact('//spinBtn[2]', ['GTClick']), taps]).toEqual([true, ['spinBtn at 300']]);
});

test.each([
  ['//spinBtn', '//spinBtn finds 2 items. To touch one, it must find that alone.'],
  ['//nothing', '//nothing finds 0 items. To touch one, it must find that alone.'],
  ['//menuBtn', '//menuBtn takes no touches: cover covers it.'],
  ['//edgeBtn', '//edgeBtn takes no touches: neighbour covers it.'],
  ['//coins', '//coins takes no touches: it listens to no touches.'],
  ['(//row)[9]', '(//row)[9] takes no touches: it is scrolled out of games.'],
  ['//offBtn', '//offBtn takes no touches: it is switched off.'],
  ['//farBtn', '//farBtn takes no touches: it lies outside the screen.'],
  ['//innerBtn', '//innerBtn takes no touches: drawer is hidden.'],
  ['/', "Looks like you're trying to interact with a Game instance. I cannot do it."],
  ['//coins/@id', "Looks like you're trying to interact with a property. I cannot do it."],
])('%s can not be tapped', (query, message) => {
  const { api, taps } = open();
  expect(() => api.interact(query, ['GTClick'])).toThrow(message);
  expect(taps).toEqual([]);
});

test('a swipe scrolls a list', async () => {
  const { api, game, root } = open();
  const games = root.find('games') as ListNode;
  api.interact('//games', ['GTSwipe', 'BOTTOM_TO_UP']);
  // The swipe goes on for 40 ms of real time after `interact` has answered, so frames are run
  // until it shows. The finger travels 396 of the list's 400 units.
  await expect.poll(() => (game.frame(16), games.scroll)).toBeGreaterThan(300);
});

test('a button in a list that moves can be tapped when that rests', () => {
  const { api, game, root } = open();
  const [second, taps] = ['(//rowBtn)[2]', [] as string[]];
  api.nodes(second)[0]!.tapped.add(() => void taps.push('second'));
  (root.find('games') as ListNode).glideAlong(1)!.goTo(50);
  game.frame(50);
  expect(() => api.interact(second, ['GTClick'])).toThrow('its list moves');
  game.frame(2000);
  game.frame(16);
  api.interact(second, ['GTClick']);
  expect(taps).toEqual(['second']);
});

test('the game joins what a driver has put on the page, and is out of reach after it has been cleared', async () => {
  const { api, game } = open();
  Object.assign(globalThis, { tessaron: { driver: 'mine' } });
  expose(game, {} as HTMLCanvasElement);
  expect(Object.keys(tessaron!)).toEqual(['driver', 'game', 'api']);
  clear();
  // `toPNG` asks for the global game before it looks at the canvas, so an empty object will do for
  // one.
  await expect(api.toPNG()).rejects.toThrow('Link to current game not found!');
});
