import { LOOK } from './looks.ts';
import { UNITS } from './texture.ts';

/** The unit of quads without a texture. */
export const PLAIN = 31;
/** Bits beside the unit: quads of any form take two records, one for the upper and one for the lower corners. */
export const UPPER = 32;
export const LOWER = 64;

const tables = `
precision highp float;
precision highp int;
precision highp isampler2D;
uniform isampler2D nodes, quads, looks;
uniform vec2 screen; // in units
uniform vec2 canvas; // in pixels

/** Four of the eight numbers of a record. */
ivec4 record(isampler2D table, int index, int half_) {
  return texelFetch(table, ivec2((index & 127) * 2 + half_, index >> 7), 0);
}
vec2 pixel(int packed_) {
  return vec2(packed_ & 0xffff, packed_ >> 16 & 0xffff) / 65535.;
}`;

/** Moves the corners of the quads. All it needs is in the tables; the vertices are only numbers. */
export const vertexShader = `#version 300 es
${tables}
out vec2 spot;
out vec4 tint;
flat out vec4 window; // the pixels that may be seen
flat out ivec2 source; // the texture's unit, and the look if it has an effect or a mask

vec4 bytes(int color) {
  return vec4(ivec4(color, color >> 8, color >> 16, color >> 24) & 255) / 255.;
}
void main() {
  int quad = gl_VertexID >> 2;
  bool isRight = (gl_VertexID & 1) == 1;
  bool isLower = (gl_VertexID & 2) == 2;
  ivec4 paint = record(quads, quad, 1);
  bool isFree = (paint.z >> 24 & ${UPPER}) != 0;
  if (isFree && isLower) paint = record(quads, ++quad, 1);
  vec4 box = intBitsToFloat(record(quads, quad, 0));
  vec2 corner = isFree ? (isRight ? box.zw : box.xy) : vec2(isRight ? box.z : box.x, isLower ? box.w : box.y);
  vec2 start = pixel(paint.x);
  vec2 end = pixel(paint.y);
  spot = isFree ? (isRight ? end : start) : vec2(isRight ? end.x : start.x, isLower ? end.y : start.y);

  if (!isFree && (paint.z >> 24 & ${LOWER}) != 0) {
    gl_Position = vec4(0); // it has been drawn with the record before
    return;
  }

  int node = paint.z & 0xffffff;
  vec4 turn = intBitsToFloat(record(nodes, node, 0));
  ivec4 place = record(nodes, node, 1);
  vec2 density = canvas / screen;
  vec2 origin = intBitsToFloat(place.xy);
  if (place.w >> 16 == 1 && turn.y == 0. && turn.z == 0.) origin = round(origin * density) / density;
  gl_Position = vec4((origin + mat2(turn) * corner) / screen * vec2(2, -2) + vec2(-1, 1), 0, 1);

  int look = (place.w & 0xffff) * ${LOOK};
  ivec4 finish = record(looks, look, 1); // light, unit of the mask, the next masked look around, effect
  source = ivec2(paint.z >> 24 & 31, finish.yzw == ivec3(0) ? 0 : look);
  tint = bytes(paint.w) * bytes(place.z);
  tint.rgb *= tint.a;
  if (finish.x == 1) tint.a = 0.; // light adds to what lies behind and covers nothing
  window = intBitsToFloat(record(looks, look, 0)) * density.xyxy;
  window = vec4(window.x, canvas.y - window.w, window.z, canvas.y - window.y);
}`;

/** Reads the texture of a unit: by halves, since a shader can't look it up by number. */
const read = (from: number, to: number): string => {
  const middle = (from + to) >> 1;
  return middle === from ? `texture(unit${from}, at)` : `(unit < ${middle} ? ${read(from, middle)} : ${read(middle, to)})`;
};
export const samplers = Array.from({ length: UNITS }, (_, i) => `unit${i}`);

/** How much of a point the mask of a look covers. */
const covered = `
float covered(int look) {
  vec4 across = intBitsToFloat(record(looks, look + 2, 1));
  ivec4 rest = record(looks, look + 3, 0);
  vec2 down = intBitsToFloat(rest.xy);
  vec2 at = vec2(gl_FragCoord.x, canvas.y - gl_FragCoord.y) * screen / canvas;
  vec2 part = vec2(dot(across.xyz, vec3(at, 1)), across.w * at.x + dot(down, vec2(at.y, 1)));
  vec4 color = read(record(looks, look, 1).y - 1, mix(pixel(rest.z), pixel(rest.w), part));
  return part == clamp(part, 0., 1.) ? color.a : 0.;
}`;

/** Masks double the time that a shader takes to get ready, and most screens have none. */
export const fragmentShader = (hasMasks: boolean): string => `#version 300 es
${tables}
uniform mediump sampler2D ${samplers.join(', ')};
in vec2 spot;
in vec4 tint;
flat in vec4 window;
flat in ivec2 source;
out vec4 color;

vec4 read(int unit, vec2 at) {
  return ${read(0, UNITS)};
}
vec4 changed(vec4 color, int look) {
  vec4 old = vec4(color.rgb / max(color.a, .004), 1);
  mat3x4 rows = mat3x4(intBitsToFloat(record(looks, look + 1, 0)), intBitsToFloat(record(looks, look + 1, 1)), intBitsToFloat(record(looks, look + 2, 0)));
  return vec4(clamp(old * rows, 0., 1.) * color.a, color.a);
}
${hasMasks ? covered : ''}
void main() {
  color = source.x == ${PLAIN} ? vec4(1) : read(source.x, spot);
  if (source.y != 0) {
    ivec4 finish = record(looks, source.y, 1);
    if (finish.w == 1) color = changed(color, source.y);
    ${hasMasks ? `for (int look = finish.y > 0 ? source.y : finish.z * ${LOOK}; look > 0; look = record(looks, look, 1).z * ${LOOK}) color *= covered(look);` : ''}
  }
  color *= tint;
  color *= float(all(greaterThan(gl_FragCoord.xy, window.xy)) && all(lessThan(gl_FragCoord.xy, window.zw)));
}`;
