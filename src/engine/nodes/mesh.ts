import type { Brush, Corner } from '../render/quads.ts';
import type { Picture } from '../render/texture.ts';
import { isTrimmed, trimmed, wholeOf } from '../render/trimming.ts';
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

/** The triangles of a face, turned the same way. */
const halves = ([one, two, three, four]: readonly Corner[], corners: 3 | 4): Corner[][] =>
  corners === 3
    ? [[one!, two!, three!]]
    : [
        [one!, two!, three!],
        [three!, two!, four!],
      ];

const isOutside = ({ textureCoordinates: { x, y } }: MeshVertex) => Math.min(x, y) < 0 || Math.max(x, y) > 1;

/** Is on the way from one of its forms to another: its points, and apart from them what they show. Call `repaint` after a change. */
export abstract class AbstractMeshNode extends SpriteNode {
  startPosition = 0;
  endPosition = 0;
  /** From 0 at the start to 1 at the end. */
  amountPosition = 0;
  startUv = 0;
  endUv = 0;
  amountUv = 0;

  protected paintMesh(brush: Brush, { forms, indices, corners, size }: Omit<Mesh, 'picture'>, isRepeated = false): void {
    if (!this.shown) return;
    const between = (part: keyof MeshVertex, start: number, end: number, amount: number) => {
      const [from, to] = [forms.at(start % forms.length)!, forms.at(end % forms.length)!];
      return (i: number, axis: 'x' | 'y') => from[i]![part][axis] * (1 - amount) + to[i]![part][axis] * amount;
    };
    const position = between('position', this.startPosition, this.endPosition, this.amountPosition);
    const uv = between('textureCoordinates', this.startUv, this.endUv, this.amountUv);
    const [across, down] = [size.width ? this.width / size.width : 1, size.height ? this.height / size.height : 1];
    const { shown } = this;
    const { texture } = shown;
    const at = wholeOf(shown);
    const points: Corner[] = [];
    const point = (i: number) =>
      (points[i] ??= {
        x: position(i, 'x') * across,
        y: position(i, 'y') * down,
        u: at[0] + uv(i, 'x') * at[2],
        v: at[1] + uv(i, 'y') * at[3],
      });
    const isCut = !isRepeated && isTrimmed(shown, at);
    for (let i = 0; i < indices.length; i += corners) {
      const face = [0, 1, 2, corners - 1].map((corner) => point(indices[i + corner]!));
      if (isRepeated) brush.repeated(texture, face);
      else if (!isCut) brush.bent(texture, face);
      else for (const part of halves(face, corners).flatMap((half) => trimmed(half, shown))) brush.bent(texture, part);
    }
  }
}

/** A picture that is bent, and goes over from one form to the next: flags, curtains, jelly. */
export class MeshNode extends AbstractMeshNode {
  #mesh: Mesh | undefined;
  #isRepeated = false;

  get mesh(): Mesh | undefined {
    return this.#mesh;
  }
  set mesh(mesh: Mesh | undefined) {
    this.#mesh = mesh;
    this.#isRepeated = mesh?.forms.some((form) => form.some(isOutside)) ?? false;
    if (this.#isRepeated) this.refine({ isRare: true });
    this.shown = mesh?.picture;
    this.repaint();
  }

  /** The form that it has: 1.5 is halfway from the second to the third. After the last comes the first. */
  get frame(): number {
    return this.startPosition + this.amountPosition;
  }
  set frame(frame: number) {
    this.startPosition = this.startUv = Math.floor(frame);
    this.endPosition = this.endUv = Math.floor(frame) + 1;
    this.amountPosition = this.amountUv = frame - Math.floor(frame);
    this.repaint();
  }

  override paint(brush: Brush): void {
    if (this.#mesh) this.paintMesh(brush, this.#mesh, this.#isRepeated);
  }
}

registerProperties(
  AbstractMeshNode,
  {
    StartPosition: ['INT', 'startPosition'],
    EndPosition: ['INT', 'endPosition'],
    AmountPosition: ['FLOAT', 'amountPosition'],
    StartUv: ['INT', 'startUv'],
    EndUv: ['INT', 'endUv'],
    AmountUv: ['FLOAT', 'amountUv'],
  },
  (mesh) => mesh.repaint(),
);
registerProperties(MeshNode, {
  MeshName: assetName((node, name) => (node.mesh = node.assets.mesh?.(name))),
  Frame: ['FLOAT', 'frame'],
});
