/*
 * Checks that action records, written into a scene file by hand, change and call nodes as time
 * runs. `playing` builds a file with one node whose state holds the action, opens it and enters
 * that state; the tests then step the game by frames and compare what the node shows or which
 * events were heard. Two tests do without it: one drives a timeline with no file at all, the other
 * starts a named action and ticks it itself.
 */
import { expect, test } from 'vitest';
import { start } from '../../runtime/steps.ts';
import type { SceneNode } from '../nodes/node.ts';
import { getPropertyHolder } from '../nodes/properties.ts';
import type { RenderTargetNode } from '../nodes/render-target.ts';
import { float, HandWrittenScene, section } from '../scenes/testkit.ts';
import { findStateDuration } from './states.ts';
import { timed } from './timeline.ts';

/** One node, whose state "go" plays the action. */
function playing(write: (file: HandWrittenScene, node: number) => number, kind: 'container' | 'target' = 'container') {
  const file = new HandWrittenScene();
  const node = file.node(kind);
  // No other action is in the file yet, so those that `write` adds are numbered from 0. Rows that
  // name actions by bare numbers count on this.
  const [go, rest] = [file.state(node, 'go', { enter: [write(file, node)] }), file.state(node, 'rest')];
  file.transition(-1, go, 'go');
  file.transition(go, rest, 'rest');
  const { game, root } = file.open();
  const heard: string[] = [];
  for (const event of ['a', 'b']) root.raised(event).add(() => void heard.push(event));
  root.state = 'go';
  // Looks after each frame, so the first entry belongs to `ms`, not to 0.
  const every = <T>(ms: number, times: number, look: (node: SceneNode) => T) =>
    Array.from({ length: times }, () => (game.frame(ms), look(root)));
  return { root, every, heard };
}
const x = (node: SceneNode) => Math.round(node.x);
const slide = (file: HandWrittenScene, node: number, from = 0, to = 100, ms = 100) => file.move(node, 'PositionX', from, to, ms);
/**
 * The record holds the indices of its parameters among the floats of the file, while the points of
 * `curved` stand in the record itself.
 */
const eased = (file: HandWrittenScene, type: number, parameters: readonly number[], ...children: readonly number[]) =>
  file.action(section.sequenceEx, file.list(...children), type, file.list(...parameters.map((number) => file.value(number)[1])));
const curved = (file: HandWrittenScene, node: number, type: number, points: readonly number[]) =>
  file.on(node, 'PositionX', file.action(section.interpolate, ...file.value(0), file.value(100)[1], 100, type, ...points.map(float)));

type Write = Parameters<typeof playing>[0];
// A row ends with the places after 25, 50, 75 and 100 ms and the length of the state. Three sets
// of 40 ms give 1, 2, 2, 3 and 120. Rounds of 20 ms stand at 5 after 25 ms, and at 0 after 100,
// where the next one begins. The square at half its weight gives 0.5 * 0.25 + 0.5 * 0.5 = 0.375 at
// 50 ms, rounded to 38.
test.each<[string, Write, number[], number]>([
  ['discrete actions take their time', (f, n) => f.sequence(...[1, 2, 3].map((to) => f.set(n, 'PositionX', to, 40))), [1, 2, 2, 3], 120],
  ['an action on an unknown property takes its time too', (f, n) => f.sequence(f.set(n, 'Wings', 2, 50), slide(f, n)), [0, 0, 25, 50], 150],
  [
    'children may stand after their parent',
    (f, n) => [f.sequence(1), f.action(section.parallel, f.list(2)), slide(f, n)][0]!,
    [25, 50, 75, 100],
    100,
  ],
  ['a timed action repeats until its time is up', (f, n) => f.action(section.timed, 60, slide(f, n, 0, 40, 40)), [25, 10, 20, 20], 60],
  ['and ends where a round ends with it', (f, n) => f.action(section.timed, 80, slide(f, n, 0, 40, 40)), [25, 10, 35, 40], 80],
  ['a loop may play thousands of times', (f, n) => f.action(section.repeat, 5000, slide(f, n, 0, 20, 20)), [5, 10, 15, 0], 100_000],
  ['an endless loop counts as nothing', (f, n) => f.action(section.repeat, 0, slide(f, n, 0, 40, 40)), [25, 10, 35, 20], 0],
  ['a sequence eased in by the cube', (f, n) => eased(f, 5, [], slide(f, n)), [2, 13, 42, 100], 100],
  ['a square at half its weight', (f, n) => eased(f, 1, [0.5], slide(f, n)), [16, 38, 66, 100], 100],
  [
    'a curve that swings takes time back over a step',
    (f, n) => eased(f, 4, [3], slide(f, n, 0, 55, 55), slide(f, n, 55, 100, 45)),
    [63, 50, 38, 100],
    100,
  ],
  ['a Bezier curve has its second point first', (f, n) => curved(f, n, 1, [1, 0, 1, 0]), [0, 1, 5, 100], 100],
  ['a Bezier curve through values', (f, n) => curved(f, n, 2, [200, 200, 0, 0]), [114, 163, 155, 100], 100],
])('%s', (_, write, places, length) => {
  const { root, every } = playing(write);
  expect([every(25, 4, x), findStateDuration(root, 'go')]).toEqual([places, length]);
});

