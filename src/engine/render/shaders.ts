import { LOOK } from './looks.ts';
import { UNITS } from './texture.ts';

/** Moves the corners of the quads. All it needs is in the tables; the vertices are only numbers. */
export const vertexShader = `#version 300 es
precision highp float;
precision highp isampler2D;
uniform isampler2D nodes, quads, looks;
uniform vec2 screen; // in units
uniform vec2 canvas; // in pixels
out vec2 spot;
out vec4 tint;
flat out vec4 window; // the pixels that may be seen
flat out int unit;

ivec4 record(isampler2D table, int index, int part) {
  return texelFetch(table, ivec2((index & 127) * 2 + part, index >> 7), 0);
}
vec4 bytes(int color) {
  return vec4(ivec4(color, color >> 8, color >> 16, color >> 24) & 255) / 255.;
}
void main() {
  int quad = gl_VertexID >> 2;
  vec4 box = intBitsToFloat(record(quads, quad, 0));
  ivec4 paint = record(quads, quad, 1);
  int node = paint.z & 0xffffff;
  vec4 turn = intBitsToFloat(record(nodes, node, 0));
  ivec4 place = record(nodes, node, 1);
  int look = (place.w & 0xffff) * ${LOOK};

  vec2 density = canvas / screen;
  vec2 corner = intBitsToFloat(place.xy);
  if (place.w >> 16 == 1 && turn.y == 0. && turn.z == 0.) corner = round(corner * density) / density;
  vec2 at = corner + mat2(turn) * vec2((gl_VertexID & 1) == 0 ? box.x : box.z, (gl_VertexID & 2) == 0 ? box.y : box.w);
  gl_Position = vec4(at / screen * vec2(2, -2) + vec2(-1, 1), 0, 1);

  spot = vec2(((gl_VertexID & 1) == 0 ? paint.x : paint.y) & 0xffff, ((gl_VertexID & 2) == 0 ? paint.x : paint.y) >> 16 & 0xffff) / 65535.;
  unit = paint.z >> 24;
  tint = bytes(paint.w) * bytes(place.z);
  tint.rgb *= tint.a;
  if (record(looks, look, 1).x == 1) tint.a = 0.; // light adds to what lies behind and covers nothing
  window = intBitsToFloat(record(looks, look, 0)) * density.xyxy;
  window = vec4(window.x, canvas.y - window.w, window.z, canvas.y - window.y);
}`;

/** Reads the texture of a unit: by halves, since a shader can't look it up by number. */
const texture = (from: number, to: number): string => {
  const middle = (from + to) >> 1;
  return middle === from ? `texture(unit${from}, spot)` : `(unit < ${middle} ? ${texture(from, middle)} : ${texture(middle, to)})`;
};
export const samplers = Array.from({ length: UNITS }, (_, i) => `unit${i}`);

export const fragmentShader = `#version 300 es
precision highp float;
uniform mediump sampler2D ${samplers.join(', ')};
in vec2 spot;
in vec4 tint;
flat in vec4 window;
flat in int unit;
out vec4 color;
void main() {
  color = (unit == 31 ? vec4(1) : ${texture(0, UNITS)}) * tint;
  color *= float(all(greaterThan(gl_FragCoord.xy, window.xy)) && all(lessThan(gl_FragCoord.xy, window.zw)));
}`;
