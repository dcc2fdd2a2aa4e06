import type { Game } from '../game/game.ts';
import { type Picture, pictureOf, Texture } from '../render/texture.ts';
import { byHand, type SceneNode } from './node.ts';
import { assetName, registerProperties } from './properties.ts';
import { RenderTargetNode } from './render-target.ts';
import { SpriteNode } from './sprite.ts';
import { type Color, inverse, multiply, partsOf, type Size, type Vector2D, WHITE } from './values.ts';

/** Places are shares of the map. */
const source = `
#define center values[0].xy
#define spotSize values[0].zw
#define corner values[1].xy
#define extent values[1].zw
#define between values[2].x
#define depth values[2].y
#define edge values[2].z
#define blur values[2].w
#define occlusionScale values[5].xy
#define cutEdge values[5].zw

float ray(float angle, float reach) {
  vec2 way = vec2(cos(angle), sin(angle));
  float light = 1.;
  for (int i = 1; i <= 24; i++) {
    vec2 at = (center + way * max(0., reach - depth) * float(i) / 24.) * occlusionScale - cutEdge;
    if (at == clamp(at, 0., 1.) && read(corner + at * extent).a >= edge) light = 0.;
  }
  return light;
}
vec4 shade(vec2 place) {
  vec2 away = (place - corner) / extent - center;
  float strength = 1. - length(2. * away / spotSize);
  if (strength <= 0.) return values[3];
  float rays = atan(away.y, away.x) / between;
  float before = floor(rays) * between, reach = length(away);
  float light = mix(ray(before, reach), ray(before + between, reach), fract(rays));
  if (blur > 0.) light = (light + ray(rays * between - blur, reach) + ray(rays * between + blur, reach)) / 3.;
  return min(values[3] + values[4] * light * strength, 1.);
}`;

/** How many rays are cast: one into each corner, and as many through opposite sides. */
export const totalRaysCount = (wanted: number): number => 2 * Math.max(0, Math.trunc((wanted - 4) / 2)) + 4;

let clear: Picture | undefined;

/** A picture of light: a spot in the dark, behind whose obstacles lie shadows. Laid over a scene with `multiply`, it lights that. */
export class LightMapNode extends RenderTargetNode {
  /** What the map covers, in the units of the render transform. Its own box while this is empty. */
  lightMapRenderSize: Size = { width: 0, height: 0 };
  /** In the units of the light. */
  spotRenderSize: Size = { width: 0, height: 0 };
  raysCount = 256;
  /** Units that the light goes into an obstacle. */
  rayDepth = 0;
  /** Both together: by how many rays the edges of shadows are softened. */
  blurRadius = 0;
  blurMultiplier = 1;
  /** From this alpha on, the occlusion picture stops the light. */
  edge = 0.99;
  diffuseColor: Color = WHITE;
  ambientColor: Color = 0xff000000;
  /** In the units of the render transform, from its corner. The whole map while this is empty. */
  occlusionTextureSize: Size = { width: 0, height: 0 };
  occlusion: Picture | undefined;
  /** The node that carries the spot, and the one in whose units the map lies. */
  light: SceneNode = this;
  renderTransform: SceneNode = this;
  readonly #surface: SpriteNode;

  constructor(game: Game) {
    super(game);
    this.#surface = Object.assign(new SpriteNode(game), { layout: byHand, pivotX: 0, pivotY: 0 });
    this.add(this.#surface);
    this.afterAnimations(() => this.#shine());
  }

  get #area(): Size {
    return this.lightMapRenderSize.width * this.lightMapRenderSize.height > 0 ? this.lightMapRenderSize : this.boxSize;
  }

  /** Where the spot lies and how large it is, in shares of the map. */
  get spot(): { readonly center: Vector2D; readonly size: Size } {
    const { width, height } = this.#area;
    const { a, b, c, d, x, y } = multiply(inverse(this.renderTransform.worldTransform()), this.light.worldTransform());
    const { origin } = this.light;
    return {
      center: { x: (a * origin.x + c * origin.y + x) / width, y: (b * origin.x + d * origin.y + y) / height },
      size: {
        width: (this.spotRenderSize.width * Math.hypot(a, b)) / width,
        height: (this.spotRenderSize.height * Math.hypot(c, d)) / height,
      },
    };
  }

  #shine(): void {
    const [surface, area, { center, size }] = [this.#surface, this.#area, this.spot];
    const occlusion = this.occlusion ?? (clear ??= pictureOf(new Texture({ width: 1, height: 1, data: new Uint8Array(4) })));
    const { texture, at, size: box, offset = [0, 0], scale } = occlusion;
    if (surface.shown?.at !== at) surface.shown = pictureOf(texture, at);
    if (surface.width !== this.width || surface.height !== this.height) surface.boxSize = this.boxSize;
    const between = (2 * Math.PI) / totalRaysCount(this.raysCount);
    const { width, height } = this.occlusionTextureSize.width ? this.occlusionTextureSize : area;
    const [wide, high] = [at[2] / scale, at[3] / scale]; // without the transparent edge that was cut off
    const values = [
      [center.x, center.y, size.width, size.height],
      [at[0] / texture.width, at[1] / texture.height, at[2] / texture.width, at[3] / texture.height],
      [between, this.rayDepth / Math.max(area.width, area.height), this.edge, this.blurRadius * this.blurMultiplier * between],
      partsOf(this.ambientColor),
      partsOf(this.diffuseColor),
      [(area.width / width) * (box[0] / wide), (area.height / height) * (box[1] / high), offset[0] / wide, offset[1] / high],
    ].flat();
    if (String(values) !== String(surface.finish?.shading?.values)) surface.refine({ shading: { source, values } });
  }
}

registerProperties(LightMapNode, {
  OcclusionName: assetName((node, name) => (node.occlusion = node.assets.picture(name))),
  LightMapRenderSize: ['SIZE', 'lightMapRenderSize'],
  RaysCount: ['INT', 'raysCount'],
  RayDepth: ['FLOAT', 'rayDepth'],
  BlurRadius: ['FLOAT', 'blurRadius'],
  BlurMultiplier: ['FLOAT', 'blurMultiplier'],
  Edge: ['FLOAT', 'edge'],
  SpotSize: ['SIZE', 'spotRenderSize'],
  DiffuseColor: ['COLOR', 'diffuseColor'],
  AmbientColor: ['COLOR', 'ambientColor'],
  OcclusionSize: ['SIZE', 'occlusionTextureSize'],
});
