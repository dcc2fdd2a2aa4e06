/*
 * Writes small scenes in the source language, compiles them, opens them through `SceneFile` and
 * moves time on by hand. The tests then compare what the nodes show after each step, so the
 * expected numbers follow from the durations and the length of the frames.
 */
import { expect, test } from 'vitest';
import { Game } from '../game/game.ts';
import { compileScene } from './compile.ts';
import { SceneFile } from './scene-file.ts';
import {
  container,
  copy,
  eased,
  forever,
  looks,
  on,
  par,
  raise,
  repeat,
  scene,
  type SourceNode,
  speaker,
  sprite,
  target,
  to,
  wait,
} from './source.ts';

function open(root: SourceNode, width = 1280, height = 720) {
  const game = new Game();
  // No picture is ever found, so the tests can rely only on positions, states and effects.
  game.content = { picture: () => undefined } as never;
  game.screen.place(0, 0, width, height);
  const node = new SceneFile(compileScene(scene('Test/scene.object', root)), 'Test/scene.object').create(game);
  game.screen.add(node);
  // A first frame in which no time passes, before a test looks at anything.
  game.frame(0);
  return { game, root: node, at: (id: string) => node.find(id)! };
}

test('a state brings its nodes from where they stand, raises its event, and is over before its loops', () => {
  // The fade takes 100 ms, the ribbon 50 of waiting and 100 of moving, so the whole is over after
  // 150, in the third frame.
  const arrive = par(to({ alpha: [0, 1] }, 100, 'linear'), on('ribbon', wait(50), to({ y: [-40, 0] }, 100, 'linear')));
  const { game, root, at } = open(
    container(
      { states: { show: [arrive, raise('shown'), forever(to({ angle: 10 }, 100))], hide: to({ alpha: 0 }, 100, 'linear') } },
      container({ id: 'ribbon' }),
    ),
  );
  const log: unknown[] = [];
  root.raised('shown').add(() => log.push('shown'));
  const frames = (count: number) => {
    for (; count > 0; count--) {
      game.frame(50);
      log.push([root.alpha, at('ribbon').y, root.settled]);
    }
  };
  root.state = 'show';
  log.push([root.alpha, at('ribbon').y, root.settled]);
  frames(4);
  root.state = 'hide';
  frames(2);
  // "shown" stands before the row of the third frame because it is raised within `game.frame`.
  // From then on the root is settled, although the endless turn still runs.
  expect(log).toEqual([
    [0, -40, false],
    [127 / 255, -40, false],
    [1, -20, false],
    'shown',
    [1, 0, true],
    [1, 0, true],
    [127 / 255, 0, false],
    [0, 0, true],
  ]);
});

test('a node is in one state of each group, and shows one of several looks', () => {
  const { game, root, at } = open(
    container(
      { states: [{ show: to({ alpha: [0, 1] }, 100, 'linear') }, { won: to({ angle: 5 }) }] },
      looks({ id: 'jar' }, { empty: sprite('a', { id: 'a' }), full: sprite('b', { id: 'b' }) }),
    ),
  );
  const seen = () => [at('look empty').visible, at('look full').visible];
  const before = seen();
  root.state = 'show';
  game.frame(50);
  root.state = 'won';
  at('jar').state = 'full';
  game.frame(25);
  // The fade goes on for 50 + 25 of its 100 ms although `won` was entered between: three quarters
  // of 255, rounded down, is 191.
  expect([before, seen(), root.angle, root.alpha]).toEqual([[true, false], [false, true], 5, 191 / 255]);
});

test.each([
  ['a loop plays as often as it says', repeat(2, to({ x: [0, 10] }, 100, 'linear')), [5, 0, 5, 10, 10]],
  ['a list can end slowly as a whole', eased('out', to({ x: 5 }, 100, 'linear'), to({ x: 10 }, 100, 'linear')), [7, 9, 10, 10, 10]],
  ['what appears does so at once, and what goes at the end', [to({ visible: false }, 100), to({ x: 1 })], [0, 1, 1, 1, 1]],
])('%s', (_, go, places) => {
  const { game, root } = open(container({ states: { go } }));
  root.state = 'go';
  // Each expected number stands for one frame of 50 ms, which runs before `x` is read.
  expect(places.map(() => (game.frame(50), Math.round(root.x)))).toEqual(places);
});

test('a mask or copy means the nearest node of its id, and says when there is none', () => {
  // Both cards use the same inner ids, so the parent of the mask shows which logo was found.
  const card = (id: string) => container({ id }, container({ id: 'light', mask: 'logo' }), sprite('logo', { id: 'logo' }));
  const { at } = open(container({}, card('first'), card('second')));
  expect(['first', 'second'].map((id) => at(`${id}/light`).mask?.parent?.id)).toEqual(['first', 'second']);
  expect(() => open(container({}, target('logo', {}), card('first'), copy('first')))).toThrow(
    'should be "first", but there is no target with that id',
  );
});

test('an effect that a state has taken back costs nothing any more', () => {
  const { game, root } = open(container({ saturation: 0, states: { on: to({ saturation: 1 }, 100, 'linear') } }));
  root.state = 'on';
  // Halfway the saturation is 0.5. At 1 the colours are unchanged, and the effect is gone
  // altogether.
  expect([50, 50].map((ms) => (game.frame(ms), root.effect))).toEqual([{ saturation: 0.5 }, undefined]);
});

test('states start and stop the sound of a scene, and it ends with the scene', () => {
  const sounding = (playing: boolean) => on('hum', to({ playing }));
  const { game, root } = open(
    container({ states: { spin: sounding(true), rest: sounding(false) } }, speaker('hum', 'reels', { loop: true })),
  );
  const heard: string[] = [];
  game.sounds = { play: (name: string) => (heard.push(name), { isOver: false, stop: () => heard.push('stop') }) } as never;
  // Entering `spin` a second time starts no second sound. The last "stop" comes from `dispose`.
  for (const state of ['spin', 'spin', 'rest', 'spin']) root.state = state;
  root.dispose();
  expect(heard).toEqual(['reels', 'stop', 'reels', 'stop']);
});
