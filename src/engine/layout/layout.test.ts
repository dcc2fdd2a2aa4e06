/*
 * Checks layout through real scenes: each test describes a tree with the builders of `source.ts`,
 * `show` compiles it and runs one frame, and `boxes` reads back rounded screen rectangles by id.
 * What changes after that first frame is only marked as waiting, so the tests run another frame
 * before they read sizes. Several tests put their own `measure` on a node to stand for text that
 * wraps, and then report the change themselves through `contentResized`. Expected numbers follow
 * from the arithmetic in `layout.ts`, including its free edge of 24 units and its limit of 1120
 * for narrow screens.
 */
import { expect, test } from 'vitest';
import { Game } from '../game/game.ts';
import { byHand, SceneNode } from '../nodes/node.ts';
import { compileScene } from '../scenes/compile.ts';
import { SceneFile } from '../scenes/scene-file.ts';
import { column, container, full, holder, row, scene, type SourceNode, text } from '../scenes/source.ts';
import { plainStyle } from '../text/look-properties.ts';
import { Typefaces } from '../text/typeface.ts';
import { fills } from './layout.ts';

/**
 * The default safe area has a notch only on the left, so a node with `safe: true` keeps 60 units
 * free there and 24 at the other edges.
 */
function show(root: SourceNode, width: number, height: number, safeArea = { left: 60, top: 0, right: 0, bottom: 0 }): Game {
  const game = new Game();
  game.content = { translate: String, style: () => plainStyle(''), typefaces: new Typefaces() } as never;
  game.safeArea = safeArea;
  // The size has to be set before the first frame, because both the shape of the screen and all
  // shares are worked out from it.
  game.screen.place(0, 0, width, height);
  game.screen.add(new SceneFile(compileScene(scene('Test/scene.object', root)), 'Test/scene.object').create(game));
  game.frame(0);
  return game;
}
/** x, y, width and height on the screen of all that has an id and can be seen. */
function boxes({ screen }: Game) {
  const all = screen.all(SceneNode).map((node) => [node.id, Object.values(node.bounds()).map(Math.round)] as const);
  // Nodes without an id are left out, and so are those whose rounded width is 0. A node that is
  // `gone` is placed at scale 0, so it is missing from the result instead of having an empty box.
  return Object.fromEntries(all.filter(([id, box]) => id && box[2]));
}

const page = container(
  {},
  container({ id: 'bar', at: 'top', size: ['100%', 66] }, holder('menu', { at: 'right', x: -24, size: [50, 50] })),
  container({ id: 'popup', size: [1000, 600], fit: 0.92 }, holder('close', { at: 'top right', size: [80, 80] })),
  holder('spin', { at: 'bottom left', safe: true, size: [200, 200], upright: { at: 'bottom' }, narrow: { gone: true } }),
  row(
    { at: 'bottom right', gap: 10 },
    holder('name', { size: [50, 50] }),
    holder('level', { size: [50, 50], narrow: { gone: true }, upright: { gone: true } }),
  ),
  holder('back', { size: [1600, 720], fit: 'cover' }),
);
/**
 * The popup on 4:3: its shares are 960 / 1000 and 720 / 600, so the scale is 0.96 * 0.92 = 0.8832,
 * which gives 883 by 530, and its button of 80 shrinks to 71. On the upright screen, `spin` is
 * centred between 60 and 720 - 24, hence x = 60 + (636 - 200) / 2 = 278.
 */
const screens = {
  '20:9': {
    bar: [0, 0, 1600, 66],
    menu: [1526, 8, 50, 50],
    popup: [300, 60, 1000, 600],
    close: [1220, 60, 80, 80],
    spin: [60, 496, 200, 200],
    name: [1490, 670, 50, 50],
    level: [1550, 670, 50, 50],
    back: [0, 0, 1600, 720],
  },
  '4:3': {
    bar: [0, 0, 960, 66],
    menu: [886, 8, 50, 50],
    popup: [38, 95, 883, 530],
    close: [851, 95, 71, 71],
    name: [910, 670, 50, 50],
    back: [-320, 0, 1600, 720],
  },
  upright: {
    bar: [0, 0, 720, 66],
    menu: [646, 8, 50, 50],
    popup: [29, 501, 662, 397],
    close: [638, 501, 53, 53],
    name: [670, 1350, 50, 50],
    spin: [278, 1176, 200, 200],
    back: [-1196, 0, 3111, 1400],
  },
};
test('the bars of a screen make way for the notch and the home bar', () => {
  const bar = (id: 'top' | 'bottom', height: number) => holder(id, { at: id, size: ['100%', height] });
  const screen = container({ safe: 'bars' }, holder('ground', { safe: 'beneath' }), bar('top', 118), bar('bottom', 96));
  // The bars keep the whole 90 at the top free, but only 40 - 16 = 24 at the bottom, so the lower
  // one starts at 1280 - 24 - 96 = 1160. The ground takes those 24 back and is 1190 high.
  const places = boxes(show(screen, 720, 1280, { left: 0, top: 90, right: 0, bottom: 40 }));
  expect(places).toEqual({ ground: [0, 90, 720, 1190], top: [0, 90, 720, 118], bottom: [0, 1160, 720, 96] });
});

