import { expect, test } from 'vitest';
import { Game } from '../game/game.ts';
import { SceneNode } from '../nodes/node.ts';
import { compileScene } from '../scenes/compile.ts';
import { SceneFile } from '../scenes/scene-file.ts';
import {
  area,
  button,
  container,
  holder,
  list,
  looks,
  scene,
  scrollBar,
  slider,
  type SourceNode,
  sprite,
  table,
  toggle,
} from '../scenes/source.ts';
import { AreaNode } from './area.ts';
import { ListNode } from './list.ts';
import { thumbOf } from './scroll-bar.ts';
import { SliderNode } from './slider.ts';
import { TableNode } from './table.ts';
import { ToggleNode } from './toggle.ts';
import { isInside, type Touch } from './touch.ts';

/** A screen of 1280 × 720, and fingers on it. */
function play(...nodes: SourceNode[]) {
  const game = new Game();
  game.content = { picture: () => undefined } as never;
  game.screen.place(0, 0, 1280, 720);
  const source = scene('Test/scene.object', container({}, nodes));
  const root = new SceneFile(compileScene(source), source.path).create(game);
  game.screen.add(root);
  const log: string[] = [];
  for (const id of ['a', 'b', 'c']) root.find(id)?.tapped.add(() => void log.push(id));
  let time = 0;
  const frames = (count = 1) => {
    for (; count > 0; count--) game.frame(((time += 16), 16));
  };
  frames();
  const finger = (id: number) => ({
    down: (x: number, y: number) => game.touches.down(id, { x, y }, time),
    move: (x: number, y: number) => (frames(), game.touches.move(id, { x, y }, time)),
    up: (x: number, y: number) => game.touches.up(id, { x, y }, time),
  });
  return { game, root, log, frames, thumb: finger(1), index: finger(2) };
}

const at = (id: string, x: number, y: number, size = 100) => button(id, { at: 'top left', x, y, size: [size, size] });

test.each([
  [
    'a tap',
    [
      ['down', 50, 50],
      ['up', 60, 60],
    ],
    ['a'],
  ],
  [
    'a press that ends elsewhere',
    [
      ['down', 50, 50],
      ['move', 300, 50],
      ['up', 300, 50],
    ],
    [],
  ],
  [
    'a press that slides off and comes back',
    [
      ['down', 50, 50],
      ['move', 300, 50],
      ['move', 50, 50],
      ['up', 50, 50],
    ],
    ['a'],
  ],
  [
    'a press that begins elsewhere',
    [
      ['down', 300, 300],
      ['move', 50, 50],
      ['up', 50, 50],
    ],
    [],
  ],
  [
    'a tap right beside a small button',
    [
      ['down', 205, 5],
      ['up', 205, 5],
    ],
    ['b'],
  ],
] as const)('%s', (_, moves, taps) => {
  const { thumb, log } = play(at('a', 0, 0), at('b', 210, 10, 20));
  for (const [what, x, y] of moves) thumb[what](x, y);
  expect(log).toEqual(taps);
});

const half = (...nodes: SourceNode[]) => holder('half', { at: 'top left', size: [800, 400], scale: 0.5 }, nodes);

