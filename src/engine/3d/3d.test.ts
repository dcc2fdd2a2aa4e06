/*
 * Checks the 3D add-on from the raw words of a scene file to the corners that reach a brush. Files
 * are put together with `block` and `bytes`, and whole scenes go through `painted`, which compiles
 * and opens them and notes down the faces instead of drawing them. The last tests hand stubs
 * straight to a node or brush. No test looks at pixels.
 */
import { expect, test } from 'vitest';
import { Game } from '../game/game.ts';
import type { Brush } from '../render/quads.ts';
import { pictureOf, Texture } from '../render/texture.ts';
import { compileScene } from '../scenes/compile.ts';
import { SceneFile } from '../scenes/scene-file.ts';
import { byKind, type Child, scene } from '../scenes/source.ts';
import { float, HandWrittenScene, openScene } from '../scenes/testkit.ts';
import { vector } from './math.ts';
import { buildMeshes } from './mesh.ts';
import { readScene3D } from './scene-file.ts';

// The other tests load the add-on, so this one is the first.
test('a scene with a 3D node can be made once it has loaded the add-on', async () => {
  const written = new HandWrittenScene();
  written.node('view3D');
  const [file, create] = [new SceneFile(written.bytes(), 'hand'), () => file.create(new Game())];
  expect(create).toThrow('needs the add-on "3d"');
  await file.loadAddOns();
  expect(create().constructor.name).toBe('View3DNode');
});

/**
 * Identifier, length in bytes, then the words of 4 bytes each: block(5004, 1) is [5004, 4, 1]. An
 * inner block is spread into words, so the outer length covers it too.
 */
const block = (identifier: number, ...words: number[]) => [identifier, 4 * words.length, ...words];
const bytes = (words: number[]) => new Uint8Array(Int32Array.from(words).buffer);

test('blocks are read from their bytes; what is left over or unknown is passed over', () => {
  // Two scales of seven numbers, and 77 left over. It must not start a third scale, as
  // `toMatchObject` compares the length of lists too.
  const scales = block(5009, ...[1, 2, 3, 0, 0, 0, 0, 4, 5, 6, 0, 0, 0, 9, 77].map(float));
  const node = block(2, ...scales, ...block(5004, 1), ...block(5008, ...[0, 0, 0, 1, 1, 0, 0, 0].map(float)), ...block(5001, 0x6d6567));
  const light = block(4, ...block(7008, 5), ...block(7001, ...[1, 0.5, 0].map(float)), ...block(7006, float(30)));
  expect(readScene3D(bytes([...node, ...light]), 'gem')).toMatchObject({
    nodes: [{ name: 'gem', scales: [{ xyz: vector(1, 2, 3) }, { stretch: 9 }], rotations: [{ w: 1 }, { x: 1 }] }],
    lights: [{ color: [1, 0.5, 0], spotCutoff: 30 }],
  });
});

// The first claims 40 bytes but has 4, the second leads node 0 back to node 0, and the third can
// be read but fails in `buildMeshes`, for its mesh type of 1.
test.each([
  [[2, 40, 0], 'Block 2 should have 40 bytes'],
  [block(2, ...block(5003, 0)), 'lead back to it'],
  [block(3, ...block(200, 1)), /Mesh 0 of the 3D scene gem .* not supported/],
])('a broken file is refused, case %#', (words, says) => {
  expect(() => buildMeshes(readScene3D(bytes(words), 'gem').meshes, 'gem')).toThrow(says);
});

async function painted(...children: Child[]) {
  const { view3D } = await import('./source.ts');
  const dot = pictureOf(new Texture({ width: 20, height: 20, data: null }));
  const { root } = openScene(compileScene(scene('test', view3D('#000', { size: [200, 200] }, children))), { dot });
  const faces: { left: number; right: number; color: number }[] = [];
  const bent: Brush['bent'] = (_, corners, color) =>
    void faces.push({ left: Math.round(corners[0]!.x), right: Math.round(corners[1]!.x), color: color! });
  // `QuadBatch3D.paint` calls nothing but these two, so they are enough of a brush.
  root.paint!({ bent, expect() {} } as unknown as Brush);
  return faces;
}

