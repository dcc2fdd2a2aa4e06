import type { Brush, Corner } from '../render/quads.ts';
import type { Picture } from '../render/texture.ts';
import { assetName, registerProperties } from './properties.ts';
import { SpriteNode } from './sprite.ts';
import type { Size, Vector2D } from './values.ts';

export interface MeshVertex {
  readonly position: Vector2D;
  /** Shares of the picture. */
  readonly textureCoordinates: Vector2D;
}

export interface Mesh {
  readonly picture: Picture;
  /** The same vertices in each. */
  readonly forms: readonly (readonly MeshVertex[])[];
  /** Face after face: triangles, or quads with their upper two corners first. */
  readonly indices: readonly number[];
  readonly corners: 3 | 4;
  /** This much of it is stretched to the node's box. Where it is 0, positions are units of the node. */
  readonly size: Size;
}

/** A picture that is bent, and goes over from one form to the next: flags, curtains, jelly. */
export class MeshNode extends SpriteNode {
  #mesh: Mesh | undefined;
  #frame = 0;

  get mesh(): Mesh | undefined {
    return this.#mesh;
  }
  set mesh(mesh: Mesh | undefined) {
    this.#mesh = mesh;
    this.shown = mesh?.picture;
    this.repaint();
  }

  /** The form that it has: 1.5 is halfway from the second to the third. After the last comes the first. */
  get frame(): number {
    return this.#frame;
  }
  set frame(frame: number) {
    this.#frame = frame;
    this.repaint();
  }

  override paint(brush: Brush): void {
    const { shown, mesh } = this;
    if (!shown || !mesh) return;
    const { forms, indices, corners, size } = mesh;
    const form = Math.floor(this.#frame);
    const [from, to] = [forms.at(form % forms.length)!, forms.at((form + 1) % forms.length)!];
    const mix = (start: number, end: number) => start + (end - start) * (this.#frame - form);
    const [across, down] = [size.width ? this.width / size.width : 1, size.height ? this.height / size.height : 1];
    const [left, top, wide, high] = shown.at;
    const points = from.map(({ position, textureCoordinates: uv }, i): Corner => {
      const next = to[i] ?? from[i]!;
      const [x, y] = [mix(position.x, next.position.x) * across, mix(position.y, next.position.y) * down];
      return { x, y, u: left + mix(uv.x, next.textureCoordinates.x) * wide, v: top + mix(uv.y, next.textureCoordinates.y) * high };
    });
    for (let i = 0; i < indices.length; i += corners)
      brush.bent(
        shown.texture,
        [0, 1, 2, corners - 1].map((corner) => points[indices[i + corner]!]!),
      );
  }
}

registerProperties(MeshNode, {
  MeshName: assetName((node, name) => (node.mesh = node.assets.mesh?.(name))),
  Frame: ['FLOAT', 'frame'],
});
