import type { Game } from '../game/game.ts';
import type { Brush } from '../render/quads.ts';
import type { SkinnedMesh } from '../scenes/resources.ts';
import { AbstractMeshNode } from './mesh.ts';
import type { SceneNode } from './node.ts';
import { assetName, registerProperties } from './properties.ts';
import { inverse, type Matrix2D, multiply } from './values.ts';

const allBelow = ({ children }: SceneNode): SceneNode[] => children.flatMap((child) => [child, ...allBelow(child)]);

/** A picture whose points hang on other nodes, its bones, and go where those go. */
export class SkinnedMeshNode extends AbstractMeshNode {
  /** Unless said, the nodes that lie in it: each one, then those in that. */
  boneModels: readonly SceneNode[] | undefined;
  #skinnedMesh: SkinnedMesh | undefined;
  /** Of the bones when it was last painted. */
  #pose = '';

  constructor(game: Game) {
    super(game);
    this.afterAnimations(() => JSON.stringify(this.#bones()) === this.#pose || this.repaint());
  }

  get skinnedMesh(): SkinnedMesh | undefined {
    return this.#skinnedMesh;
  }
  set skinnedMesh(mesh: SkinnedMesh | undefined) {
    this.#skinnedMesh = mesh;
    this.shown = mesh?.picture;
    this.repaint();
  }

  /** From the units of each bone to its own. */
  #bones(): Matrix2D[] {
    if (!this.boneModels) {
      const within = (node: SceneNode): Matrix2D => {
        const own = this.game.stage.transformOf(node.slot);
        return node.parent === this ? own : multiply(within(node.parent!), own);
      };
      return allBelow(this).map(within);
    }
    const fromScreen = inverse(this.worldTransform());
    return this.boneModels.map((bone) => multiply(fromScreen, bone.worldTransform()));
  }

  override paint(brush: Brush): void {
    const bones = this.#bones();
    this.#pose = JSON.stringify(bones);
    if (!this.#skinnedMesh?.indices.length) return;
    const { vertices, indices } = this.#skinnedMesh;
    const placed = vertices.map(({ uv, bones: weights }) => {
      const position = { x: 0, y: 0 };
      for (const {
        position: { x, y },
        boneIndex,
        weight,
      } of weights) {
        const bone = bones[boneIndex];
        position.x += weight * (bone ? bone.a * x + bone.c * y + bone.x : x);
        position.y += weight * (bone ? bone.b * x + bone.d * y + bone.y : y);
      }
      return { position, textureCoordinates: uv };
    });
    // Vertices beyond those that the triangles name are further forms.
    const count = indices.reduce((most, index) => Math.max(most, index)) + 1;
    const forms = Array.from({ length: Math.floor(placed.length / count) }, (_, i) => placed.slice(i * count, (i + 1) * count));
    this.paintMesh(brush, { forms, indices, corners: 3, size: { width: 0, height: 0 } });
  }
}

registerProperties(SkinnedMeshNode, { MeshName: assetName((node, name) => (node.skinnedMesh = node.assets.skinnedMesh?.(name))) });
