/*
 * Checks skeletons from their source to what is drawn. Most cases build a small figure, open it in
 * a scene, let frames of a quarter second pass and compare where the hat stands after each one.
 * The last cases read data directly and look only at the name that comes back.
 */
import { expect, test } from 'vitest';
import { pictureOf, Texture } from '../render/texture.ts';
import { compileScene } from '../scenes/compile.ts';
import { forever, scene, type Step, to } from '../scenes/source.ts';
import { openScene } from '../scenes/testkit.ts';
import { atlasOf, AtlasTextureLoader } from './atlas.ts';
import { pack } from './packing.ts';
import { readData } from './readers.ts';
import type { SkeletonNode } from './skeleton-node.ts';
import { addAnimation, setAnimation, skeleton, SkeletonBuilder } from './source.ts';

const dot = pictureOf(new Texture({ width: 2, height: 2, data: null }));
/**
 * 'walk' moves the body by 100 in a second, so by 25 in each quarter, and 'stand' holds it at -40
 * for half a second. The hat of 'crown' lies 70 further right, so its place tells which skin is
 * on.
 */
const figure = new SkeletonBuilder('pawn', 100, 100)
  .bone('body', 0, 0)
  .picture('hat', 'dot', [0, 0, 10, 10], 'body')
  .picture('hat', 'dot', [70, 0, 10, 10], 'body', { skin: 'crown' })
  .picture('boots', 'dot', [0, 90, 10, 10], 'body', { skin: 'boots' })
  .animation('walk', {
    body: {
      x: [
        [0, 0, 'linear'],
        [1000, 100],
      ],
    },
  })
  .animation('stand', {
    body: {
      x: [
        [0, -40],
        [500, -40],
      ],
    },
  });

/** After each quarter of a second: where the hat is drawn, and a mark once the state has played. */
function playing(go: Step) {
  const { game, root } = openScene(compileScene(scene('test', skeleton(figure, { state: 'go', states: { go } }))), { dot });
  const quarter = () => (game.frame(250), `${Math.round(game.stage.quads.table.floats[root.quad * 8]!)}${root.settled ? '!' : ''}`);
  return { node: root as SkeletonNode, see: (quarters: number) => Array.from({ length: quarters }, quarter).join(' ') };
}

// In the mixing case 'stand' ends after two quarters. One quarter later 'walk' is at 25 and half
// mixed in: -40 + 65 * 0.5 = -7.5, which `Math.round` makes -7. The fading case shows that a set
// animation ignores its delay. The added one counts its delay from the start of 'stand', so it
// begins at the fourth quarter.
test.each<[string, Step, string]>([
  ['an action lasts as long as its animation', setAnimation('walk'), '25 50 75 100! 100! 100!'],
  ['a loop is never over', setAnimation('walk', { loop: true }), '25 50 75 0 25 50'],
  ['the next step waits, and mixes in', [setAnimation('stand'), setAnimation('walk', { mixMs: 500 })], '-40 -40 -7 50 75 100!'],
  ['an empty name fades out', [setAnimation('stand'), setAnimation('', { mixMs: 1000, delayMs: 9000 })], '-40 -40 -30 -20 -10 0!'],
  ['an added one waits for its delay', [setAnimation('stand'), addAnimation('walk', { delayMs: 1000 })], '-40 -40 -40 0 25 50'],
  [
    'a higher track covers a lower one',
    [setAnimation('stand', { track: 1 }), setAnimation('walk'), to({ alpha: 1 })],
    '-40 -40 -40 -40 -40 -40!',
  ],
  ['rounds follow each other', forever(setAnimation('walk')), '25! 50! 75! 0! 25! 50!'],
])('%s', (_, step, seen) => {
  expect(playing(step).see(6)).toBe(seen);
});

test('skins are put on by group, an unknown one changes nothing, and clearing takes all off', () => {
  // Without steps there is nothing to wait for, so each result has its mark.
  const { node, see } = playing([]);
  const wearing = (group: string, skin: string) => (node.skins.setSkin(group, skin), see(1));
  // The unknown 'helmet' leaves 'crown' on, so 70 stays. Clearing brings the default hat back to
  // 0, and the boots don't move it.
  const seen = [wearing('head', 'crown'), wearing('head', 'helmet'), (node.skins.clear(), see(1)), wearing('feet', 'boots')];
  expect(seen).toEqual(['70!', '70!', '0!', '0!']);
});

const json = (tree: unknown) => new TextEncoder().encode(JSON.stringify(tree));
// An empty name means an empty skeleton and undefined means none at all. The tail fails because a
// parent must stand before its child, the cut file because its lengths reach past its end, and the
// missing binary one because it lacks the mark.
test.each([
  ['Json', json(figure.file), 'pawn'],
  ['Json', undefined, ''],
  ['Json2', undefined, undefined],
  ['Json2', json({ bones: [{ name: 'tail', parent: 'tail' }] }), undefined],
  ['Binary', pack(figure.file).subarray(0, 60), undefined],
  ['Binary', undefined, undefined],
] as const)('reading %s, case %#, never throws', (format, bytes, name) => {
  const atlas = () => atlasOf(figure.atlas, new AtlasTextureLoader({ picture: () => dot }));
  expect(readData(format, atlas, 'pawn', { file: () => bytes })?.name).toBe(name);
});