test.each([
  ['20:9', 1600, 720],
  ['4:3', 960, 720],
  ['upright', 720, 1400],
] as const)('one source serves a screen of %s, also when the window becomes one', (shape, width, height) => {
  // Starts out wide, so that nodes must change to the places of another shape and not merely to
  // other sizes. No frame follows the emit: the boxes have to be right straight after it.
  const turned = show(page, 1280, 720);
  turned.screen.place(0, 0, width, height);
  turned.resized.emit();
  expect([boxes(show(page, width, height)), boxes(turned)]).toEqual([screens[shape], screens[shape]]);
});

const three = (...sizes: (readonly [number | `${number}%`, number])[]) => sizes.map((size, i) => holder('abc'[i]!, { size }));
// In the first case 400 - 160 = 240 is left over, and half of it stands before `a`. In the second,
// 300 is left over, and two shares of 0.5 get 150 each, so `c` starts at 90 + 150 + 10 = 250.
test.each([
  ['a row stands in the middle', row({ size: [400, 100], gap: 10 }, three([100, 50], [50, 50])), { a: [120, 25], b: [230, 25] }],
  [
    'what is left over is shared',
    row({ size: [400, 50], gap: 10 }, three([80, 50], ['50%', 50], ['50%', 50])),
    { a: [0, 25], b: [90, 25], c: [250, 25] },
  ],
  [
    'a row without a size is as large as what it holds',
    row({ at: 'top left', gap: 10 }, three([80, 50], [50, 70])),
    { a: [0, 10], b: [90, 0] },
  ],
  [
    'a grid fills its lines',
    column({ at: 'top left', gap: 10, columns: 2 }, three([80, 50], [80, 50], [80, 50])),
    { a: [0, 0], b: [90, 0], c: [0, 60] },
  ],
])('%s', (_, root, places) => {
  const found = boxes(show(container({ at: 'top left', size: [400, 100] }, root), 1280, 720));
  expect(Object.fromEntries(Object.entries(found).map(([id, [x, y]]) => [id, [x, y]]))).toEqual(places);
});

test('a row closes the gap when something in it is hidden or goes', () => {
  const game = show(row({ at: 'top left', gap: 10 }, three([80, 50], [50, 50], [20, 50])), 1280, 720);
  // Runs a frame before it reads, since hiding and disposing take effect on the layout only there.
  // `c` moves from 80 + 10 + 50 + 10 = 150 to 60, then to 0.
  const xOf = () => (game.frame(0), boxes(game).c?.[0]);
  const places = [xOf()];
  game.screen.find('a')!.visible = false;
  places.push(xOf());
  game.screen.find('b')!.dispose();
  places.push(xOf());
  expect(places).toEqual([150, 60, 0]);
});

test('what needs more lines when it is narrow makes the box around it higher', () => {
  const words = holder('words', { size: ['100%', 'own'], margin: [10, 5, 10, 5] });
  const game = show(container({ id: 'box', at: 'top left', size: [220, 'own'] }, words), 1280, 720);
  const node = game.screen.find('words')!;
  // The margins leave 220 - 20 = 200 for the words, so they are 4000 / 200 = 20 high and the box
  // is 20 + 5 + 5 = 30.
  node.measure = (width) => ({ width, height: 4000 / width });
  node.layout!.contentResized(node);
  game.frame(0);
  expect(boxes(game)).toEqual({ box: [0, 0, 220, 30], words: [10, 5, 200, 20] });
});

