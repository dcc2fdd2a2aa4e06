import { byHand, type SceneNode } from '../nodes/node.ts';
import { choice, copied, registerProperties, type Rows } from '../nodes/properties.ts';
import { RenderTargetNode } from '../nodes/render-target.ts';
import { SpriteNode } from '../nodes/sprite.ts';
import { type Color, partsOf, type Size } from '../nodes/values.ts';
import type { Brush } from '../render/quads.ts';
import type { Picture } from '../render/texture.ts';

/** Pixels that are read on either side. */
const reach = 6;
const bell = Array.from({ length: 2 * reach + 1 }, (_, i) => Math.exp(-3 * (i / reach - 1) ** 2));
const whole = bell.reduce((sum, weight) => sum + weight);

/** Along one direction. Its values: the step in pixels, 1 for premultiplied colours, 1 for a glow; the glow's colour; its strength. */
const source = `
vec4 tap(vec2 at) {
  vec4 color = read(at);
  return vec4(color.rgb * mix(color.a, 1., values[0].z), color.a);
}
vec4 shade(vec2 at) {
  vec2 stride = values[0].xy * texel;
  vec4 sum = ${bell.map((weight, i) => `tap(at + stride * ${(i - reach).toFixed(1)}) * ${(weight / whole).toFixed(5)}`).join(' + ')};
  return mix(sum, values[1] * min(sum.a * values[2].x, 1.), values[0].w);
}`;

const corner = { layout: byHand, pivotX: 0, pivotY: 0 };

/**
 *   its children ─▶ #sharp ──across──▶ #smeared ──down──▶ its own texture
 *
 * The wider the blur, the fewer pixels the textures have, so every width costs about the same.
 */
export abstract class BlurringNode extends RenderTargetNode {
  /** The units that are drawn, from its corner. Its box while this is empty. */
  size: Size = { width: 0, height: 0 };
  /** Units to either side. */
  blurWidth = 0;
  blurHeight = 0;
  readonly #sharp = Object.assign(this.#own(new RenderTargetNode(this.game)), { coordinateSystem: 'World' as const });
  readonly #smeared = this.#own(new RenderTargetNode(this.game));
  readonly #input = this.#own(new SpriteNode(this.game));
  readonly #across = this.#smearing();
  readonly #down = this.#smearing();
  readonly #face = this.#own(new SpriteNode(this.game));

  /** The colour and strength of a glow. */
  protected light?(): readonly number[];

  #own<N extends SceneNode>(node: N): N {
    return this.life.own(Object.assign(node, corner));
  }
  #smearing() {
    const [sprite, values] = [this.#own(new SpriteNode(this.game)), [] as number[]];
    sprite.refine({ shading: { source, values } });
    return { sprite, values };
  }

  /** The picture of another node, which lies beneath its children. */
  set input(picture: Picture | undefined) {
    this.#input.shown = picture;
    this.repaint();
  }

  override passes(): ReturnType<RenderTargetNode['passes']> {
    return [
      [[this.#input, ...this.children], this.#sharp],
      [[this.#across.sprite], this.#smeared],
      [this.light ? [this.#down.sprite, this.#face] : [this.#down.sprite], this],
    ];
  }

  override invalidate(): void {
    super.invalidate();
    for (const step of [this.#sharp, this.#smeared]) Object.assign(step, { mode: this.mode, isInvalid: true });
  }

  /** Its first pass multiplies them already. */
  protected override get isStraight(): boolean {
    return false;
  }

  override measure(): Size {
    return this.size.width * this.size.height > 0 ? this.size : super.measure();
  }

  override paint(brush: Brush): void {
    if (this.shown) brush.picture(this.shown, 0, 0);
  }

  protected override fitTexture(): void {
    const area = this.size.width * this.size.height > 0 ? this.size : this.boxSize;
    // In powers of two, so that an animation seldom needs new textures.
    const margin = 2 ** Math.ceil(Math.log2(Math.max(1, Math.abs(this.blurWidth), Math.abs(this.blurHeight))));
    const coarse = Math.min(this.density, (1.5 * reach) / margin);
    const fine = this.light ? this.density : coarse;
    const all = { width: area.width + 2 * margin, height: area.height + 2 * margin };
    if (area.width * area.height === 0) return;
    const before = this.#sharp.shown;
    this.#sharp.resizeTexture(all, fine);
    this.#smeared.resizeTexture(all, coarse);
    this.resizeTexture(area, fine, margin);
    const [sharp, smeared] = [this.#sharp.shown!, this.#smeared.shown!];
    if (sharp !== before) {
      this.#sharp.x = this.#sharp.y = -margin;
      this.game.stage.isStale = true;
    }
    this.#input.boxSize = area;
    for (const [sprite, shown] of [
      [this.#across.sprite, sharp],
      [this.#down.sprite, smeared],
      [this.#face, sharp],
    ] as const)
      Object.assign(sprite, { shown, boxSize: all });
    this.#across.values.splice(0, Infinity, (this.blurWidth * sharp.scale) / reach, 0, Number(this.premultiplied), 0);
    this.#down.values.splice(0, Infinity, 0, (this.blurHeight * smeared.scale) / reach, 1, Number(!!this.light), ...(this.light?.() ?? []));
  }
}

/** Shows what lies in it out of focus. With the mode `once` that costs one rectangle after the first frame. */
export class BlurFilterNode extends BlurringNode {}

/** Shows what lies in it, and behind that its blurred shape in one colour. */
export class GlowFilterNode extends BlurringNode {
  glowColor: Color = 0;
  alphaMultiplier = 0;

  protected override light(): readonly number[] {
    return [...partsOf(this.glowColor), this.alphaMultiplier];
  }
}

const repaint = (node: SceneNode) => node.repaint();
const shared: Rows<BlurringNode> = {
  TargetSize: copied('SIZE', 'size'),
  Premultiplied: ['BOOL', 'premultiplied'],
  Mode: choice('mode', ['always', 'once']),
};
registerProperties(BlurringNode, shared, repaint);
registerProperties(BlurFilterNode, { BlurWidth: ['FLOAT', 'blurWidth'], BlurHeight: ['FLOAT', 'blurHeight'] }, repaint);
registerProperties(
  GlowFilterNode,
  {
    GlowWidth: ['FLOAT', 'blurWidth'],
    GlowHeight: ['FLOAT', 'blurHeight'],
    GlowColor: ['COLOR', 'glowColor'],
    AlphaMultiplier: ['FLOAT', 'alphaMultiplier'],
  },
  repaint,
);
