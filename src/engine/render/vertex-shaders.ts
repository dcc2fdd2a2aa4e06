import { MASK_UNITS } from './texture.ts';

export const attributeNames = ['corner', 'source', 'paint'];
/** By unit. */
export const samplerNames = ['picture', 'alphas', ...Array.from({ length: MASK_UNITS }, (_, i) => `mask${i}`), 'second'];

export const vertexShader = `
attribute vec2 corner; // in units
attribute vec3 source; // the place in the texture, and 1 where there is none
attribute vec4 paint;
uniform vec2 scale; // from units to the edges of the surface
varying vec2 point;
varying vec3 spot;
varying vec4 tint;
void main() {
  point = corner;
  spot = source;
  tint = paint;
  gl_Position = vec4(corner * scale - sign(scale), 0, 1);
}`;

/** What a call needs. Each mixture has a program of its own, so that weak cards do nothing in vain. */
export interface Needs {
  /** Where the alpha of a pixel is: multiplied into it, merely in it, in a second texture, or in the right half of this one. */
  readonly alpha: 'premultiplied' | 'straight' | 'apart' | 'beside';
  readonly isCut: boolean;
  readonly hasEffect: boolean;
  readonly addsTint: boolean;
  /** From the inmost to the outmost. */
  readonly masks: readonly { readonly isAdded: boolean; readonly isNearest: boolean }[];
}

const withAlpha: Readonly<Record<Needs['alpha'], string>> = {
  premultiplied: 'color',
  straight: 'vec4(color.rgb * color.a, color.a)',
  apart: 'vec4(color.rgb, 1) * texture2D(alphas, at).g',
  beside: 'color * texture2D(picture, at + vec2(.5, 0)).g',
};

const alphas = Object.keys(withAlpha);

/** Another number for each mixture. Each call asks for one, so nothing is put into words. */
export function keyOf({ alpha, isCut, hasEffect, addsTint, masks }: Needs): number {
  let key = 0;
  for (const { isAdded, isNearest } of masks) key = key * 5 + 1 + Number(isAdded) * 2 + Number(isNearest);
  return key * 32 + alphas.indexOf(alpha) * 8 + Number(isCut) * 4 + Number(hasEffect) * 2 + Number(addsTint);
}

const changing = `
  vec4 old = vec4(color.rgb / max(color.a, .004), 1);
  color.rgb = clamp(vec3(dot(effect[0], old), dot(effect[1], old), dot(effect[2], old)), 0., 1.) * color.a;`;

/** Takes in one more mask. They come from the outside in. */
const masking = ({ isAdded, isNearest }: Needs['masks'][number], i: number) => `
  part = vec2(dot(masks[${3 * i}].xyz, vec3(point, 1)), dot(masks[${3 * i + 1}].xyz, vec3(point, 1)));
  at = mix(masks[${3 * i + 2}].xy, masks[${3 * i + 2}].zw, part);
  ${isNearest ? `size = vec2(masks[${3 * i}].w, masks[${3 * i + 1}].w); at = (floor(at * size) + .5) / size;` : ''}
  covered ${isAdded ? '+' : '*'}= float(part == clamp(part, 0., 1.)) * texture2D(mask${i}, at).a;
  covered = min(covered, 1.);`;

export const fragmentShader = ({ alpha, isCut, hasEffect, addsTint, masks }: Needs, shading?: string): string => `
#ifdef GL_FRAGMENT_PRECISION_HIGH
precision highp float;
#else
precision mediump float;
#endif
uniform sampler2D ${samplerNames.join(', ')};
uniform vec4 window, effect[3], masks[${3 * MASK_UNITS}], values[8];
uniform vec2 texel;
uniform float bias, covers; // light covers nothing
varying vec2 point;
varying vec3 spot;
varying vec4 tint;

vec4 read(vec2 at) {
  vec4 color = texture2D(picture, at, bias);
  return spot.z > .5 ? vec4(1) : ${withAlpha[alpha]};
}
${shading ?? 'vec4 shade(vec2 at) { return read(at); }'}

void main() {
  vec4 color = shade(spot.xy);
  ${isCut ? 'if (point != clamp(point, window.xy, window.zw) || window.x >= window.z || window.y >= window.w) discard;' : ''}
  ${hasEffect ? changing : ''}
  color.rgb = ${addsTint ? 'min(color.rgb + tint.rgb * color.a, color.a)' : 'color.rgb * tint.rgb'};
  float covered = 1.;
  vec2 part, at, size;
  ${masks.map(masking).reverse().join('')}
  gl_FragColor = color * tint.a * covered * vec4(1, 1, 1, covers);
}`;
