/*
 * Plays small compiled scenes and checks where the constraints for bones and blends leave their
 * nodes. `open` builds a scene and runs its first frame; the later tests then change a target or
 * an amount, run another frame and compare the rounded places that `drawn` reads from the stage's
 * world table.
 */
import { expect, test } from 'vitest';
import type { SceneNode } from '../nodes/node.ts';
import { getPropertyHolder } from '../nodes/properties.ts';
import { RECORD } from '../render/table.ts';
import { compileScene } from '../scenes/compile.ts';
import { byKind, type Child, container, scene } from '../scenes/source.ts';
import { openScene } from '../scenes/testkit.ts';

const point = (id: string, x: number, y = 0, ...children: Child[]) => container({ id, x, y, size: [0, 0] }, children);
function open(...nodes: Child[]) {
  const opened = openScene(compileScene(scene('test', container({}, nodes))));
  opened.game.frame(16);
  return opened;
}
/** Where it is drawn, from the middle of the screen. */
const drawn = ({ game, slot }: SceneNode) =>
  [640, 360].map((middle, i) => Math.round(game.stage.world.floats[slot * RECORD + 4 + i]! - middle) + 0);

// Each bone is 100 long. With the target 120 below, the elbow lies halfway down at 60 and
// sqrt(100² - 60²) = 80 to the side, which `BendDirection` mirrors.
test.each([
  ['two bones point at it', 'twoBoneIk', {}, 300, [0, 100]],
  ['two bones stretch', 'twoBoneIk', { Stretch: true }, 300, [0, 300]],
  ['two bones that only stretch stand over it', 'twoBoneIk', { Stretch: true }, 50, [0, 100]],
  ['two bones shrink', 'twoBoneIk', { Compress: true, CompressStretchMode: 'Uniform' }, 50, [0, 50]],
  ['three bones bend', 'threeBoneIk', {}, 120, [80, 60, 0, 120]],
  ['three bones bend the other way', 'threeBoneIk', { BendDirection: -1 }, 120, [-80, 60, 0, 120]],
  ['three bones fall short', 'threeBoneIk', {}, 400, [0, 100, 0, 200]],
  ['three bones stretch', 'threeBoneIk', { Stretch: true }, 400, [0, 200, 0, 400]],
] as const)('a target straight below: %s', (_, kind, properties, y, places) => {
  const bones = kind === 'twoBoneIk' ? ['elbow'] : ['elbow', 'hand'];
  const { at } = open(
    byKind(kind, { size: [0, 0], target: 'goal', bones, properties }, point('elbow', 100, 0, point('hand', 100))),
    point('goal', 0, y),
  );
  // The places are x and y of one bone after the other, in a single list.
  expect(bones.flatMap((id) => drawn(at(id)))).toEqual(places);
});

test('a hand that points at something does so in the same frame in which its arm turns', () => {
  const pointing = (target: string, bone: string, ...more: Child[]) =>
    byKind('twoBoneIk', { size: [0, 0], target, bones: [bone] }, point(bone, 100, 0, ...more));
  const { game, at } = open(pointing('below', 'wrist', pointing('right', 'finger')), point('below', 300), point('right', 900, 100));
  // These numbers add to the place given in the scene: 300 - 300 = 0, so the target now lies
  // straight below the arm.
  Object.assign(at('below'), { x: -300, y: 300 });
  game.frame(16);
  // The wrist hangs at 0, 100, level with the target on the right, so the finger must lie flat. An
  // angle left from the frame before would have turned down with the arm.
  expect([drawn(at('wrist')), drawn(at('finger'))]).toEqual([
    [0, 100],
    [100, 100],
  ]);
});

test('a blend follows its amount while nothing moves, and its target, and takes its children along', () => {
  const { game, at } = open(
    byKind('blendTransform', { id: 'bone', size: [0, 0], x: 20, target: 'goal' }, point('child', 5)),
    point('goal', 100, 40),
  );
  const withAmount = (amount: number) => (
    getPropertyHolder(at('bone'), 'Amount')!.set(at('bone'), amount),
    game.frame(16),
    drawn(at('child'))
  );
  // Halfway from 20, 0 to 100, 40 is 60, 20, and the child adds its own 5: 65, 20.
  const places = [0, 0.5, 1].map(withAmount);
  at('goal').y = 10;
  game.frame(16);
  expect([...places, drawn(at('child'))]).toEqual([[25, 0], [65, 20], [105, 40], [105, 50]]); // prettier-ignore
});

test('a blend keeps up with a target that follows a blend itself', () => {
  const tail = (id: string, target: string) => byKind('blendTransform', { id, size: [0, 0], target, properties: { Amount: 1 } });
  // `last` stands before the node that it follows, and still has to arrive in the same frame.
  const { game, at } = open(tail('last', 'first'), tail('first', 'goal'), point('goal', 100));
  at('goal').x = 10;
  game.frame(16);
  expect(drawn(at('last'))).toEqual([110, 0]);
});
