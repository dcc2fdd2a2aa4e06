/*
 * Plays small scenes written by hand through the whole path from scene file to state machine. Each
 * test builds nodes, states and transitions, opens the file, then sends events or presses buttons
 * and steps the game's frames itself. Results are read from the root node, so the expected numbers
 * depend on the exact length and order of those frames.
 */
import { expect, test, vi } from 'vitest';
import type { ButtonNode } from '../input/button.ts';
import { HandWrittenScene, section } from '../scenes/testkit.ts';

test('a transition starts only in its source, and inner states hear an event first', () => {
  const file = new HandWrittenScene();
  const node = file.node('container');
  const [closed, open] = [file.state(node, 'closed', { first: true }), file.state(node, 'open')];
  const [full, empty] = [file.state(node, 'full', { parent: open, first: true }), file.state(node, 'empty', { parent: open })];
  file.transition(closed, open, 'tap');
  file.transition(open, closed, 'tap');
  file.transition(full, empty, 'tap');
  file.transition(empty, full, 'fill');
  const { root } = file.open();
  const after = (event: string) => (root.states!.sendEvent(event), root.states!.active.join());
  // The first "fill" finds no transition out of `closed`. The second "tap" is taken by `full`
  // inside `open`, so `open` stays; the last one finds no "tap" leading out of `empty` and falls
  // through to `open`, which closes.
  expect(['fill', 'tap', 'tap', 'fill', 'tap', 'tap'].map(after)).toEqual([
    'closed',
    'open,full',
    'open,empty',
    'open,full',
    'open,empty',
    'closed',
  ]);
});

test('a state is entered when the action of its transition is over, and plays all its own actions', () => {
  const file = new HandWrittenScene();
  const node = file.node('container');
  const enter = [file.move(node, 'Angle', 0, 10, 50), file.set(node, 'PositionY', 7)];
  const [from, to] = [file.state(node, 'from', { first: true }), file.state(node, 'to', { enter })];
  // An entering action starts together with the transition, so the scale is 2 in the first frame
  // already, while the enter actions still wait.
  file.add(section.onEntering, to, file.set(node, 'ScaleX', 2));
  file.add(section.onTransition, file.transition(from, to, 'go'), file.move(node, 'PositionX', 0, 100, 100));
  const { game, root } = file.open();
  const log: unknown[] = [];
  const { entered, enterAction } = root.states!.findStateById('to')!;
  entered.add(() => void log.push('entered'));
  enterAction.done.add(() => void log.push('done'));
  root.state = 'go';
  // At 50 ms the transition is halfway. At 100 ms it ends and the state is entered within that
  // frame, which sets `y` to 7 and starts the turn from 0. At 150 ms the turn ends. Signals are
  // logged before the row of their frame, as the frame runs first.
  for (let i = 0; i < 3; i++) log.push((game.frame(50), [root.scaleX, root.x, root.y, root.angle, root.settled]));
  expect(log).toEqual([[2, 50, 0, 0, false], 'entered', [2, 100, 7, 0, false], 'done', [2, 100, 7, 10, true]]);
});

test('whoever sends an event can wait for its state after that, even for one that is over at once', () => {
  const file = new HandWrittenScene();
  const node = file.node('container');
  file.transition(-1, file.state(node, 'go'), 'go');
  const { game, root } = file.open();
  const log: string[] = [];
  root.states!.sendEvent('go');
  // The enter action is empty and over within `sendEvent`, yet this late listener is still told,
  // because `done` is put off to the next frame. The second frame shows that it comes only once.
  root.states!.findStateById('go')!.enterAction.done.add(() => void log.push('done'));
  game.frame(16);
  game.frame(16);
  expect(log).toEqual(['done']);
});

test('what moves without end rests while it lies in something hidden, and goes on from there', () => {
  const file = new HandWrittenScene();
  const node = file.node('container');
  file.state(node, 'swings', { first: true, enter: [file.action(section.repeat, 0, file.move(node, 'PositionX', 0, 100, 100))] });
  const { game, root } = file.open();
  // Hiding and showing each take effect one frame late: the first hidden frame still moves from 40
  // to 60, and the first one shown again still rests, so that pair adds only 20.
  const places = [false, true, true, false].map((isHidden) => {
    root.parent!.hidden = isHidden;
    game.frame(20);
    game.frame(20);
    return root.x;
  });
  expect(places).toEqual([40, 60, 60, 80]);
});

test('a child of a parallel state starts its transition again with every event, without being entered again', () => {
  const file = new HandWrittenScene();
  const node = file.node('container');
  const parent = file.state(node, 'both', { first: true, isParallel: true });
  const shake = file.state(node, 'shake', { parent, enter: [file.set(node, 'Angle', 5)] });
  file.state(node, 'glow', { parent });
  file.add(section.onTransition, file.transition(shake, shake, 'hit'), file.move(node, 'PositionX', 0, 100, 100));
  const { game, root } = file.open();
  // Entering the state again would set the angle back to 5, so a 0 at the end proves that it
  // wasn't.
  root.angle = 0;
  // The second "hit" cuts the first run short and begins at 0 again, which gives 30 and not 90.
  const places = [60, 30].map((ms) => (root.states!.sendEvent('hit'), game.frame(ms), root.x));
  expect([places, root.angle, root.states!.active]).toEqual([[60, 30], 0, ['both', 'shake', 'glow']]);
});

test('states follow the signals of the node that their rules name, with the values that they ask for', () => {
  const file = new HandWrittenScene();
  const [one, other] = ['one', 'other'].map((Id) => file.node('button', { Id })) as [number, number];
  const node = file.node('container', {}, one, other);
  const [up, down, done] = [file.state(node, 'up', { first: true }), file.state(node, 'down'), file.state(node, 'done')];
  const on = (sender: number, signal: string, from: number, to: number, ...values: readonly boolean[]) => {
    const [types, indices] = file.parameters(...values);
    // The empty list of comparers leaves each value to the default comparer.
    const rule = file.add(section.rule, 2, types, indices, file.list());
    file.add(section.signal, sender, file.text(signal), types, file.list(from), file.list(rule));
    file.add(section.transition, from, to, rule);
  };
  on(one, 'StateChanged', up, down, true);
  on(one, 'StateChanged', down, up, false);
  on(other, 'Clicked', up, done);
  const { root, at } = file.open();
  const [first, second] = [at('one'), at('other')] as ButtonNode[];
  // Pressing `one` leads down and releasing it leads up. Pressing `other` changes nothing, since
  // the rules for `StateChanged` name `one` as sender; only its click on release leads to `done`.
  const steps = [() => first!.press.begin(), () => first!.press.end(), () => second!.press.begin(), () => second!.press.end()];
  expect(steps.map((step) => (step(), root.state))).toEqual(['down', 'up', 'up', 'done']);
});

test('a transition between states of different parents is an error while developing, and left out for players', () => {
  const file = new HandWrittenScene();
  const node = file.node('container');
  const outer = file.state(node, 'outer', { first: true });
  // `outer` lies in the chart's root and `inner` in `outer`, so the two have no common parent to
  // hold the transition.
  file.transition(outer, file.state(node, 'inner', { parent: outer }), 'go');
  expect(() => file.open()).toThrow('transition 0: source and target state parent not equal');
  // The flag is read whenever a chart is built, so opening the same file again takes the other
  // branch.
  vi.stubEnv('DEV', false);
  expect(file.open().root.states!.has('go')).toBe(false);
  vi.unstubAllEnvs();
});
