/** Meshes, and whole 3D scenes. */

import type { Assets } from '../content/assets.ts';
import type { Game } from '../game/game.ts';
import { assetName, registerProperties } from '../nodes/properties.ts';
import type { Color } from '../nodes/values.ts';
import type { Picture } from '../render/texture.ts';
import type { QuadBatch3D } from './batch.ts';
import {
  inOrder,
  type Matrix3D,
  minus,
  moving,
  ONE,
  positionOf,
  type Quaternion,
  scaling,
  transform,
  turning,
  UP,
  vector,
  ZERO,
} from './math.ts';
import { buildMeshes, type Mesh3D } from './mesh.ts';
import { Node3D, type Surroundings } from './nodes.ts';
import { lightTypes, type Material3D, type NodeRecord, plainMaterial, readScene3D, type Scene3D } from './scene-file.ts';

interface Surface {
  readonly material: Material3D;
  readonly picture: Picture | undefined;
}
/**
 * plainMaterial is black, so both colours are raised to 1 here. Its opacity of 0 does no harm, as
 * `flags` lacks `blends`.
 */
const white: Surface = { material: { ...plainMaterial(), ambientColor: [1, 1, 1], diffuseColor: [1, 1, 1] }, picture: undefined };

/** A file with its meshes built and its pictures found. */
interface Pod {
  readonly scene: Scene3D;
  readonly meshes: readonly Mesh3D[];
  readonly surfaces: readonly Surface[];
}

/**
 * An empty name, or a file that assets can't give, leads to undefined; bytes that can't be read
 * make readScene3D throw.
 */
function podIn(assets: Assets, name: string): Pod | undefined {
  const bytes = name ? assets.file?.(name) : undefined;
  if (!bytes) return undefined;
  const scene = readScene3D(bytes, name);
  const pictures = scene.textures.map((texture) => assets.picture(texture));
  const surfaces = scene.materials.map((material) => ({ material, picture: pictures[material.diffuseTextureIndex] }));
  return { scene, meshes: buildMeshes(scene.meshes, name), surfaces };
}

/** Shows a mesh that code gives it. */
export class MeshGraphics3DNode extends Node3D {
  mesh: Mesh3D | undefined;
  surface = white;

  override draw(batch: QuadBatch3D, color: Color): void {
    if (this.mesh) batch.addMesh(this.mesh, this.world, this.surface.material, this.surface.picture, color);
  }
}

/** Shows the first mesh of a file, in its first material. */
export class Mesh3DNode extends MeshGraphics3DNode {}

/** Shows all of a file: meshes and lights, and through its camera if no other comes before. Its frames play round and round. */
export class Pod3DNode extends Node3D {
  pod: Pod | undefined;
  /**
   * One clock for all nodes of the file. Nothing here sets it back, so another pod goes on from
   * the time already reached.
   */
  #ms = 0;

