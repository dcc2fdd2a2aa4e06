import { SceneNode } from '../nodes/node.ts';
import { byte, registerProperties } from '../nodes/properties.ts';
import { type Color, rgba } from '../nodes/values.ts';

const addingAlpha = `
vec4 shade(vec2 at) {
  vec4 color = read(at);
  return vec4(color.rgb / max(color.a, .004), 1) * clamp(color.a + values[0].x, 0., 1.);
}`;

/** Changes the colours of what lies in it, and of other nodes that ask for the same. */
export class ColorCorrectionNode extends SceneNode {
  /** Added to each channel; 255 is all. */
  colorOffsetR = 0;
  colorOffsetG = 0;
  colorOffsetB = 0;
  colorOffsetA = 0;
  #others: Set<SceneNode> | undefined;

  get colorOffset(): Color {
    return rgba(byte(this.colorOffsetR), byte(this.colorOffsetG), byte(this.colorOffsetB), byte(this.colorOffsetA));
  }
  set colorOffset(color: Color) {
    const channel = (shift: number) => (color >>> shift) & 255;
    Object.assign(this, { colorOffsetR: channel(0), colorOffsetG: channel(8), colorOffsetB: channel(16), colorOffsetA: channel(24) });
  }

  /** After an offset has changed. */
  applyOffset(): void {
    const effect = { ...this.effect, add: [this.colorOffsetR / 255, this.colorOffsetG / 255, this.colorOffsetB / 255] as const };
    this.refine({ effect, shading: this.colorOffsetA ? { source: addingAlpha, values: [this.colorOffsetA / 255] } : undefined });
  }

  /** Another node has the same correction from now on, whatever becomes of it. */
  shareWith(node: SceneNode): void {
    (this.#others ??= new Set()).add(node);
    node.life.own(() => void this.#others!.delete(node));
    this.refine({});
  }

  override refine(finish: Parameters<SceneNode['refine']>[0]): void {
    super.refine(finish);
    for (const node of this.#others ?? []) node.refine({ effect: this.effect, shading: this.finish?.shading });
  }
}

registerProperties(
  ColorCorrectionNode,
  {
    ColorOffset: ['COLOR', 'colorOffset'],
    ColorOffsetR: ['FLOAT', 'colorOffsetR'],
    ColorOffsetG: ['FLOAT', 'colorOffsetG'],
    ColorOffsetB: ['FLOAT', 'colorOffsetB'],
    ColorOffsetA: ['FLOAT', 'colorOffsetA'],
  },
  (node) => node.applyOffset(),
);