test.each([
  { on: [at('a', 0, 0, 300), at('b', 100, 100, 40)], touch: [91, 120], presses: 'b', why: 'it lands beside a small button on a large one' },
  { on: [at('a', 0, 0, 300), at('b', 100, 100, 40)], touch: [60, 120], presses: 'a', why: 'it lands further away' },
  {
    on: [at('a', 0, 0, 78), at('b', 56, 48, 44)],
    touch: [39, 39],
    presses: 'a',
    why: 'it lands in the middle of a button that is small, too',
  },
  { on: [half(at('a', 0, 0, 300), at('b', 100, 100, 40))], touch: [25, 60], presses: 'b', why: 'all is drawn at half its size' },
  { on: [at('a', 100, 0, 40), at('b', 160, 0, 40)], touch: [145, 20], presses: 'a', why: 'the left one of two is nearer' },
  { on: [at('a', 100, 0, 40), at('b', 160, 0, 40)], touch: [155, 20], presses: 'b', why: 'the right one of two is nearer' },
  { on: [at('a', 0, 0, 20)], touch: [50, 50], by: [16, 16], presses: 'a', why: 'it slips away from a small button' },
  {
    on: [list('c', { at: 'top left', size: [300, 300] }, [at('a', 0, 0), holder('', { size: [100, 900] })])],
    touch: [50, 50],
    by: [0, 18],
    presses: 'a',
    why: 'it slips along a list',
  },
])('a tap presses $presses: $why', ({ on, touch: [x = 0, y = 0], by: [right, down] = [8, 8], presses }) => {
  const { thumb, log } = play(...on);
  thumb.down(x, y);
  thumb.move(x + right!, y + down!);
  thumb.up(x + right!, y + down!);
  expect(log).toEqual([presses]);
});

test('a button that a popup covers under the finger is not pressed', () => {
  const { thumb, log, root } = play(at('a', 0, 0), holder('veil', { acceptTouch: true }), at('b', 0, 0));
  const popup = ['veil', 'b'].map((id) => root.find(id)!);
  for (const node of popup) node.visible = false;
  thumb.down(50, 50);
  for (const node of popup) node.visible = true;
  thumb.up(50, 50);
  expect(log).toEqual([]);
});

test('a thumb that rests on a button keeps no other finger from playing, and presses nothing when it leaves', () => {
  const { thumb, index, frames, log } = play(at('a', 0, 0), at('b', 200, 0));
  thumb.down(50, 50);
  frames(60);
  index.down(250, 50);
  index.up(250, 50);
  thumb.up(50, 50);
  expect(log).toEqual(['b']);
});

test('only one button is pressed at a time, and none that has gone or been switched off', () => {
  const { thumb, index, log, root } = play(at('a', 0, 0), at('b', 200, 0), at('c', 400, 0));
  thumb.down(50, 50);
  index.down(250, 50);
  index.up(250, 50);
  thumb.up(50, 50);
  thumb.down(250, 50);
  root.find('b')!.enabled = false;
  thumb.up(250, 50);
  thumb.down(450, 50);
  root.find('c')!.dispose();
  thumb.up(450, 50);
  expect(log).toEqual(['a']);
});

test('what lies in front keeps touches from what lies behind, also when it is switched off', () => {
  const { thumb, log, root } = play(at('a', 0, 0), holder('b', { at: 'top left', size: [300, 300] }));
  const tap = () => {
    thumb.down(50, 50);
    thumb.up(50, 50);
  };
  tap();
  root.find('b')!.enabled = false;
  tap();
  root.find('b')!.visible = false;
  tap();
  expect(log).toEqual(['b', 'a']);
});

test('buttons can be tapped where a cut of another size than its node leaves them to be seen', () => {
  const { thumb, log, root } = play(holder('cut', { at: 'top left', size: [0, 0] }, at('a', 0, 0), at('b', 200, 0)));
  root.find('cut')!.refine({ clip: true, scissor: { x: 0, y: 0, width: 150, height: 100 } });
  for (const x of [50, 250]) {
    thumb.down(x, 50);
    thumb.up(x, 50);
  }
  expect(log).toEqual(['a']);
});

test('a tutorial can let the player touch one thing only', () => {
  const { game, thumb, log, root } = play(at('a', 0, 0), at('b', 200, 0));
  const isAllowed = (touch: Touch) => isInside(root.find('b')!, touch);
  const tapBoth = () => {
    for (const x of [50, 250]) {
      thumb.down(x, 50);
      thumb.up(x, 50);
    }
  };
  game.touches.filters.add(isAllowed);
  tapBoth();
  game.touches.filters.delete(isAllowed);
  tapBoth();
  expect(log).toEqual(['b', 'a', 'b']);
});

test('a finger lets go of everything when the player leaves the game', () => {
  const { game, thumb, log } = play(at('a', 0, 0));
  game.touches.ended.add(() => void log.push('let go'));
  thumb.down(50, 50);
  game.paused.emit();
  thumb.up(50, 50);
  expect(log).toEqual(['let go']);
});

