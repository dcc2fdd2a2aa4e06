import type { Game } from '../../engine/game/game.ts';
import { byHand, SceneNode } from '../../engine/nodes/node.ts';
import { SpriteNode } from '../../engine/nodes/sprite.ts';
import type { Rectangle, Size, Vector2D } from '../../engine/nodes/values.ts';
import type { Picture } from '../../engine/render/texture.ts';
import { BadData, type Field, list, num, or, reader, text } from '../../runtime/record.ts';

export interface ParallaxLayerItemConfig {
  readonly name: string;
  readonly assetName: string;
  readonly rect: Rectangle;
  readonly opacity: number;
}
export interface ParallaxLayoutConfig {
  readonly rect: Rectangle;
  /** From back to front. */
  readonly layers: readonly { readonly name: string; readonly rect: Rectangle; readonly items: readonly ParallaxLayerItemConfig[] }[];
}

const readBox = reader({ x: num, y: num, w: num, h: num });
const r: Field<Rectangle> = (raw, at) => {
  const { x, y, w: width, h: height } = readBox(raw, at);
  return { x, y, width, height };
};
const readRoot = reader({ r, c: list({ n: text, c: list({ n: text, r, c: list({ n: text, an: text, r, o: or(num, 1) }) }) }) });

/** The form of a layer description as the artists' tool exports it. */
export const ParallaxLayoutConfig: Field<ParallaxLayoutConfig> = (raw, at = 'parallax') => {
  const root = readRoot(raw, at);
  const layers = root.c.find(({ n }) => n === 'layers');
  if (!layers) throw new BadData(`${at} should have a child named "layers", but has only: ${root.c.map(({ n }) => n).join(', ')}`);
  return {
    rect: root.r,
    layers: layers.c.map(({ n, r, c }) => ({
      name: n,
      rect: r,
      items: c.map((item) => ({ name: item.n, assetName: item.an, rect: item.r, opacity: item.o })),
    })),
  };
};

/** Items this faint only mark a place for something else. */
const invisible = 0.02;
/** Milliseconds in which the layers make two thirds of their way. */
const inertia = 120;

/** Layers that cover a viewport; of a very wide one they leave out the sky. Each passes through its whole width as `scroll` runs from 0 to 1, so wider ones move faster. */
export class ParallaxView extends SceneNode {
  readonly scaleFactor: number;
  /** From 0 to 1; the layers glide there. */
  scroll = 0;

  constructor(game: Game, viewport: Size, pictureOf: (assetName: string) => Picture | undefined, { rect, layers }: ParallaxLayoutConfig) {
    super(game);
    const [width, height] = [rect.width || viewport.width, rect.height || viewport.height];
    const scale = (this.scaleFactor = Math.max(viewport.height / height, viewport.width / width));
    const top = rect.y + height - viewport.height / scale;
    const put = <N extends SceneNode>(node: N, into: SceneNode, box: Rectangle, origin: Vector2D): N => {
      node.layout = byHand;
      const [width, height] = [box.width * scale, box.height * scale];
      node.place((box.x - origin.x) * scale + width / 2, (box.y - origin.y) * scale + height / 2, width, height);
      into.add(node);
      return node;
    };
    this.place(viewport.width / 2, viewport.height / 2, viewport.width, viewport.height);
    this.clip = true;
    for (const layer of layers) {
      const node = put(Object.assign(new SceneNode(game), { id: layer.name }), this, layer.rect, { x: rect.x, y: top });
      for (const item of layer.items) {
        const spot = put(Object.assign(new SceneNode(game), { id: item.name }), node, item.rect, layer.rect);
        if (item.opacity <= invisible) continue;
        put(Object.assign(new SpriteNode(game), { shown: pictureOf(item.assetName), alpha: item.opacity }), spot, item.rect, item.rect);
      }
    }
    let shown = 0;
    this.animate((ms) => {
      if (shown === this.scroll) return false;
      shown = Math.abs(this.scroll - shown) < 1e-4 ? this.scroll : shown + (this.scroll - shown) * (1 - Math.exp(-ms / inertia));
      for (const layer of this.children) layer.x = -shown * Math.max(0, layer.width - viewport.width);
      return false;
    });
  }
}