test('what says itself when it is over begins no other round as its time runs out', () => {
  let rounds = 0;
  const round = {
    duration: 0,
    work: 1,
    isOpenEnded: true,
    start: () => (rounds++, { seek: (ms: number) => void (at = ms), isOver: () => at >= 50 }),
  };
  let at = 0;
  const head = timed(100, Infinity, round).start({ scene: { nodes: [], hitTesters: [] }, loop() {} });
  // The first round is over at 50. The second is at 50 when the whole time is at 100, so it is
  // over just as time runs out, and neither 100 nor 125 may start a third.
  for (const ms of [25, 50, 75, 100, 125]) head.seek(ms);
  expect(rounds).toBe(2);
});

// Packed colours mix byte by byte: 0x80 and 0 give 0x40. `| 0` makes the number a signed one of 32
// bits. A middle of 127.5 ends as 0x80 from COLORF, but as 127 for ColorA.
test.each([
  ['Position', ['VECTOR_2D', 0, 10], ['VECTOR_2D', 10, 30], { x: 5, y: 20 }],
  ['Size', ['SIZE', 0, 10], ['SIZE', 10, 30], { width: 5, height: 20 }],
  ['Bounds', ['RECTANGLE', 0, 0, 0, 0], ['RECTANGLE', -2, 4, 6, 8], { x: -1, y: 2, width: 3, height: 4 }],
  ['Color', ['COLOR', 0x00_00_00_ff], ['COLOR', 0x80_00_40_ff | 0], 0x40_00_20_ff],
  ['Color', ['COLORF', 0, 0, 0, 1], ['COLORF', 1, 0, 0, 1], 0xff_00_00_80],
  ['ColorA', 0, 255, 127],
] as const)('halfway, "%s" stands between %j and %j', (name, from, to, middle) => {
  const { every } = playing((file, node) => file.move(node, name, from, to, 100));
  expect(every(50, 1, (node) => getPropertyHolder(node, name)!.get(node))).toEqual([middle]);
});

test('a state that is cut short makes the calls that ask for it, and a skip makes all', () => {
  const write: Write = (f, n) => f.sequence(slide(f, n), f.call(n, 'RaiseEvent', ['a']), f.call(n, 'RaiseEvent', ['b'], true));
  const [cut, skipped] = [playing(write), playing(write)];
  cut.every(50, 1, x);
  // At 50 ms neither call is due yet, and only 'b' asks to be made on an interruption.
  cut.root.state = 'rest';
  skipped.root.settle();
  // Settling has made both calls already, so leaving the state must not make 'b' again.
  skipped.root.state = 'rest';
  expect([cut.heard, cut.every(50, 1, x), skipped.heard]).toEqual([['b'], [50], ['a', 'b']]);
});

test('methods are called by name, and one that the node lacks is left out', () => {
  const { root } = playing((f, n) => f.sequence(f.call(n, 'Play'), f.call(n, 'Clear')), 'target');
  expect((root as RenderTargetNode).clearFrame).toBe(true);
});

test('a node plays an action that it has by name', () => {
  const file = new HandWrittenScene();
  const node = file.node('container');
  file.add(section.actionBinding, node, file.text('slide'), slide(file, node));
  const { root } = file.open();
  const action = start(root.actions!.get('slide'), { report() {} });
  // The order of the entries matters: x is read between the ticks, and 40 and 60 ms fill the 100.
  expect([action.tick(40), root.x, action.tick(60), root.actions!.get('slide')!.durationInMilliseconds]).toEqual([false, 40, true, 100]);
});

/**
 * Wraps `inner` in four loops; the numbers of the list don't count. Around a set as action 0, the
 * work is 1000000 at action 2, which the limit still allows, and 1000 times that at action 3.
 */
const nested = (f: HandWrittenScene, inner: number) => [1, 2, 3, 4].reduce((child) => f.action(section.repeat, 1000, child), inner);
test.each<[string, Write]>([
  ['action 3: It would run 1000000000 actions in one frame', (f, n) => nested(f, f.set(n, 'Angle', 1))],
  ['action 0: It holds itself', (f) => [f.sequence(1, 1), f.sequence(0, 0)][0]!],
  ['action 0: "Angle" is given as STRING, but should be FLOAT', (f, n) => f.set(n, 'Angle', 'steep')],
])('a file is refused: %s', (says, write) => {
  expect(() => playing(write)).toThrow(`hand.object: ${says}`);
});

test('loops in loops can be skipped, however long they would take', () => {
  const { root } = playing((f, n) => nested(f, slide(f, n)));
  // 1000 to the fourth power rounds of 100 ms can't be played one by one, so settling has to reach
  // the end of the last round directly.
  root.settle();
  expect([root.settled, root.x]).toEqual([true, 100]);
});
