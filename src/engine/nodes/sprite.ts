import { Signal, type Source } from '../../runtime/signal.ts';
import type { Brush } from '../render/quads.ts';
import type { Picture } from '../render/texture.ts';
import { SceneNode } from './node.ts';
import { alignments, assetName, choice, registerProperties } from './properties.ts';
import type { Size } from './values.ts';

/** A picture, stretched to the node's box. */
export class SpriteNode extends SceneNode {
  #shown: Picture | undefined;
  /** With one of them, a picture without slices keeps its size and lies there in the box: 0 is left or top, 1 right or bottom. */
  declare alignX?: number;
  declare alignY?: number;
  /** Of sprites with several frames, set by name: the place of the one that is shown. */
  declare spriteFrame?: number;

  get shown(): Picture | undefined {
    return this.#shown;
  }
  set shown(picture: Picture | undefined) {
    if (picture === this.#shown) return;
    this.#shown = picture;
    this.fits();
    this.ready?.emit();
  }
  declare private ready?: Signal;
  /** It shows another picture: a video has come, a target has got another size. */
  get textureReady(): Source<void> {
    return (this.ready ??= new Signal());
  }

  override measure(): Size {
    const size = this.#shown?.size;
    return { width: size ? size[0] : 0, height: size ? size[1] : 0 };
  }

  override paint(brush: Brush): void {
    const shown = this.#shown;
    if (!shown) return;
    if ((this.alignX === undefined && this.alignY === undefined) || shown.slice) brush.stretched(shown, 0, 0, this.width, this.height);
    else brush.picture(shown, (this.alignX ?? 0) * (this.width - shown.size[0]), (this.alignY ?? 0) * (this.height - shown.size[1]));
  }
}

const showFrame = (node: SpriteNode, sprite: Picture | undefined) => void (node.shown = sprite?.frames?.[node.spriteFrame ?? 0] ?? sprite);
const spriteName = assetName<SpriteNode>((node, name) => showFrame(node, node.assets.picture(name)));
registerProperties(SpriteNode, {
  SpriteName: spriteName,
  TextureName: spriteName,
  Frame: {
    type: 'INT',
    turn: 1,
    get: ({ spriteFrame = 0 }) => spriteFrame,
    set(node, frame) {
      node.spriteFrame = frame;
      showFrame(node, node.shown);
    },
  },
});
registerProperties(SpriteNode, { HAlignment: choice('alignX', alignments), VAlignment: choice('alignY', alignments) }, (sprite) =>
  sprite.repaint(),
);