test('a long press is no tap', () => {
  const { thumb, log, root, frames } = play(at('a', 0, 0));
  root.find('a')!.held.add(() => log.push('held'));
  thumb.down(50, 50);
  frames(40);
  thumb.up(50, 50);
  expect(log).toEqual(['held']);
});

test('a toggle changes with every tap, and a tap can turn a card without any code', () => {
  const { thumb, root } = play(
    toggle('sound', { at: 'top left', size: [100, 100] }, holder('off'), holder('on')),
    looks({ id: 'card', at: 'bottom left', size: [100, 100] }, { front: holder('front', { enters: 'back' }), back: holder('back') }),
  );
  const sound = root.findAs(ToggleNode, 'sound')!;
  const seen: unknown[] = [];
  sound.changed.add((isOn) => seen.push(isOn));
  for (const y of [50, 50, 50, 670]) {
    thumb.down(50, y);
    thumb.up(50, y);
    seen.push([root.find('off')!.visible, root.find('on')!.visible, root.find('card')!.state].join());
  }
  expect(seen).toEqual([true, 'false,true,front', false, 'true,false,front', true, 'false,true,front', 'false,true,back']);
});

test('a slider follows the finger at once, also within a list', () => {
  const knob = holder('knob', { size: [40, 40] });
  const { thumb, root } = play(list('list', { at: 'top left', size: [400, 500] }, slider('volume', { size: [240, 40] }, knob)));
  const volume = root.findAs(SliderNode, 'volume')!;
  const seen = [volume.value];
  volume.changed.add((value) => seen.push(value));
  thumb.down(200, 20);
  thumb.move(250, 60);
  thumb.up(900, 60);
  expect([seen, root.find('knob')!.x]).toEqual([[0, 0.5, 0.75, 1], 100]);
});

test('a list follows the finger, which then taps nothing, runs on when thrown, and stops at a touch', () => {
  const rows = Array.from({ length: 20 }, (_, i) => button(i === 0 ? 'a' : `row ${i}`, { size: ['100%', 100] }));
  const { thumb, log, root, frames } = play(list('list', { at: 'top left', size: [400, 500] }, rows));
  const scroll = () => Math.round((root.find('list') as ListNode).scroll);
  thumb.down(50, 50);
  thumb.move(50, 45);
  thumb.up(50, 45);
  const tapped = [...log];
  thumb.down(50, 400);
  for (let y = 380; y >= 300; y -= 20) thumb.move(50, y);
  const held = scroll();
  thumb.up(50, 300);
  frames(10);
  const thrown = scroll();
  thumb.down(50, 50);
  frames(10);
  const stopped = scroll();
  thumb.up(50, 50);
  frames(200);
  expect([tapped, log, held, thrown > 200, stopped === thrown, scroll() === thrown]).toEqual([['a'], ['a'], 80, true, true, true]);
});

test('a list that was pulled beyond its end springs back', () => {
  const { thumb, root, frames } = play(list('list', { at: 'top left', size: [400, 500] }, holder('row', { size: [400, 800] })));
  const node = root.find('list') as ListNode;
  thumb.down(50, 50);
  thumb.move(50, 250);
  const pulled = node.scroll;
  thumb.up(50, 250);
  frames(100);
  expect([pulled < -50 && pulled > -200, node.scroll]).toEqual([true, 0]);
});

test.each([
  { left: 6, scroll: 100, why: 'stands at its new end' },
  { left: 2, scroll: 0, why: 'shows the rows that are left' },
  { left: 6, scroll: 100, why: 'goes no further than there', isOnItsWay: true },
])('a list that loses rows while it is scrolled $why', ({ left, scroll, isOnItsWay }) => {
  const row = holder('row', { size: [400, 100] });
  const { root, frames } = play(list('list', { at: 'top left', size: [400, 500] }, Array<SourceNode>(20).fill(row)));
  const node = root.find('list') as ListNode;
  if (isOnItsWay) node.scrollTo(node.end);
  else node.scroll = node.end;
  frames();
  for (const row of [...node.all(SceneNode)].filter(({ id }) => id === 'row').slice(left)) row.dispose();
  frames(200);
  expect([node.scroll, node.range.first]).toEqual([scroll, 0]);
});