  constructor(game: Game) {
    super(game);
    this.animate((ms) => ((this.#ms += ms), false));
  }

  /**
   * Puts the node's own place before those of its parents, and ends at `this.world` where
   * parentIndex finds nothing, as with -1. The recursion comes to an end because readScene3D
   * refuses parents that lead back to their child. Needs `pod` to be set.
   */
  #worldOf(node: NodeRecord): Matrix3D {
    const { nodes, framesPerSecond } = this.pod!.scene;
    const parent = nodes[node.parentIndex];
    // At 30 frames a second, 510 ms are frame 15.3, which lies between two entries.
    return inOrder(placeOf(node, (this.#ms * framesPerSecond) / 1000), parent ? this.#worldOf(parent) : this.world);
  }

  override prepare(surroundings: Surroundings): void {
    if (!this.pod) return;
    const { nodes, meshes, lights, cameras } = this.pod.scene;
    for (const node of nodes) {
      // With 2 meshes and 1 light, index 2 is the first light and 3 the first camera. A mesh or a
      // mere holder gets negative places, finds neither and is passed over.
      const [light, camera] = [lights[node.index - meshes.length], cameras[node.index - meshes.length - lights.length]];
      const aiming = light ?? camera;
      if (!aiming) continue;
      const [world, aimed] = [this.#worldOf(node), nodes[aiming.targetIndex]];
      const [position, target] = [positionOf(world), aimed ? positionOf(this.#worldOf(aimed)) : transform(world, vector(0, 0, 1))];
      const direction = minus(position, target);
      // A light whose type is not in lightTypes counts as a point light without a direction.
      if (!light) surroundings.camera ??= { ...camera!, eye: position, target, up: transform(world, UP, 0) };
      else if (lightTypes[light.type] === 'direction') surroundings.lights.addDirectionLight({ direction, color: light.color });
      else surroundings.lights.addPointLight({ ...light, position, ...(lightTypes[light.type] === 'spot' && { direction }) });
    }
  }

  override draw(batch: QuadBatch3D, color: Color): void {
    for (const node of this.pod?.scene.nodes ?? []) {
      const [mesh, { material, picture } = white] = [this.pod!.meshes[node.index], this.pod!.surfaces[node.materialIndex]];
      if (mesh) batch.addMesh(mesh, this.#worldOf(node), material, picture, color);
    }
  }
}

/** Between the entries of two frames. After the last comes the first. */
function at<T extends object>(entries: readonly T[], frame: number, toward = (_from: T, to: T) => to): T | undefined {
  // With 30 entries, frame 29.5 stands halfway between entry 29 and entry 0. An empty list makes
  // the place NaN and the result undefined, for which the callers have a default.
  const from = entries[Math.floor(frame) % entries.length];
  if (!from || entries.length === 1) return from;
  const to = toward(from, entries[(Math.floor(frame) + 1) % entries.length]!);
  // Goes by keys, so the same line mixes vectors, quaternions and the 16 numbers of a matrix.
  const mixed = Object.entries(from).map(([key, value]) => [key, value + ((Reflect.get(to, key) as number) - value) * (frame % 1)]);
  return Object.assign(Array.isArray(from) ? [] : {}, Object.fromEntries(mixed));
}

const scaled = ({ x, y, z, w }: Quaternion, by: number): Quaternion => ({ x: x * by, y: y * by, z: z * by, w: w * by });
const alike = (one: Quaternion, other: Quaternion) => one.x * other.x + one.y * other.y + one.z * other.z + one.w * other.w;

function placeOf({ matrices, positions, rotations, scales }: NodeRecord, frame: number): Matrix3D {
  // A quaternion and its negative are the same turn, so the one nearer to `from` is taken. Halfway
  // between w 1 and w -1 there would otherwise be only zeros.
  const turn = at(rotations, frame, (from, to) => scaled(to, alike(from, to) < 0 ? -1 : 1)) ?? { ...ZERO, w: 1 };
  const scale =
    at(
      scales.map(({ xyz }) => xyz),
      frame,
    ) ?? ONE;
  // Scale comes first, then turn, then move; otherwise the position would be scaled or turned too.
  // Mixing shortens a quaternion, to about 0.71 halfway between w 1 and z 1, so it is brought back
  // to length 1; `|| 1` keeps a length of 0 from dividing.
  return (
    at(matrices, frame) ??
    inOrder(scaling(scale), turning(scaled(turn, 1 / Math.sqrt(alike(turn, turn) || 1))), moving(at(positions, frame) ?? ZERO))
  );
}

registerProperties(Mesh3DNode, {
  MeshName: assetName((node, name) => {
    const pod = podIn(node.assets, name);
    // Sets both each time, so a name without a file clears the mesh and brings back `white`.
    Object.assign(node, { mesh: pod?.meshes[0], surface: pod?.surfaces[0] ?? white });
  }),
});
registerProperties(Pod3DNode, { PodName: assetName((node, name) => (node.pod = podIn(node.assets, name))) });
