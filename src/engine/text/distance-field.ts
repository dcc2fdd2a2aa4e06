import type { Game } from '../game/game.ts';
import { SceneNode } from '../nodes/node.ts';
import { registerProperties, type Rows } from '../nodes/properties.ts';
import { type Color, partsOf, type Vector2D, WHITE } from '../nodes/values.ts';

const source = `
vec4 layer(vec2 at, vec4 form, vec4 color) { // contrast, dilate, dissolve, whether it is there
  float inside = read(at).a - .5 + form.y;
  float grain = fract(sin(dot(floor(at / texel), vec2(12.9898, 78.233))) * 43758.5453);
  return color * clamp(inside * form.x + .5, 0., 1.) * step(form.z, grain * .999) * form.w;
}
vec4 over(vec4 upper, vec4 lower) {
  return upper + lower * (1. - upper.a);
}
vec4 shade(vec2 at) {
  vec4 under = layer(at - values[6].xy * texel, values[4], values[5]);
  return over(layer(at, values[0], values[1]), over(layer(at, values[2], values[3]), under));
}`;

interface Layer {
  enable: boolean;
  /** How hard its edge is. */
  contrast: number;
  /** How much fatter it is than the letter, up to 0.5. */
  dilate: number;
  /** From 0 to 1: the share of it that has crumbled away. */
  dissolve: number;
  color: Color;
}
const layer = (enable: boolean, dilate: number, color: Color): Layer => ({ enable, contrast: 16, dilate, dissolve: 0, color });

/**
 * For texts in it whose font is a distance field: its alpha is a half on the edge of a letter, more inside and less
 * outside. They stay sharp at every size, and their outline and shadow can move. Call `apply` after a change.
 */
export class SdfTextNode extends SceneNode {
  readonly face = layer(true, 0, WHITE);
  readonly outline = layer(false, 0.15, 0xff000000);
  readonly underLayer = layer(false, 0.15, 0x80000000);
  /** In pixels of the font. */
  underLayerOffset: Vector2D = { x: 0, y: 0 };

  constructor(game: Game) {
    super(game);
    this.apply();
  }

  apply(): void {
    const numbers = ({ enable, contrast, dilate, dissolve, color }: Layer) => [
      contrast,
      dilate,
      dissolve,
      Number(enable),
      ...partsOf(color),
    ];
    const { x, y } = this.underLayerOffset;
    this.refine({ shading: { source, values: [...[this.face, this.outline, this.underLayer].flatMap(numbers), x, y] } });
  }
}

function rowsOf(name: string, member: 'face' | 'outline' | 'underLayer'): Rows<SdfTextNode> {
  const access = <K extends keyof Layer>(key: K) => ({
    get: (node: SdfTextNode) => node[member][key],
    set: (node: SdfTextNode, value: Layer[K]) => void (node[member][key] = value),
  });
  return {
    [`Enable${name}`]: { type: 'BOOL', ...access('enable') },
    [`${name}Contrast`]: { type: 'FLOAT', ...access('contrast') },
    [`${name}Dilate`]: { type: 'FLOAT', ...access('dilate') },
    [`${name}Dissolve`]: { type: 'FLOAT', ...access('dissolve') },
    [`${name}Color`]: { type: 'COLOR', ...access('color') },
  };
}

registerProperties(
  SdfTextNode,
  {
    ...rowsOf('Face', 'face'),
    ...rowsOf('Outline', 'outline'),
    ...rowsOf('UnderLayer', 'underLayer'),
    UnderLayerOffset: ['VECTOR_2D', 'underLayerOffset'],
  },
  (node) => node.apply(),
);