test.each([
  { count: 2, x: 150, why: 'few stand in the middle' },
  { count: 8, x: 0, why: 'those that fill it begin at the edge' },
])('of $count items beside each other, $why', ({ count, x }) => {
  const items = Array.from({ length: count }, (_, i) => holder(`item${i}`, { size: [100, 100] }));
  const { root, frames } = play(list('list', { at: 'top left', size: [500, 100], flow: 'right', centersFew: true }, items));
  frames(2);
  expect(root.find('item0')!.toScreen({ x: 0, y: 0 }).x).toBe(x);
});

test('where few stand in the middle, the last line does, too', () => {
  const items = [0, 1, 2].map((i) => holder(`item${i}`, { size: [100, 100] }));
  const { root, frames } = play(list('list', { at: 'top left', size: [500, 200], flow: 'right', columns: 2, centersFew: true }, items));
  frames(2);
  expect([0, 1, 2].map((i) => root.find(`item${i}`)!.toScreen({ x: 0, y: 0 }))).toEqual([
    { x: 150, y: 0 },
    { x: 150, y: 100 },
    { x: 250, y: 50 },
  ]);
});

test.each([
  { count: 4, heights: [100, 100], why: 'grow until they fill it' },
  { count: 2, heights: [120], why: 'grow so far and no further' },
  { count: 10, heights: [80, 80, 80, 80, 80], why: 'that fill it stay as they are' },
])('of $count items in pairs below each other, those $why', ({ count, heights }) => {
  const items = Array.from({ length: count }, (_, i) => holder(`item${i}`, { size: ['100%', '100%'], minSize: [0, 80] }));
  const { root, frames } = play(list('list', { at: 'top left', size: [400, 210], columns: 2, gap: 10, growsFew: 1.5 }, items));
  frames(2);
  expect(heights.map((_, line) => root.find(`item${2 * line}`)!.height)).toEqual(heights);
});

test('a row fades at the end of a list only while it is cut there', () => {
  const rows = [0, 1, 2].map(() => holder('', { size: ['100%', 100] }));
  const fade = sprite('fade', { id: 'fade', at: 'bottom' });
  const { root, frames } = play(fade, list('list', { at: 'top left', size: [300, 200], mask: 'fade', softEnd: 40 }, rows));
  frames(2);
  const lowered = [0, 10, 50, 90, 100].map((scroll) => {
    root.findAs(ListNode, 'list')!.scroll = scroll;
    return root.find('fade')!.y;
  });
  expect(lowered).toEqual([40, 10, 0, 10, 40]);
});

test('items beside each other grow until they fill the list, too', () => {
  const items = [0, 1].map((i) => holder(`item${i}`, { size: ['100%', '100%'], minSize: [80, 0] }));
  const { root, frames } = play(list('list', { at: 'top left', size: [210, 100], flow: 'right', gap: 10, growsFew: 1.5 }, items));
  frames(2);
  expect([0, 1].map((i) => root.find(`item${i}`)!.width)).toEqual([100, 100]);
});

test.each([
  { asks: ['0-0', '0-6', '499-506'], why: 'once the first is there' },
  { lengthOf: () => 100, asks: ['0-6', '499-506'], why: 'at once if it knows their lengths' },
])('a long list asks only for the rows that are seen, $why', ({ lengthOf, asks }) => {
  const { game, root, frames } = play(list('list', { at: 'top left', size: [400, 500] }));
  const node = root.find('list') as ListNode;
  node.lengthOf = lengthOf;
  const asked: string[] = [];
  const row = new SceneFile(compileScene(scene('Row', container({ size: [400, 100] }))), 'Row');
  node.ranged.add(() => {
    const { first, last } = node.range;
    asked.push(`${first}-${last}`);
    for (let i = first; i <= last; i++) node.put(i, row.create(game));
  });
  node.count = 1000;
  frames(2);
  node.scroll = 50_000;
  frames(2);
  expect([asked, node.end]).toEqual([asks, 99_500]);
});

