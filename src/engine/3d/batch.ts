import { clamp } from '../../runtime/numbers.ts';
import { type Color, rgba, type Size, WHITE } from '../nodes/values.ts';
import type { Brush, Corner } from '../render/quads.ts';
import { mix } from '../render/stage.ts';
import { type Picture, Texture } from '../render/texture.ts';
import { isTrimmed, trimmed, wholeOf } from '../render/trimming.ts';
import type { MultiLightModel } from './lights.ts';
import { between, cross, dot, lookingAt, type Matrix3D, minus, times, transform, unit, UP, vector, type Vector3D, ZERO } from './math.ts';
import type { Mesh3D, Vertex3D } from './mesh.ts';
import { type Material3D, MaterialFlags } from './scene-file.ts';

/** Who looks. A `fov` of 0 is 40 degrees from top to bottom, and a `far` of 0 has no end. */
export interface CameraModel {
  readonly eye: Vector3D;
  readonly target: Vector3D;
  readonly up: Vector3D;
  readonly fov: number;
  readonly near: number;
  readonly far: number;
}

/** `u` and `v` of its corners are pixels. */
interface Face {
  readonly texture: Texture;
  readonly corners: readonly Vertex3D[];
  readonly color: Color;
  readonly depth: number;
}

/** Units: a picture is cut into pieces no longer than this, as each piece is drawn without perspective of its own. */
const piece = 48;
let white: Texture | undefined;

/** Takes faces from anywhere in the world, and paints them on a flat view, the farthest first. */
export class QuadBatch3D {
  readonly #faces: Face[] = [];
  readonly #camera: CameraModel;
  readonly #view: Matrix3D;
  /** At this distance a unit of the world is a unit of the view. */
  readonly #focus: number;

  /** Without a camera, what lies at z = 0 keeps its size. */
  constructor(
    private readonly size: Size,
    camera: CameraModel | undefined,
    private readonly lights: MultiLightModel,
  ) {
    this.#focus = size.height / 2 / Math.tan(((camera?.fov || 40) * Math.PI) / 360);
    this.#camera = camera ?? { eye: vector(0, 0, -this.#focus), target: ZERO, up: UP, fov: 0, near: 0, far: 0 };
    this.#view = lookingAt(this.#camera.eye, this.#camera.target, this.#camera.up);
  }

  #depthOf(point: Vector3D): number {
    return transform(this.#view, point).z;
  }

  addMesh({ vertices, indices }: Mesh3D, world: Matrix3D, material: Material3D, picture: Picture | undefined, tint: Color): void {
    const texture = picture?.texture ?? (white ??= new Texture({ width: 1, height: 1, data: Uint8Array.of(255, 255, 255, 255) }));
    const whole = picture ? wholeOf(picture) : ([0.5, 0.5, 0, 0] as const);
    const [left, top, wide, high] = whole;
    const placed = vertices.map((vertex) => ({ ...transform(world, vertex), u: left + vertex.u * wide, v: top + vertex.v * high }));
    const isCut = picture && isTrimmed(picture, whole);
    const { eye } = this.#camera;
    const alpha = material.flags & MaterialFlags.blends ? material.opacity : 1;
    for (let i = 0; i < indices.length; i += 3) {
      const [a, b, c] = [placed[indices[i]!]!, placed[indices[i + 1]!]!, placed[indices[i + 2]!]!];
      const normal = unit(cross(minus(c, a), minus(b, a)));
      const isBack = dot(normal, minus(eye, a)) <= 0;
      if (isBack && !(material.flags & MaterialFlags.twoSided)) continue;
      const middle = between(between(a, b, 1 / 2), c, 1 / 3);
      const lit = [...this.lights.colorAt(middle, isBack ? times(normal, -1) : normal, eye, material), alpha];
      const color = rgba(...(lit.map((part) => Math.round(255 * clamp(part, 0, 1))) as [number, number, number, number]));
      const look = { texture, color: mix(color | 0, tint), depth: this.#depthOf(middle) };
      for (const corners of isCut ? trimmed([a, b, c], picture) : [[a, b, c, c]]) this.#faces.push({ ...look, corners });
    }
  }

  /** A brush for a flat thing that stands in the world. No light falls on it, and it keeps its own order. */
  plane(world: Matrix3D, tint: Color): Brush {
    const depth = this.#depthOf(transform(world, ZERO));
    const bent = (texture: Texture, corners: readonly Corner[], color = WHITE) => {
      const placed = corners.map(({ x, y, u, v }) => ({ ...transform(world, vector(x, y, 0)), u, v }));
      this.#faces.push({ texture, corners: placed, color: mix(color | 0, tint), depth });
    };
    const stretched: Brush['stretched'] = ({ texture, at, size, scale, offset = [0, 0] }, x, y, width, height, color) => {
      const [across, down] = [width / size[0], height / size[1]];
      const [columns, rows] = [width, height].map((length) => clamp(Math.ceil(Math.abs(length) / piece), 1, 8)) as [number, number];
      const corner = (column: number, row: number) => {
        const [right, lower] = [(at[2] * column) / columns, (at[3] * row) / rows];
        return {
          x: x + (offset[0] + right / scale) * across,
          y: y + (offset[1] + lower / scale) * down,
          u: at[0] + right,
          v: at[1] + lower,
        };
      };
      for (let row = 0; row < rows; row++)
        for (let column = 0; column < columns; column++)
          bent(texture, [corner(column, row), corner(column + 1, row), corner(column, row + 1), corner(column + 1, row + 1)], color);
    };
    const picture: Brush['picture'] = (shown, x, y, scale = 1, color) =>
      stretched(shown, x, y, shown.size[0] * scale, shown.size[1] * scale, color);
    return { bent, repeated: bent, stretched, picture, expect() {}, fill() {}, swarm() {} };
  }

  /** A face that reaches nearer or farther than the camera sees is left out whole. */
  paint(brush: Brush): void {
    const { near, far } = this.#camera;
    const { width, height } = this.size;
    brush.expect(2 * this.#faces.length);
    for (const { texture, corners, color } of this.#faces.sort((one, other) => other.depth - one.depth)) {
      const seen = corners.map((corner) => transform(this.#view, corner));
      if (seen.some(({ z }) => z <= Math.max(0, near) || (far > 0 && z > far))) continue;
      const flat = seen.map(({ x, y, z }, i) => ({
        ...corners[i]!,
        x: width / 2 + (x * this.#focus) / z,
        y: height / 2 + (y * this.#focus) / z,
      }));
      brush.bent(texture, flat, color);
    }
  }
}
