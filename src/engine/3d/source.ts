/** 3D in the sources of scenes. Cameras, lights, pictures and texts in a view are made with `byKind`. */

import { range } from '../../runtime/numbers.ts';
import { colorOf, partsOf } from '../nodes/values.ts';
import { byKind, type Child, type Look, type SourceNode } from '../scenes/source.ts';
import { vector, type Vector3D } from './math.ts';
import {
  type Color3D,
  type Material3D,
  type MeshDescription,
  plainMaterial,
  plainScene,
  type Scene3D,
  writeScene3D,
} from './scene-file.ts';
// oxlint-disable-next-line import/no-unassigned-import -- the compiler needs its kinds
import './add-on.ts';

/** `ambient` is the light that is everywhere. */
export const view3D = (ambient: string, look: Look, ...children: Child[]): SourceNode =>
  byKind('view3D', { ...look, properties: { AmbientColor: ambient } }, children);

function carrying(name: string, scene: Partial<Scene3D>) {
  return { files: { [name]: writeScene3D({ ...plainScene(), ...scene }) }, ...(scene.textures && { pictures: scene.textures }) };
}

export const mesh3D = (name: string, mesh: MeshDescription, surface: Material3D, look: Look = {}): SourceNode =>
  byKind('mesh3D', {
    ...look,
    ...carrying(name, { meshes: [mesh], materials: [surface] }),
    properties: { MeshName: name, ...look.properties },
  });

export const pod3D = (name: string, scene: Partial<Scene3D>, look: Look = {}): SourceNode =>
  byKind('pod3D', { ...look, ...carrying(name, scene), properties: { PodName: name, ...look.properties } });

/** A glossy colour. */
export function material(text: string, more: Partial<Material3D> = {}): Material3D {
  const color = partsOf(colorOf(text)).slice(0, 3) as unknown as Color3D;
  return {
    ...plainMaterial(),
    ambientColor: color,
    diffuseColor: color,
    specularColor: [0.7, 0.7, 0.7],
    shininess: 12,
    diffuseTextureIndex: -1,
    ...more,
  };
}

/** An outline, from top to bottom, that is turned round the y axis in so many sides: a gem, a coin, a cup. */
export function lathe(sides: number, outline: readonly (readonly [radius: number, y: number])[]): MeshDescription {
  const point = (radius: number, y: number, side: number): Vector3D =>
    vector(radius * Math.cos((2 * Math.PI * side) / sides), y, radius * Math.sin((2 * Math.PI * side) / sides));
  const ring = range(sides);
  const points = outline.flatMap(([radius, y]) => ring.map((side) => point(radius, y, side)));
  const indices = outline.slice(1).flatMap((_, row) =>
    ring.flatMap((side) => {
      const [left, right] = [row * sides + side, row * sides + ((side + 1) % sides)];
      return [left, right, left + sides, left + sides, right, right + sides];
    }),
  );
  return {
    meshType: 0,
    indexStride: 2,
    vertexIndices: new Uint8Array(Uint16Array.from(indices).buffer),
    vertexStride: 12,
    positionOffset: 0,
    uvOffset: -1,
    interleavedData: new Uint8Array(Float32Array.from(points.flatMap(({ x, y, z }) => [x, y, z])).buffer),
  };
}
