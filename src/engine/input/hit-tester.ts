import { Placement } from '../layout/layout.ts';
import type { SceneNode } from '../nodes/node.ts';
import type { Vector2D } from '../nodes/values.ts';

/** Lets touches reach a node, and what lies in it, only where a picture is red enough. */
export class ImageHitTester {
  /** One that isn't lets everything through. */
  active = true;
  #pixels: { readonly of: unknown; readonly data: ArrayLike<number> | undefined } | undefined;

  /** The picture lies in the units of `node`; where a layout sizes that node, it is stretched to its box. */
  constructor(
    private readonly imageName: string,
    private readonly node: SceneNode,
    /** From 0 to 255. */
    public edge = 255,
  ) {}

  /** Phones make no test, and neither is one made while the picture is missing. */
  hitTest(point: Vector2D): boolean {
    const { node } = this;
    const picture = this.active && node.assets.picture(this.imageName);
    if (!picture) return true;
    const { texture, at, size, scale, offset = [0, 0] } = picture;
    if (this.#pixels?.of !== texture) this.#pixels = { of: texture, data: node.game.content.downloads.files.pixelsOf?.(picture) };
    const { data } = this.#pixels;
    if (!data) return true;

    const own = node.fromScreen(point); // of a node without extent, no numbers: every comparison fails
    const [x, y] = node.layout instanceof Placement ? [(own.x * size[0]) / node.width, (own.y * size[1]) / node.height] : [own.x, own.y];
    if (!(x > -1 && y > -1 && x < size[0] && y < size[1])) return false;
    const [column, row] = [Math.trunc((x - offset[0]) * scale), Math.trunc((y - offset[1]) * scale)];
    const isDrawn = column >= 0 && row >= 0 && column < at[2] && row < at[3];
    return (isDrawn ? data[(row * at[2] + column) * 4]! : 0) >= this.edge;
  }
}
