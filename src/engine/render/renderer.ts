import type { Size } from '../nodes/values.ts';
import type { Run, Stage } from './stage.ts';
import { type Texture, UNITS } from './texture.ts';

const vertex = `#version 300 es
precision highp float;
precision highp isampler2D;
uniform isampler2D nodes, quads;
uniform vec2 screen;
out vec2 spot;
out vec4 tint;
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
  ivec4 look = record(quads, quad, 1);
  int node = look.z & 0xffffff;
  vec4 turn = intBitsToFloat(record(nodes, node, 0));
  ivec4 place = record(nodes, node, 1);
  vec2 corner = vec2(gl_VertexID & 1, gl_VertexID >> 1 & 1);
  vec2 at = intBitsToFloat(place.xy) + mat2(turn) * mix(box.xy, box.zw, corner);
  gl_Position = vec4(at / screen * vec2(2, -2) + vec2(-1, 1), 0, 1);
  ivec2 uv = ivec2((gl_VertexID & 1) == 0 ? look.x : look.y, (gl_VertexID & 2) == 0 ? look.x : look.y);
  spot = vec2(uv.x & 0xffff, uv.y >> 16 & 0xffff) / 65535.;
  tint = bytes(look.w) * bytes(place.z);
  tint.rgb *= tint.a;
  unit = look.z >> 24;
}`;

/** Reads the texture of a unit: by halves, since a shader can't look up a texture by number. */
const pick = (from: number, to: number): string =>
  to - from === 1
    ? `texture(unit${from}, spot)`
    : `(unit < ${(from + to) >> 1} ? ${pick(from, (from + to) >> 1)} : ${pick((from + to) >> 1, to)})`;
const units = Array.from({ length: UNITS }, (_, i) => `unit${i}`);

const fragment = `#version 300 es
precision highp float;
uniform mediump sampler2D ${units.join(', ')};
in vec2 spot;
in vec4 tint;
flat in int unit;
out vec4 color;
void main() {
  color = (unit == 31 ? vec4(1) : ${pick(0, UNITS)}) * tint;
}`;

/** Draws a stage on a canvas. */
export class Renderer {
  readonly #textures = new Map<Texture, WebGLTexture>();

  constructor(
    private readonly gl: WebGL2RenderingContext,
    private readonly stage: Stage,
    screen: Size,
  ) {
    const program = gl.createProgram();
    for (const [type, source] of [
      [gl.VERTEX_SHADER, vertex],
      [gl.FRAGMENT_SHADER, fragment],
    ] as const) {
      const shader = gl.createShader(type)!;
      gl.shaderSource(shader, source);
      gl.compileShader(shader);
      gl.attachShader(program, shader);
    }
    gl.linkProgram(program);
    if (!gl.getProgramParameter(program, gl.LINK_STATUS))
      throw new Error(`${gl.getProgramInfoLog(program)} ${gl.getAttachedShaders(program)!.map((s) => gl.getShaderInfoLog(s))}`);
    gl.useProgram(program);
    for (const [i, unit] of units.entries()) gl.uniform1i(gl.getUniformLocation(program, unit), i);
    gl.uniform2f(gl.getUniformLocation(program, 'screen'), screen.width, screen.height);
    for (const [i, name] of ['nodes', 'quads'].entries()) {
      gl.uniform1i(gl.getUniformLocation(program, name), UNITS + i);
      gl.activeTexture(gl.TEXTURE0 + UNITS + i);
      const texture = gl.createTexture();
      gl.bindTexture(gl.TEXTURE_2D, texture);
      gl.texParameteri(gl.TEXTURE_2D, gl.TEXTURE_MIN_FILTER, gl.NEAREST);
      gl.texParameteri(gl.TEXTURE_2D, gl.TEXTURE_MAG_FILTER, gl.NEAREST);
    }
    gl.bindBuffer(gl.ELEMENT_ARRAY_BUFFER, gl.createBuffer());
    gl.enable(gl.BLEND);
    gl.blendFunc(gl.ONE, gl.ONE_MINUS_SRC_ALPHA);
  }

  draw(): void {
    const { gl, stage } = this;
    gl.activeTexture(gl.TEXTURE0 + UNITS);
    stage.world.send(gl);
    gl.activeTexture(gl.TEXTURE0 + UNITS + 1);
    stage.quads.table.send(gl);
    if (stage.isNew) {
      stage.isNew = false;
      gl.bufferData(gl.ELEMENT_ARRAY_BUFFER, stage.indices, gl.DYNAMIC_DRAW, 0, stage.runs.at(-1)!.to);
    }
    gl.clear(gl.COLOR_BUFFER_BIT);
    for (const run of stage.runs) this.#run(run);
  }

  #run({ from, to, textures }: Run): void {
    const { gl } = this;
    for (const texture of textures) if (texture) this.#bind(texture);
    gl.drawElements(gl.TRIANGLES, to - from, gl.UNSIGNED_INT, from * 4);
  }

  #bound: (Texture | undefined)[] = [];
  #bind(texture: Texture): void {
    if (this.#bound[texture.unit] === texture) return;
    this.#bound[texture.unit] = texture;
    const { gl } = this;
    gl.activeTexture(gl.TEXTURE0 + texture.unit);
    const known = this.#textures.get(texture);
    if (known) return gl.bindTexture(gl.TEXTURE_2D, known);
    const made = gl.createTexture();
    this.#textures.set(texture, made);
    gl.bindTexture(gl.TEXTURE_2D, made);
    gl.texParameteri(gl.TEXTURE_2D, gl.TEXTURE_MIN_FILTER, gl.LINEAR);
    gl.texParameteri(gl.TEXTURE_2D, gl.TEXTURE_WRAP_S, gl.CLAMP_TO_EDGE);
    gl.texParameteri(gl.TEXTURE_2D, gl.TEXTURE_WRAP_T, gl.CLAMP_TO_EDGE);
    gl.pixelStorei(gl.UNPACK_PREMULTIPLY_ALPHA_WEBGL, true);
    gl.texImage2D(gl.TEXTURE_2D, 0, gl.RGBA, gl.RGBA, gl.UNSIGNED_BYTE, texture.source as TexImageSource);
    gl.pixelStorei(gl.UNPACK_PREMULTIPLY_ALPHA_WEBGL, false);
  }
}
