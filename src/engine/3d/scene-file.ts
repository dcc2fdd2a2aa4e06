/**
 * A 3D scene file is a row of blocks: an identifier, a length in bytes, and so many bytes. Those of the scene hold blocks
 * again. Numbers have 32 bits, the lowest byte first; names are UTF-8. Blocks that nobody knows are passed over.
 */

import { f32, type Field, i32, record, tuple, u32 } from '../scenes/fields.ts';
import { at } from '../scenes/file.ts';
import type { Matrix3D, Quaternion, Vector3D } from './math.ts';

export type Color3D = readonly [red: number, green: number, blue: number];

export interface ScaleKey {
  readonly xyz: Vector3D;
  readonly xyz_axis: Vector3D;
  readonly stretch: number;
}

/** Its lists have one entry for each frame, or a single one. With matrices, the other three don't count. */
export interface NodeRecord {
  /** Counts through the meshes, then the lights, then the cameras; -1 for a node that only holds others. */
  index: number;
  name: string;
  materialIndex: number;
  parentIndex: number;
  positions: readonly Vector3D[];
  rotations: readonly Quaternion[];
  scales: readonly ScaleKey[];
  matrices: readonly Matrix3D[];
  animationFlags: number;
}

export const lightTypes = ['point', 'direction', 'spot'] as const;
export interface LightRecord {
  /** The node that it points at. */
  targetIndex: number;
  color: Color3D;
  type: number;
  constantAtt: number;
  linearAtt: number;
  quadAtt: number;
  /** Degrees from the middle of the beam. */
  spotCutoff: number;
  spotExp: number;
}

export interface CameraRecord {
  targetIndex: number;
  /** Degrees from the top of the view to its bottom. */
  fov: number;
  near: number;
  far: number;
}

export interface MeshDescription {
  /** 0 is a list of triangles. */
  meshType: number;
  /** Bytes of an index: 2 or 4. */
  indexStride: number;
  vertexIndices: Uint8Array;
  /** Bytes of a vertex, and where its position and its place in the texture begin; -1 without one. */
  vertexStride: number;
  positionOffset: number;
  uvOffset: number;
  interleavedData: Uint8Array;
}

const black: Color3D = [0, 0, 0];
export const plainMaterial = () => ({
  flags: 0,
  srcColorBlendFactor: 0,
  dstColorBlendFactor: 0,
  srcAlphaBlendFactor: 0,
  dstAlphaBlendFactor: 0,
  colorBlendOperation: 0,
  alphaBlendOperation: 0,
  ambientColor: black,
  diffuseColor: black,
  specularColor: black,
  shininess: 0,
  opacity: 0,
  diffuseTextureIndex: 0,
  normalTextureIndex: 0,
  ambientTextureIndex: 0,
  specularColorTextureIndex: 0,
  specularLevelTextureIndex: 0,
  reflectionTextureIndex: 0,
});
export type Material3D = ReturnType<typeof plainMaterial>;
/** Bits of a material's `flags`. Without `blends` its `opacity` doesn't count. */
export const MaterialFlags = { blends: 1, twoSided: 2 } as const;

export interface Scene3D {
  framesPerSecond: number;
  nodes: readonly NodeRecord[];
  meshes: readonly MeshDescription[];
  lights: readonly LightRecord[];
  cameras: readonly CameraRecord[];
  materials: readonly Material3D[];
  /** Names of pictures. */
  textures: readonly string[];
}

/** What a block holds. One that `repeats` is one of a list. */
interface Payload<T> {
  readonly repeats?: boolean;
  read(bytes: Uint8Array): T;
  write(value: T): Uint8Array;
}
const viewOf = ({ buffer, byteOffset, length }: Uint8Array) => new DataView(buffer, byteOffset, length);
const noPools = { texts: [], lists: [], text: () => 0, list: () => 0 };

/** As many as fit whole. */
const many = <T>({ size, read, write }: Field<T>): Payload<readonly T[]> => ({
  read: (bytes) => Array.from({ length: Math.floor(bytes.length / size) }, (_, i) => read(viewOf(bytes), i * size, noPools)),
  write(values) {
    const bytes = new Uint8Array(values.length * size);
    values.forEach((value, i) => write(viewOf(bytes), i * size, value, noPools));
    return bytes;
  },
});
const one = <T>(of: Field<T>): Payload<T> => ({
  read: (bytes) => of.read(viewOf(bytes), 0, noPools),
  write: (value) => many(of).write([value]),
});
const name: Payload<string> = {
  read: (bytes) => new TextDecoder().decode(bytes).split('\0')[0]!,
  write: (text) => new TextEncoder().encode(text),
};
const raw: Payload<Uint8Array> = { read: (bytes) => bytes, write: (bytes) => bytes };
const each = <T>(payload: Payload<T>) => ({ ...payload, repeats: true });

const [int, unsigned, float, color] = [one(i32), one(u32), one(f32), one(tuple(f32, f32, f32))];
const vector = record({ x: f32, y: f32, z: f32 });