test('what is farther is smaller and drawn first, and what is behind the camera is left out', async () => {
  const at = (z: number) => byKind('sprite3D', { properties: { SpriteName: 'dot', Position: vector(0, 0, z) } });
  // The focus is 200 / 2 / tan 45° = 100. From z = -100 the dot at 0 is 100 away and 20 wide, the
  // one at 100 is 200 away and 10 wide, and the one at -150 lies 50 behind.
  const camera = byKind('directionalCamera3D', { properties: { Fov: 90, Position: vector(0, 0, -100), Direction: vector(0, 0, 1) } });
  expect((await painted(at(0), at(100), at(-150), camera)).map(({ left, right }) => right - left)).toEqual([10, 20]);
});

test('a texture shows the part that is asked for, also of a picture whose edges were cut off', async () => {
  const { Texture3DNode } = await import('./flat-nodes.ts');
  const node = new Texture3DNode(new Game());
  node.texture = {
    texture: new Texture({ width: 64, height: 64, data: null }),
    at: [40, 0, 20, 10],
    size: [30, 10],
    offset: [5, 0],
    scale: 1,
  };
  const seen = (x: number, width: number) => {
    const parts: unknown[] = [];
    const picture: Brush['picture'] = ({ at, size, offset }) => void parts.push([at, size, offset]);
    Object.assign(node, { sourceOffset: { x, y: 0 }, sourceDimension: { width, height: width && 10 } });
    node.draw({ plane: () => ({ picture }) } as never, -1);
    return parts;
  };
  // Of the 30 units only 5 to 25 are stored, from pixel 40 on. Units 0 to 15 thus give 10 pixels
  // after a gap of 5, and units 10 to 20 start at pixel 45 without a gap.
  expect([seen(0, 0), seen(0, 15), seen(10, 10), seen(10, 0)]).toEqual([
    [
      [
        [40, 0, 20, 10],
        [30, 10],
        [5, 0],
      ],
    ],
    [
      [
        [40, 0, 10, 10],
        [15, 10],
        [5, 0],
      ],
    ],
    [
      [
        [45, 0, 10, 10],
        [10, 10],
        [0, 0],
      ],
    ],
    [],
  ]);
});

test('of a mesh only the front is drawn, and only the side toward the light is bright', async () => {
  const { lathe, material, mesh3D } = await import('./source.ts');
  const pillar = mesh3D(
    'pillar',
    lathe(4, [
      [30, -10],
      [30, 10],
    ]),
    material('#f00', { shininess: 0 }),
  );
  const faces = await painted(pillar, byKind('light3D', { properties: { Position: vector(-1, 0, -1) } }));
  // Two of the four sides face the camera, with two triangles each. The left one squarely faces
  // the light, and the right one is edge-on to it, so its red is 0.
  expect(faces.map(({ left, color }) => `${left < 100 ? 'left' : 'right'} ${color & 255}`).sort()).toEqual([
    'left 255',
    'left 255',
    'right 0',
    'right 0',
  ]);
});

// At half size the letter is 10 by 10 and starts at y = -2, so its top 4 pixels go. From x = 15
// only 5 units fit before the edge at 20.
test.each([
  [2, ['2,0 10,4', '12,0 30,4', '2,8 10,20', '12,8 30,20']],
  [15, ['15,0 10,4', '20,0 20,4', '15,8 10,20', '20,8 20,20']],
  [20, []],
])('a letter at %i is cut off at the box of its text', async (x, corners) => {
  const { clipped } = await import('./flat-nodes.ts');
  const seen: string[] = [];
  const bent: Brush['bent'] = (_, all) => void seen.push(...all.map(({ x, y, u, v }) => `${x},${y} ${u},${v}`));
  const letter = pictureOf(new Texture({ width: 40, height: 20, data: null }), [10, 0, 20, 20]);
  clipped({ bent } as Brush, { width: 20, height: 20 }).picture(letter, x, -2, 0.5);
  expect(seen).toEqual(corners);
});