test('rows of a list come and go together while it is scrolled', () => {
  const { root, frames } = play(list('list', { at: 'top left', size: [400, 250] }));
  const node = root.find('list') as ListNode;
  node.rowLength = 100;
  node.count = 20;
  frames();
  const asked: string[] = [];
  node.ranged.add(() => void asked.push(`${node.scroll}: ${node.range.first}-${node.range.last}`));
  for (let i = 0; i < 40; i++) node.scroll += 10;
  expect(asked).toEqual(['50: 0-4', '150: 0-5', '250: 1-6', '350: 2-7']);
});

test('a list lays out a row when it comes or grows, and only moves the others', () => {
  const { game, root, frames } = play(list('list', { at: 'top left', size: [400, 250] }));
  const node = root.find('list') as ListNode;
  const source = container({ size: [400, 'own'] }, holder('text', { size: ['100%', 'own'] }));
  const file = new SceneFile(compileScene(scene('Row', source)), 'Row');
  const laidOut: number[] = [];
  const row = (index: number) => {
    const made = Object.assign(file.create(game), { laidOut: () => void laidOut.push(index) });
    const text = made.find('text')!;
    const write = (height: number) => {
      text.measure = (width) => ({ width, height });
      text.layout!.contentResized(text);
    };
    write(100);
    node.add(made);
    return { made, write };
  };
  const rows = [row(0), row(1)];
  const seen = () => {
    frames(2);
    const heights = node.all(SceneNode).flatMap(({ id, height }) => (id === 'text' ? height : []));
    return [laidOut.splice(0), heights, rows.at(-1)!.made.bounds().y];
  };
  const steps = [seen()];
  rows[0]!.write(130);
  steps.push(seen());
  rows.push(row(2));
  steps.push(seen());
  expect(steps).toEqual([
    [[0, 1], [100, 100], 100],
    [[0], [130, 100], 130],
    [[2], [130, 100, 100], 230],
  ]);
});

test.each([
  { to: [60, 55], frames: 1, is: ['a'], why: 'a finger trembles' },
  { to: [150, 70], frames: 1, is: ['right'], why: 'it may leave the node' },
  { to: [70, -40], frames: 1, is: ['up'], why: 'the longer way counts' },
  { to: [400, 50], frames: 60, is: [], why: 'too slow' },
])('a swipe gives $is: $why', ({ to: [x, y], frames: count, is }) => {
  const { root, log, frames, thumb } = play(at('a', 0, 0));
  root.find('a')!.swiped.add((direction) => void log.push(direction));
  thumb.down(50, 50);
  frames(count);
  thumb.up(x!, y!);
  expect(log).toEqual(is);
});

test('an area follows the finger both ways, presses nothing meanwhile, and springs back from its edge', () => {
  const map = container({ size: [1000, 500] }, at('a', 100, 100));
  const { root, log, frames, thumb } = play(
    area('map', { at: 'top left', size: [400, 400] }, map),
    scrollBar('map', 'thumb', { id: 'bar', size: [100, 10] }),
  );
  const node = root.findAs(AreaNode, 'map')!;
  node.scrollFinished.add(() => void log.push(`rests at ${Math.round(node.contentOffset.x)}, ${node.contentOffset.y}`));
  thumb.down(150, 150);
  thumb.move(130, 150);
  thumb.move(129, 150);
  thumb.move(10, -100);
  frames(10);
  thumb.up(10, -100);
  frames(100);
  const [bar] = root.find('bar')!.children[0]!.children;
  expect(log).toEqual(['rests at 120, 100']);
  expect([root.find('a')!.bounds(), bar!.bounds()]).toMatchObject([
    { x: -20, y: 0 },
    { x: 590 + 12, width: 40 },
  ]);
});

