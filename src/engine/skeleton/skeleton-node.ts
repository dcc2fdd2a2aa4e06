/*
 * Shows a skeleton as a node of the scene. The first use of the figure reads its atlas and data
 * and joins them to an animation state and a group of skins, and all of this is kept until
 * `reload`. Each frame moves the state on and asks for a repaint if the pose may have changed.
 * Painting then applies the state to the skeleton, places the vertices by the bones and draws the
 * faces.
 */
import { clamp } from '../../runtime/numbers.ts';
import type { Game } from '../game/game.ts';
import { SceneNode } from '../nodes/node.ts';
import { choice, registerProperties } from '../nodes/properties.ts';
import { type Matrix2D, rgba, type Size } from '../nodes/values.ts';
import type { Brush, Corner } from '../render/quads.ts';
import type { Picture } from '../render/texture.ts';
import { AnimationState } from './animation-state.ts';
import { atlasOf, AtlasTextureLoader } from './atlas.ts';
import { type DataFormat, dataFormats, readData, textOf } from './readers.ts';
import { type Attachment, Skeleton } from './skeleton.ts';
import { SkinGroup } from './skin-group.ts';

interface Figure {
  readonly skeleton: Skeleton;
  readonly state: AnimationState;
}

/** A figure that moves by bones, stretched to the node's box. */
export class SkeletonNode extends SceneNode {
  skeletonName = '';
  atlasName = '';
  dataFormat: DataFormat = 'Json';
  /** Read when it is first needed, since three properties say what it is. */
  #read: { readonly figure: Figure | undefined; readonly skins: SkinGroup } | undefined;

  constructor(game: Game) {
    super(game);
    this.animate((ms) => {
      const { figure } = this.#loaded;
      figure?.state.update(ms / 1000);
      if (figure?.state.isMoving) this.repaint();
      return false;
    });
  }

  /**
   * A failed read is kept as well, as a missing figure, so it isn't tried again in each frame.
   * Only `reload` leads to another try.
   */
  get #loaded() {
    if (this.#read) return this.#read;
    const { assets } = this;
    // `readData` calls this only once it has a tree, so a missing skeleton file costs no atlas. A
    // missing or empty atlas file counts as one without pages.
    const atlas = () => atlasOf(JSON.parse(textOf(assets.file?.(this.atlasName)) || '{"pages":[]}'), new AtlasTextureLoader(assets));
    const data = this.skeletonName ? readData(this.dataFormat, atlas, this.skeletonName, assets) : undefined;
    const figure = data && { skeleton: new Skeleton(data), state: new AnimationState(data) };
    return (this.#read = { figure, skins: new SkinGroup(figure?.skeleton, () => this.repaint()) });
  }

  /** After its names have changed. */
  reload(): void {
    // The animation state goes too, with all that plays on its tracks. A state that someone took
    // earlier no longer moves this node.
    this.#read = undefined;
    this.repaint();
  }

  tryGetAnimationState(): AnimationState | undefined {
    return this.#loaded.figure?.state;
  }
  /**
   * There is a group even without a figure, so callers needn't check for one.
   */
  get skins(): SkinGroup {
    return this.#loaded.skins;
  }

  override measure(): Size {
    const { width = 0, height = 0 } = this.#loaded.figure?.skeleton.data ?? {};
    return { width, height };
  }

  override paint(brush: Brush): void {
    const { skeleton, state } = this.#loaded.figure ?? {};
    if (!skeleton) return;
    // This has to come before the bones and attachments are asked for, as it sets the pose. It
    // starts from the setup pose each time, so painting twice without an update gives the same
    // pose.
    state!.apply(skeleton);
    // A figure 100 wide in a box of 150 is stretched by 1.5. If either side is 0 it keeps its own
    // size, which also avoids dividing by 0.
    const scaleOf = (side: keyof Size) => (this[side] && skeleton.data[side] ? this[side] / skeleton.data[side] : 1);
    const [across, down] = [scaleOf('width'), scaleOf('height')];
    const bones = skeleton.worldTransforms();
    for (const { attachment, alpha } of skeleton.shown()) {
      const picture = attachment.region.page.rendererObject;
      if (!picture) continue;
      const corners = cornersOf(attachment, picture, bones).map(({ x, y, u, v }) => ({ x: x * across, y: y * down, u, v }));
      const color = rgba(255, 255, 255, Math.round(255 * clamp(alpha, 0, 1)));
      brush.expect(2 * attachment.faces.length);
      // A triangle repeats its third corner as the fourth, so both shapes are drawn by the same
      // call.
      for (const [one, two, three, four = three] of attachment.faces)
        brush.bent(picture.texture, [corners[one!]!, corners[two!]!, corners[three!]!, corners[four!]!], color);
    }
  }
}

/** Reads whichever format it is told. */
export class SkeletonFormatNode extends SkeletonNode {}

/** A picture's transparent edge isn't in its texture. Vertices that lie there move in, or they would show its neighbours. */
function cornersOf({ region, vertices, width, height }: Attachment, picture: Picture, bones: readonly Matrix2D[]): Corner[] {
  const { at, size, scale, offset = [0, 0] } = picture;
  const along = (axis: 0 | 1, share: number) => {
    const pixels = region.at[axis + 2]! * size[axis] * scale;
    // This is the vertex's place in texture pixels, counted from where the stored part of the
    // picture begins. With a size of 100, an offset of 10, a scale of 2 and a region from 0.5 with
    // width 0.25, the share 1 gives (50 - 10) * 2 + 50 = 130.
    const wanted = (region.at[axis] * size[axis] - offset[axis]) * scale + share * pixels;
    const pixel = clamp(at[axis + 2]!, 0, wanted);
    // `moved` is a share of the region, so that the caller can shift the vertex on its bones by
    // the same part of the mesh's width or height. Without that the picture would be distorted at
    // its edges.
    return { pixel: at[axis] + pixel, moved: (pixel - wanted) / pixels };
  };
  return vertices.map((vertex) => {
    const [u, v] = [along(0, vertex.u), along(1, vertex.v)];
    const corner = { x: 0, y: 0, u: u.pixel, v: v.pixel };
    for (const [bone, left, top, weight] of vertex.bones) {
      // Each bone puts the vertex somewhere, and the weighted sum of these places counts. Weights
      // should add up to 1, as nothing here divides by their sum. Half of x 10 from one bone and
      // half of x 20 from another gives 15.
      const [{ a, b, c, d, x, y }, across, down] = [bones[bone]!, left + u.moved * width, top + v.moved * height];
      corner.x += weight * (a * across + c * down + x);
      corner.y += weight * (b * across + d * down + y);
    }
    return corner;
  });
}

/**
 * Each of the three properties helps to decide what is read, so all of them are registered with
 * this.
 */
const reload = (node: SkeletonNode) => node.reload();
registerProperties(SkeletonNode, { SkeletonName: ['STRING', 'skeletonName'], AtlasName: ['STRING', 'atlasName'] }, reload);
registerProperties(SkeletonFormatNode, { DataFormat: choice('dataFormat', Object.keys(dataFormats) as DataFormat[]) }, reload);