test('a picture takes what the words below it leave, and they leave most of it', () => {
  const tile = column(
    { at: 'top left', size: [100, 140] },
    holder('picture', { size: full }),
    holder('words', { size: ['100%', 'up to 40'] }),
  );
  const game = show(tile, 1280, 720);
  const words = game.screen.find('words')!;
  // With 20 the words leave 140 - 20 = 120 to the picture. With 90 they are cut to their limit of
  // 40, which leaves 100.
  const heights = [20, 90].map((height) => {
    words.measure = (width) => ({ width, height });
    words.layout!.contentResized(words);
    game.frame(0);
    return [game.screen.find('picture')!.height, words.height];
  });
  expect(heights).toEqual([
    [120, 20],
    [100, 40],
  ]);
});

test('what is wider than its share because of its least size is as high as its words are there', () => {
  const game = show(
    container({ id: 'around', at: 'top left', size: [100, 'own'], minSize: [400, 0] }, holder('words', { size: ['100%', 'own'] })),
    1280,
    720,
  );
  const words = game.screen.find('words')!;
  // Measured at the least width of 400 this gives 20; at the 100 that the size asks for, it would
  // give 80.
  words.measure = (width) => ({ width, height: 8000 / width });
  words.layout!.contentResized(words);
  game.frame(0);
  expect(boxes(game)['around']).toEqual([0, 0, 400, 20]);
});

test('what is as large as its content, but has a least width, is as high as its words are there', () => {
  const game = show(
    container({ id: 'around', at: 'top left', size: ['own', 'own'], minSize: [400, 0] }, holder('words', { size: ['100%', 'own'] })),
    1280,
    720,
  );
  const words = game.screen.find('words')!;
  // With no width known yet, the first measurement yields a height of 1. Only the second one, at
  // the least width of 400, yields 20.
  words.measure = (width) => ({ width: Math.min(width, 8000), height: Math.max(1, 8000 / width) });
  words.layout!.contentResized(words);
  game.frame(0);
  expect(boxes(game)['around']).toEqual([0, 0, 400, 20]);
});

test('nodes keep their least size, and an empty text may give up its room and gap', () => {
  const lines = column(
    { at: 'top left', size: [100, 'own'], gap: 10 },
    holder('least', { at: 'left', size: ['10%', 5], minSize: [40, 20] }),
    text('', 'body', { collapseEmptyText: true }),
    container({ id: 'holding', at: 'left', size: [10, 10], minimumFromPref: true }, holder('', { size: [60, 30] })),
  );
  // `holding` starts at 20 + 10 = 30: had the empty text counted, a second gap would push it to
  // 40. It grows from 10 by 10 to the 60 by 30 of what it holds.
  expect(boxes(show(lines, 1280, 720))).toEqual({ least: [0, 0, 40, 20], holding: [0, 30, 60, 30] });
});

test('what comes into something that stands by hand is laid out, whatever else changes in that frame', () => {
  const game = show(container({ id: 'around' }, holder('thing', { size: [100, 100] }, holder('icon', { size: [40, 40] }))), 1600, 720);
  const [around, thing, icon] = ['around', 'thing', 'icon'].map((id) => game.screen.find(id)!);
  const picture = () => Object.assign(new SceneNode(game), { layout: fills });
  const [first, second] = [picture(), picture()];
  thing!.layout!.contentResized(thing!); // it waits for its place when somebody takes it in hand
  thing!.layout = byHand;
  icon!.add(first);
  game.frame(16);
  // Now an outer node waits in the same frame as `second`. Its layout stops at `thing`, which is
  // placed by hand, so `second` must be laid out on its own and not be taken as done with
  // `around`.
  around!.layout!.contentResized(around!);
  icon!.add(second);
  game.frame(16);
  expect([first.width, second.width]).toEqual([40, 40]);
});

test('a row that comes with all that stands in it is as large as its place', () => {
  const game = show(holder('page', { size: [300, 100] }), 1600, 720);
  const make = (root: SourceNode) => new SceneFile(compileScene(scene('Test/part.object', root)), 'Test/part.object').create(game);
  const rules = make(row({ id: 'rules', size: ['100%', '100%'] }));
  game.screen.find('page')!.add(rules);
  // The row and both children wait for the same frame. The row must be placed first to become 300
  // wide; then its two full shares split that into 150 each.
  for (const id of ['first', 'second']) rules.add(make(container({ id, size: ['100%', '100%'] })));
  game.frame(16);
  expect(['rules', 'first', 'second'].map((id) => game.screen.find(id)!.width)).toEqual([300, 150, 150]);
});