test.each([
  { position: 0, limit: 300, thumb: [0, 50], why: 'a quarter is seen' },
  { position: 300, limit: 300, thumb: [150, 50], why: 'at the end' },
  { position: -100, limit: 300, thumb: [0, 40], why: 'pulled beyond the start' },
  { position: 400, limit: 300, thumb: [160, 40], why: 'pulled beyond the end' },
  { position: 50_000, limit: 100_000, thumb: [84, 32], why: 'stays large enough to be seen' },
])('the thumb of a scroll bar lies at $thumb: $why', ({ position, limit, thumb }) => {
  expect(thumbOf({ position, limit, view: 100 }, 200, 32)).toEqual(thumb);
});

test('a touch area takes the place of the box, and a node that accepts no touch lets it pass', () => {
  const over = holder('b', { at: 'top left', size: [400, 400], acceptTouch: false });
  const { log, thumb } = play(button('a', { at: 'top left', size: [100, 100], touchArea: [200, 0, 10, 10] }), over);
  for (const x of [5, 205, 215]) {
    thumb.down(x, 5);
    thumb.up(x, 5);
    log.push('|');
  }
  expect(log.join('')).toBe('b|ba|b|');
});

test('a long drag within a large node is no tap, even if it comes back', () => {
  const { log, thumb } = play(holder('a'));
  for (const way of [20, 200]) {
    thumb.down(100, 100);
    thumb.move(100 + way, 100);
    thumb.up(100, 100);
  }
  expect(log).toEqual(['a']);
});

/** A list of 300 units over rows of 1000. */
function longList() {
  const played = play(list('a', { at: 'top left', size: [300, 300] }, holder('row', { size: [300, 1000] })));
  return { ...played, rows: played.root.findAs(ListNode, 'a')! };
}

test('a list whose taps are wanted still scrolls, and scrolling is no tap', () => {
  const { log, thumb, rows } = longList();
  rows.pointTouch.add(() => void log.push('down'));
  rows.pointTouchUp.add(() => void log.push('up'));
  thumb.down(100, 200);
  thumb.up(100, 200);
  thumb.down(100, 200);
  thumb.move(100, 162);
  thumb.up(100, 162);
  expect([log, rows.scroll]).toEqual([['down', 'up', 'a', 'down'], 18]);
});

test.each([
  { text: 100, at: 0, way: -120, scrolls: [0, 100], wheel: [0, 200], why: 'has nothing to scroll' },
  { text: 1000, at: 0, way: -120, scrolls: [100, 0], wheel: [200, 0], why: 'can go that way' },
  { text: 1000, at: 800, way: -120, scrolls: [800, 100], wheel: [800, 100], why: 'is at its end' },
  { text: 1000, at: 800, way: 120, scrolls: [700, 0], wheel: [800, 0], why: 'comes back from its end' },
])('a list within a list $why: what a finger and the wheel scroll', ({ text, at, way, scrolls, wheel }) => {
  const page = list('page', { size: [300, 200] }, holder('text', { size: [300, text] }));
  const { game, root, frames, thumb } = play(
    list('pages', { at: 'top left', size: [300, 300] }, page, holder('more', { size: [300, 900] })),
  );
  const lists = ['page', 'pages'].map((id) => root.findAs(ListNode, id)!);
  const places = () => lists.map(({ scroll }) => Math.round(scroll));
  lists[0]!.scroll = at;
  thumb.down(100, 150);
  thumb.move(100, 150 + way);
  const dragged = places();
  thumb.up(100, 150 + way);
  frames(100);
  game.touches.wheel({ x: 100, y: 20 }, { x: 0, y: 100 });
  frames(100);
  expect([dragged, places()]).toEqual([scrolls, wheel]);
});

test.each([
  { settings: { sensitivity: 0.5 }, way: -120, scroll: 50, why: 'follows half as far' },
  { settings: { resistance: 0 }, way: 120, scroll: 0, why: 'stops dead at its end' },
  { settings: { resistance: 100 }, way: 120, scroll: -50, why: 'gives less and less' },
])('under a finger a list $why', ({ settings, way, scroll }) => {
  const { thumb, rows } = longList();
  Object.assign(rows.scrollBehaviour, settings);
  thumb.down(100, 150);
  thumb.move(100, 150 + way);
  expect(rows.scroll).toBe(scroll);
});

