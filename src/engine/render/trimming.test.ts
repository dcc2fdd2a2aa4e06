import { expect, test } from 'vitest';
import { Game } from '../game/game.ts';
import { type Mesh, MeshNode } from '../nodes/mesh.ts';
import { byHand } from '../nodes/node.ts';
import type { Brush } from './quads.ts';
import { type Picture, Texture } from './texture.ts';

const texture = new Texture({ width: 64, height: 64, data: null });
const whole: Picture = { texture, at: [8, 8, 20, 10], size: [20, 10], scale: 1 };

const corner = (x: number, y: number) => ({ position: { x, y }, textureCoordinates: { x, y } });
const quad = { forms: [[corner(0, 0), corner(1, 0), corner(0, 1), corner(1, 1)]], indices: [0, 1, 2, 3], corners: 4 } as const;
const triangle = { ...quad, indices: [0, 1, 2], corners: 3 } as const;

test.each<[string, Omit<Mesh, 'picture' | 'size'>, Partial<Picture>, string, string]>([
  ['all of a whole picture', quad, {}, 'x 0–100, y 0–100', 'u 8–28, v 8–18'],
  ['a trimmed one without the margin at its sides', quad, { size: [40, 10], offset: [10, 0] }, 'x 25–75, y 0–100', 'u 8–28, v 8–18'],
  ['also in triangles', triangle, { size: [20, 20], offset: [0, 0] }, 'x 0–100, y 0–50', 'u 8–28, v 8–18'],
  ['with the shadow beside its box', quad, { size: [10, 10], offset: [-5, 0] }, 'x 0–100, y 0–100', 'u 8–28, v 8–18'],
])('a mesh shows %s', (_, mesh, cut, places, pixels) => {
  const picture = { ...whole, ...cut };
  const node = Object.assign(new MeshNode(new Game()), { layout: byHand, width: 100, height: 100 });
  node.mesh = { ...mesh, picture, size: { width: 1, height: 1 } };
  const seen: Record<string, number[]> = {};
  const bent: Brush['bent'] = (_, corners) =>
    corners.forEach((one) => Object.entries(one).forEach(([axis, value]) => (seen[axis] ??= []).push(Math.round(value))));
  node.paint({ bent } as Brush);
  const span = (axis: string) => `${axis} ${Math.min(...seen[axis]!)}–${Math.max(...seen[axis]!)}`;
  expect([`${span('x')}, ${span('y')}`, `${span('u')}, ${span('v')}`]).toEqual([places, pixels]);
});