/** A record made of blocks: by field, the identifier and what the block holds. */
function blocks<R extends object>(plain: () => R, table: { readonly [K in keyof R]: readonly [number, Payload<any>] }): Payload<R> {
  const rows = Object.entries<readonly [number, Payload<unknown>]>(table);
  return {
    read(bytes) {
      const filled = plain() as Record<string, unknown>;
      for (let start = 0; start < bytes.length;) {
        if (start + 8 > bytes.length) throw new Error(`It ends within the head of a block, after ${bytes.length} bytes.`);
        const [identifier, length] = [viewOf(bytes).getUint32(start, true), viewOf(bytes).getUint32(start + 4, true)];
        const payload = bytes.subarray(start + 8, (start += 8 + length));
        if (payload.length < length) throw new Error(`Block ${identifier} should have ${length} bytes, but ${payload.length} are left.`);
        const [field, [, of] = []] = rows.find(([, [known]]) => known === identifier) ?? [];
        if (!of) continue;
        const value = at(`block ${identifier}`, () => of.read(payload));
        if (of.repeats) (filled[field!] as unknown[]).push(value);
        else filled[field!] = value;
      }
      return filled as R;
    },
    write: (value) =>
      Uint8Array.from(
        rows.flatMap(([field, [identifier, of]]) =>
          (of.repeats ? (value[field as keyof R] as unknown[]) : [value[field as keyof R]])
            .map(of.write)
            .flatMap((payload) => [...many(u32).write([identifier, payload.length]), ...payload]),
        ),
      ),
  };
}

export const plainNode = (): NodeRecord => ({
  index: -1,
  name: '',
  materialIndex: -1,
  parentIndex: -1,
  positions: [],
  rotations: [],
  scales: [],
  matrices: [],
  animationFlags: 0,
});
export const plainLight = (): LightRecord => ({
  targetIndex: 0xffffffff,
  color: [1, 1, 1],
  type: 0,
  constantAtt: 1,
  linearAtt: 0,
  quadAtt: 0,
  spotCutoff: 180,
  spotExp: 0,
});
const plainCamera = (): CameraRecord => ({ targetIndex: -1, fov: 0, near: 0, far: 0 });
const plainMesh = (): MeshDescription => ({
  meshType: 0,
  indexStride: 2,
  vertexIndices: new Uint8Array(),
  vertexStride: 12,
  positionOffset: 0,
  uvOffset: -1,
  interleavedData: new Uint8Array(),
});
export const plainScene = (): Scene3D => ({
  framesPerSecond: 30,
  nodes: [],
  meshes: [],
  lights: [],
  cameras: [],
  materials: [],
  textures: [],
});

const node = blocks(plainNode, {
  index: [5000, int],
  name: [5001, name],
  materialIndex: [5002, int],
  parentIndex: [5003, int],
  positions: [5007, many(vector)],
  rotations: [5008, many(record({ x: f32, y: f32, z: f32, w: f32 }))],
  scales: [5009, many(record({ xyz: vector, xyz_axis: vector, stretch: f32 }))],
  matrices: [5011, many(tuple(...Array.from({ length: 16 }, () => f32)))],
  animationFlags: [5012, int],
});
const light = blocks(plainLight, {
  targetIndex: [7000, unsigned],
  color: [7001, color],
  type: [7002, unsigned],
  constantAtt: [7003, float],
  linearAtt: [7004, float],
  quadAtt: [7005, float],
  spotCutoff: [7006, float],
  spotExp: [7007, float],
});
const camera = blocks(plainCamera, { targetIndex: [100, int], fov: [101, float], near: [102, float], far: [103, float] });
const mesh = blocks(plainMesh, {
  meshType: [200, int],
  indexStride: [201, int],
  vertexIndices: [202, raw],
  vertexStride: [203, int],
  positionOffset: [204, int],
  uvOffset: [205, int],
  interleavedData: [206, raw],
});
const material = blocks(plainMaterial, {
  flags: [300, int],
  srcColorBlendFactor: [301, int],
  dstColorBlendFactor: [302, int],
  srcAlphaBlendFactor: [303, int],
  dstAlphaBlendFactor: [304, int],
  colorBlendOperation: [305, int],
  alphaBlendOperation: [306, int],
  ambientColor: [307, color],
  diffuseColor: [308, color],
  specularColor: [309, color],
  shininess: [310, float],
  opacity: [311, float],
  diffuseTextureIndex: [312, int],
  normalTextureIndex: [313, int],
  ambientTextureIndex: [314, int],
  specularColorTextureIndex: [315, int],
  specularLevelTextureIndex: [316, int],
  reflectionTextureIndex: [317, int],
});
const scene = blocks(plainScene, {
  framesPerSecond: [1, float],
  nodes: [2, each(node)],
  meshes: [3, each(mesh)],
  lights: [4, each(light)],
  cameras: [5, each(camera)],
  materials: [6, each(material)],
  textures: [7, each(name)],
});

/** `path` is only for the error. */
export function readScene3D(bytes: Uint8Array, path: string): Scene3D {
  try {
    const read = scene.read(bytes);
    for (const [i, { name: child, parentIndex }] of read.nodes.entries()) {
      let above = parentIndex;
      for (let depth = 0; above >= 0 && depth <= read.nodes.length; depth++) above = read.nodes[above]?.parentIndex ?? i;
      if (above >= 0) throw new Error(`The parents of node ${i} "${child}" are missing or lead back to it.`);
    }
    return read;
  } catch (error) {
    throw new Error(`The 3D scene ${path} can't be read: ${(error as Error).message}`, { cause: error });
  }
}
export const writeScene3D = (data: Scene3D): Uint8Array => scene.write(data);