test('a list takes the given time to scroll somewhere, can be stopped, and weighs the wheel', () => {
  const { game, frames, rows, log } = longList();
  rows.scrollFinished.add(() => void log.push(`${rows.scroll} at ${game.gameTime.totalTime}`));
  rows.scrollToBehaviour.durationInSeconds = 0.16;
  rows.scrollTo(500);
  frames(20);
  rows.scrollTo(0);
  rows.scrollToBehaviour.cancel();
  frames(1);
  rows.wheelSensitivity = 0.3;
  game.touches.wheel({ x: 10, y: 10 }, { x: 0, y: 100 });
  frames(100);
  rows.wheelSensitivity = 0;
  game.touches.hover({ x: 10, y: 10 });
  game.keyboard.keyDown.emit({ key: 'Home', keyCode: 36 });
  frames(100);
  expect([log.slice(0, 2), rows.scroll]).toEqual([['500 at 176', '500 at 352'], 530]);
});

test.each([
  { height: 450, end: 100, why: 'a strip of the first row is left out' },
  { height: 480, end: 60, why: 'enough of it is seen' },
])('a list of $height ends at $end: $why', ({ height, end }) => {
  const { root, frames } = play(list('list', { at: 'top left', size: [300, height], gap: 10 }));
  const node = Object.assign(root.findAs(ListNode, 'list')!, { leastSeen: 30, rowLength: 100, count: 5 });
  frames(2);
  expect(node.end).toBe(end);
});

test.each([
  { snap: undefined, stops: [0, 0, 400, 850, 1200], why: 'in the middle, and one that is longer than the window at its edge' },
  { snap: 'edge', stops: [0, 100, 400, 1000, 1200], why: 'at the edge, if it takes most of the window' },
] as const)('a row that is revealed comes to stand $why', ({ snap, stops }) => {
  const rows = [100, 300, 600, 200, 900].map((height) => holder('row', { size: [300, height] }));
  const { root, frames } = play(list('list', { at: 'top left', size: [300, 500], ...(snap && { snap }) }, rows));
  const node = root.findAs(ListNode, 'list')!;
  const places = rows.map((_, row) => {
    node.reveal(row);
    frames(200);
    return Math.round(node.scroll);
  });
  expect(places).toEqual(stops);
});

test('a list that begins in the gap before a row still does when the row before it gets shorter', () => {
  const rows = ([200, 'own', 600] as const).map((height, i) => holder(`row ${i}`, { size: [300, height] }));
  const { root, frames } = play(list('list', { at: 'top left', size: [300, 400], gap: 16 }, rows));
  const node = root.findAs(ListNode, 'list')!;
  const before = root.find('row 1')!;
  const distanceAt = (height: number) => {
    before.measure = (width) => ({ width, height });
    before.layout!.contentResized(before);
    frames(2);
    return node.scroll - node.spanOf(2)![0];
  };
  distanceAt(300);
  node.scroll = node.spanOf(2)![0] - 14;
  expect(distanceAt(100)).toBe(-14);
});

test('a row that was revealed stays in sight when the list gets another size, unless the player has scrolled', () => {
  const rows = Array.from({ length: 10 }, (_, i) => holder(`row ${i}`, { size: [300, 100] }));
  const { game, root, frames } = play(list('list', { at: 'top left', size: [300, 360] }, rows));
  const node = root.findAs(ListNode, 'list')!;
  const scrollAt = (height: number) => {
    node.height = height;
    frames(2);
    return node.scroll;
  };
  node.reveal(6);
  frames(200);
  const revealed = [node.scroll, scrollAt(200), scrollAt(700), scrollAt(360)];
  game.touches.wheel({ x: 10, y: 10 }, { x: 0, y: -100 });
  frames(200);
  expect([...revealed, node.scroll, scrollAt(200)]).toEqual([470, 550, 300, 470, 370, 370]);
});

