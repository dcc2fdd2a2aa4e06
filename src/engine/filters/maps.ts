/** Filters that read a second picture, their map, beside what lies in them. */

import { SceneNode } from '../nodes/node.ts';
import { assetName, choice, copied, getPropertyMap, registerProperties, type Rows } from '../nodes/properties.ts';
import { RenderTargetNode } from '../nodes/render-target.ts';
import { inverse, type Vector2D } from '../nodes/values.ts';
import { addressModes } from '../render/render-states.ts';
import type { Picture } from '../render/texture.ts';

/** The first three values lead from a place of the filter's texture to shares of the map, and from those into the map's texture. */
const mapping = `
vec2 shareAt(vec2 at) { return vec2(dot(values[0].xyz, vec3(at, 1)), dot(values[1].xyz, vec3(at, 1))); }
vec4 mapAt(vec2 share) {
  vec2 rim = vec2(values[0].w, values[1].w); // half a pixel, beyond which its neighbours in the atlas would show
  return texture2D(second, values[2].xy + clamp(share, rim, 1. - rim) * values[2].zw);
}`;

export abstract class MapFilterNode extends RenderTargetNode {
  /** Where the map lies in the filter's units. It is in no scene. */
  readonly mapModel = this.life.own(Object.assign(new SceneNode(this.game), { pivotX: 0, pivotY: 0 }));
  enable = true;
  #map: Picture | undefined;
  /** Changed in place, so that an animation needs no new list of what is drawn. */
  readonly #values: number[] = [];

  setTexture(map: Picture | undefined): void {
    this.#map = map;
    this.repaint();
  }

  protected abstract get source(): string;
  /** Its own values, from the fourth on. The filter's texture covers so many units. */
  protected abstract valuesFor(width: number, height: number): readonly number[];

  protected override fitTexture(): void {
    super.fitTexture();
    const map = this.enable && this.shown ? this.#map : undefined;
    if (map?.texture !== this.finish?.shading?.second)
      this.refine({ shading: map && { source: mapping + this.source, values: this.#values, second: map.texture } });
    if (!map) return;
    const { texture, at, scale, offset = [0, 0] } = map;
    const own = this.shown!;
    const [width, height] = [own.texture.width / own.scale, own.texture.height / own.scale];
    const { a, b, c, d, x, y } = inverse(this.game.stage.transformOf(this.mapModel.slot));
    const row = (numbers: readonly number[], pixels: number) => [...numbers.map((number) => (number * scale) / pixels), 0.5 / pixels];
    const values = [
      row([a * width, c * height, x - offset[0]], at[2]),
      row([b * width, d * height, y - offset[1]], at[3]),
      [at[0] / texture.width, at[1] / texture.height, at[2] / texture.width, at[3] / texture.height],
      this.valuesFor(width, height),
    ];
    this.#values.splice(0, Infinity, ...values.flat());
  }
}

const modes = Object.keys(addressModes) as (keyof typeof addressModes)[];

/** Shifts every pixel by the map's red and green: water, heat, glass. Half of each leaves it where it is. */
export class DisplacementFilterNode extends MapFilterNode {
  /** Units by which the map shifts at most. */
  strength: Vector2D = { x: 0, y: 0 };
  /** Shares of the map by which it is moved on. */
  offset: Vector2D = { x: 0, y: 0 };
  /** What lies beyond the map's edges. */
  uAddressMode = modes[0]!;
  vAddressMode = modes[0]!;

  protected get source(): string {
    return `
float address(float at, float mode) { return mode < .5 ? clamp(at, 0., 1.) : mode < 1.5 ? fract(at) : 1. - abs(1. - mod(at, 2.)); }
vec4 shade(vec2 at) {
  vec2 share = shareAt(at) + values[3].zw;
  vec4 map = mapAt(vec2(address(share.x, values[4].x), address(share.y, values[4].y)));
  return read(at + (2. * map.rg - map.a) * values[3].xy);
}`;
  }
  protected valuesFor(width: number, height: number): readonly number[] {
    const { strength, offset } = this;
    return [
      strength.x / width,
      strength.y / height,
      offset.x,
      offset.y,
      modes.indexOf(this.uAddressMode),
      modes.indexOf(this.vAddressMode),
    ];
  }
}

/** Its map is a frame of a texture sheet. */
export class SheetDisplacementFilterNode extends DisplacementFilterNode {
  sheet: Picture | undefined;
  frame = 0;

  showFrame(): void {
    const frames = this.sheet?.frames ?? [this.sheet];
    this.setTexture(frames.at(Math.floor(this.frame) % frames.length));
  }
}

/** Shows what lies in it where the map's alpha is above an edge. An edge that moves wipes it in or burns it away. */
export class EdgeMaskFilterNode extends MapFilterNode {
  /** From 0 to 1, and the width of the seam in which it fades. */
  edge = 0;
  smoothStep = 0;

  protected get source(): string {
    return `
vec4 shade(vec2 at) {
  vec2 share = shareAt(at);
  float cover = share == clamp(share, 0., 1.) ? mapAt(share).a : 0.;
  return read(at) * smoothstep(values[3].x, values[3].x + values[3].y, cover);
}`;
  }
  protected valuesFor(): readonly number[] {
    return [this.edge, Math.max(this.smoothStep, 0.002)];
  }
}

/** Finds its map by name. */
export class TexturedEdgeMaskFilterNode extends EdgeMaskFilterNode {}

/** The place of the map, under names that begin alike. */
function modelRows(prefix: string): Rows<MapFilterNode> {
  const row = (name: string) => {
    const { type, get, set } = getPropertyMap(SceneNode).get(name)!;
    return [
      prefix + name,
      {
        type,
        get: ({ mapModel }: MapFilterNode) => get(mapModel),
        set: ({ mapModel }: MapFilterNode, value: never) => set(mapModel, value),
      },
    ];
  };
  return { ...Object.fromEntries(['Angle', 'Origin', 'Position', 'Skew', 'Scale'].map(row)), [`${prefix}Enable`]: ['BOOL', 'enable'] };
}

const repaint = (node: SceneNode) => node.repaint();
registerProperties(DisplacementFilterNode, modelRows('Displacement'), repaint);
registerProperties(
  DisplacementFilterNode,
  {
    Strength: copied('VECTOR_2D', 'strength'),
    Offset: copied('VECTOR_2D', 'offset'),
    UAddressMode: choice('uAddressMode', modes),
    VAddressMode: choice('vAddressMode', modes),
  },
  repaint,
);
registerProperties(
  SheetDisplacementFilterNode,
  { TextureSheetName: assetName((node, name) => (node.sheet = node.assets.picture(name))), Frame: ['FLOAT', 'frame'] },
  (node) => node.showFrame(),
);
registerProperties(EdgeMaskFilterNode, modelRows('EdgeMask'), repaint);
registerProperties(EdgeMaskFilterNode, { Edge: ['FLOAT', 'edge'], SmoothStep: ['FLOAT', 'smoothStep'] }, repaint);
registerProperties(TexturedEdgeMaskFilterNode, {
  TextureName: assetName((node, name) => node.setTexture(name ? node.assets.picture(name) : undefined)),
});