test('a list that snaps does so after the wheel, too, but stays at its end', () => {
  const rows = Array.from({ length: 10 }, (_, i) => holder(`row ${i}`, { size: [300, 100] }));
  const { game, root, frames } = play(list('list', { at: 'top left', size: [300, 250], snap: 'edge' }, rows));
  const restsAfter = (...turns: number[]) => {
    for (const y of turns) game.touches.wheel({ x: 10, y: 10 }, { x: 0, y });
    frames(200);
    return root.findAs(ListNode, 'list')!.scroll;
  };
  const places = [restsAfter(60), restsAfter(30), restsAfter(90, 90), restsAfter(Infinity), restsAfter(-Infinity)];
  game.touches.wheel({ x: 10, y: 10 }, { x: 0, y: 300 });
  frames();
  root.findAs(ListNode, 'list')!.scroll = 130; // code may put it anywhere
  expect([...places, restsAfter()]).toEqual([100, 100, 300, 750, 0, 130]);
});

test('a table has only the cells that are seen, and rows as high as their content', () => {
  const { game, root, frames } = play(table('grid', { size: [200, 100], columnWidth: 100, rowHeight: 'own' }));
  const grid = root.findAs(TableNode, 'grid')!;
  const cell = ({ row, column }: { row: number; column: number }) =>
    Object.assign(new SceneNode(game), { id: `${row}:${column}`, height: 50 });
  grid.dataModel = { rowsCount: 1000, columnsCount: 1000, cell };
  const seenAt = (x: number, y: number) => {
    grid.contentOffset = { x, y };
    frames();
    return grid
      .all(SceneNode)
      .flatMap(({ id }) => id || [])
      .sort()
      .join(' ');
  };
  expect([seenAt(0.9, 0), seenAt(101, 50)]).toEqual(['0:0 0:1 1:0 1:1', '1:1 1:2 1:3 2:1 2:2 2:3']);
  grid.dataModel = { rowsCount: 0, columnsCount: 3, cell };
  expect(seenAt(0, 0)).toBe('');
});

test('a row of a table makes room for what comes into its cells later', () => {
  const { game, root, frames } = play(table('grid', { size: [200, 300], columnWidth: 100, rowHeight: 'own' }));
  const file = new SceneFile(
    compileScene(scene('Test/cell.object', holder('text', { at: 'top', size: ['100%', 'own'] }))),
    'Test/cell.object',
  );
  const texts: SceneNode[] = [];
  const write = (height: number) => {
    texts[0]!.measure = (width) => ({ width, height });
    texts[0]!.layout!.contentResized(texts[0]!);
    frames();
    return texts.map((text) => text.toScreen({ x: 0, y: 0 }).y - texts[0]!.toScreen({ x: 0, y: 0 }).y);
  };
  const cell = () => (texts.push(file.create(game)), texts.at(-1)!);
  root.findAs(TableNode, 'grid')!.dataModel = { rowsCount: 2, columnsCount: 1, cell };
  frames();
  expect([write(130), write(160)]).toEqual([
    [0, 130],
    [0, 160],
  ]);
});

test('a slider runs from its least value to its greatest', () => {
  const { root, thumb } = play(slider('bet', { at: 'top left', size: [110, 40] }, holder('knob', { size: [10, 40] })));
  const bet = Object.assign(root.findAs(SliderNode, 'bet')!, { value: 30, min: 20, max: 40 });
  const before = bet.value;
  thumb.down(80, 20);
  expect([before, bet.value]).toEqual([30, 35]);
});

test('a shade that accepts touches keeps them from the button behind it, though nobody listens to it', () => {
  const shade = holder('shade', { at: 'top left', size: [400, 400], acceptTouch: true });
  const { log, thumb } = play(button('a', { at: 'top left', size: [100, 100] }), shade);
  thumb.down(50, 50);
  thumb.up(50, 50);
  expect(log).toEqual([]);
});
