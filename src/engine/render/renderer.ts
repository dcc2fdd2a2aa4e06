import type { RenderTargetNode } from '../nodes/render-target.ts';
import type { Color, Size } from '../nodes/values.ts';
import { fragmentShader, samplers, vertexShader } from './shaders.ts';
import type { Pass, Run, Stage } from './stage.ts';
import type { Texture } from './texture.ts';

/** What the shaders call them, in the order of the renderer's own list. */
const tableNames = ['nodes', 'quads', 'looks'];

/** How much counts of what is drawn, and of what lies behind it. */
const factors = {
  normal: ['ONE', 'ONE_MINUS_SRC_ALPHA'],
  screen: ['ONE', 'ONE_MINUS_SRC_COLOR'],
  multiply: ['DST_COLOR', 'ONE_MINUS_SRC_ALPHA'],
} as const;

/** Where a pass is drawn. */
interface Surface {
  readonly units: Size;
  readonly pixels: Size;
  /** The rows of a texture count down, those of the canvas up. */
  readonly down: 1 | -1;
}

type Program = { readonly made: WebGLProgram } & Readonly<Record<'screen' | 'canvas' | 'down', WebGLUniformLocation | null>>;

/** Draws a stage on a canvas. Everything it keeps on the graphics card can be made again from the stage. */
export class Renderer {
  readonly #tables;
  #textures = new Map<Texture, WebGLTexture>();
  /** By unit. */
  #bound: (Texture | undefined)[] = [];
  /** By what the looks need. */
  #programs: Program[] = [];
  #program!: Program;
  #framebuffer: WebGLFramebuffer | undefined;
  #blend: Run['blend'] | undefined;
  #canvas: Surface = { units: { width: 1, height: 1 }, pixels: { width: 1, height: 1 }, down: -1 };
  /** The one that the program is set for. */
  #surface: Surface | undefined;

  constructor(
    private readonly gl: WebGL2RenderingContext,
    private readonly stage: Stage,
  ) {
    this.#tables = [stage.world, stage.quads.table, stage.looks.table];
    this.restore();
  }

  /** Makes everything on the card, at the start and when the card has lost it. */
  restore(): void {
    const { gl } = this;
    for (const [i, table] of this.#tables.entries()) {
      gl.activeTexture(gl.TEXTURE0 + samplers.length + i);
      gl.bindTexture(gl.TEXTURE_2D, gl.createTexture());
      gl.texParameteri(gl.TEXTURE_2D, gl.TEXTURE_MIN_FILTER, gl.NEAREST);
      gl.texParameteri(gl.TEXTURE_2D, gl.TEXTURE_MAG_FILTER, gl.NEAREST);
      table.forget();
    }
    gl.bindBuffer(gl.ELEMENT_ARRAY_BUFFER, gl.createBuffer());
    gl.enable(gl.BLEND);
    gl.pixelStorei(gl.UNPACK_COLORSPACE_CONVERSION_WEBGL, gl.NONE);
    this.#textures = new Map();
    this.#bound = [];
    this.#programs = [];
    this.#framebuffer = this.#blend = undefined;
    this.#choose(0);
    this.stage.isNew = true;
  }

  #choose(needs: number): void {
    const program = (this.#programs[needs] ??= link(this.gl, needs));
    if (program === this.#program) return;
    this.gl.useProgram(program.made);
    this.#program = program;
    this.#surface = undefined;
  }

  /** The size of the screen in units, and of the canvas in pixels. */
  resize(screen: Size, canvas: Size): void {
    this.#canvas = { units: sizeOf(screen), pixels: sizeOf(canvas), down: -1 };
  }

  /** A picture that is the same as the last one isn't drawn: the screen keeps showing it, and the battery is spared. */
  draw(): void {
    const { gl, stage } = this;
    let isChanged = stage.isNew || this.#surface !== this.#canvas;
    for (let i = 0; i < this.#tables.length; i++) if (this.#tables[i]!.send(gl, samplers.length + i)) isChanged = true;
    if (!isChanged && !stage.passes.some(hasChanged)) return;
    if (stage.isNew) {
      stage.isNew = false;
      gl.bufferData(gl.ELEMENT_ARRAY_BUFFER, stage.indices, gl.DYNAMIC_DRAW, 0, stage.runs.at(-1)!.to);
      this.#sweep();
      this.#choose(stage.looks.needs);
    }
    for (const { target, runs } of stage.passes)
      if (target) this.#drawInto(target, runs);
      else {
        this.#aimAt(this.#canvas);
        gl.clear(gl.COLOR_BUFFER_BIT);
        for (const run of runs) this.#run(run);
      }
  }

  #drawInto(target: RenderTargetNode, runs: readonly Run[]): void {
    const { gl } = this;
    const { shown, isInvalid, clearFrame } = target;
    target.isInvalid = target.clearFrame = false;
    if (!shown) return;
    const { texture, scale } = shown;
    const isEmpty = !this.#textures.has(texture);
    if (target.mode === 'once' && !isInvalid && !isEmpty) return;
    this.#bind(texture, texture.unit);
    this.#unbind(texture); // it can't be drawn into while a shader might read it
    gl.bindFramebuffer(gl.FRAMEBUFFER, (this.#framebuffer ??= gl.createFramebuffer()));
    gl.framebufferTexture2D(gl.FRAMEBUFFER, gl.COLOR_ATTACHMENT0, gl.TEXTURE_2D, this.#textures.get(texture)!, 0);
    this.#aimAt({ units: { width: texture.width / scale, height: texture.height / scale }, pixels: texture, down: 1 });
    if (isEmpty || clearFrame || !target.keeps) gl.clearBufferfv(gl.COLOR, 0, lightOf(target.clearColor));
    for (const run of runs) this.#run(run);
    gl.bindFramebuffer(gl.FRAMEBUFFER, null);
  }

  #aimAt(surface: Surface): void {
    if (surface === this.#surface) return;
    const { gl } = this;
    const { units, pixels, down } = (this.#surface = surface);
    gl.viewport(0, 0, pixels.width, pixels.height);
    gl.uniform2f(this.#program.screen, units.width, units.height);
    gl.uniform2f(this.#program.canvas, pixels.width, pixels.height);
    gl.uniform1f(this.#program.down, down);
  }

  #run({ from, to, textures, blend }: Run): void {
    const { gl } = this;
    if (blend !== this.#blend) gl.blendFunc(gl[factors[blend][0]], gl[factors[blend][1]]);
    this.#blend = blend;
    for (let unit = 0; unit < textures.length; unit++) if (textures[unit]) this.#bind(textures[unit]!, unit);
    gl.drawElements(gl.TRIANGLES, to - from, gl.UNSIGNED_INT, from * 4);
  }

  #bind(texture: Texture, unit: number): void {
    const { gl } = this;
    const isBound = this.#bound[unit] === texture;
    if (isBound && !texture.isChanged) return;
    gl.activeTexture(gl.TEXTURE0 + unit);
    let made = this.#textures.get(texture);
    const isKnown = made !== undefined;
    if (!made) this.#textures.set(texture, (made = gl.createTexture()));
    if (!isBound) gl.bindTexture(gl.TEXTURE_2D, made);
    this.#bound[unit] = texture;
    if (isKnown && !texture.isChanged) return;
    gl.pixelStorei(gl.UNPACK_PREMULTIPLY_ALPHA_WEBGL, true);
    if (isKnown) texture.update(gl);
    else texture.create(gl);
    gl.pixelStorei(gl.UNPACK_PREMULTIPLY_ALPHA_WEBGL, false);
  }

  #unbind(texture: Texture): void {
    const { gl } = this;
    for (let unit; (unit = this.#bound.indexOf(texture)) >= 0; this.#bound[unit] = undefined) {
      gl.activeTexture(gl.TEXTURE0 + unit);
      gl.bindTexture(gl.TEXTURE_2D, null);
    }
  }

  /** Deletes what its owner has disposed of and nothing shows any more. */
  #sweep(): void {
    for (const [texture, made] of this.#textures) {
      if (!texture.isDisposed || this.stage.runs.some(({ textures }) => textures.includes(texture))) continue;
      this.#unbind(texture);
      this.gl.deleteTexture(made);
      this.#textures.delete(texture);
    }
  }
}

/** Whether a pass would look different although no table has changed. */
const hasChanged = ({ target, runs }: Pass): boolean =>
  target?.isInvalid || (target?.mode !== 'once' && runs.some(({ textures }) => textures.some((texture) => texture?.isChanged)));

const sizeOf = ({ width, height }: Size): Size => ({ width, height });

/** Red, green, blue and alpha from 0 to 1, the first three multiplied with the last, as textures keep them. */
function lightOf(color: Color): number[] {
  const alpha = (color >>> 24) / 255;
  return [...[0, 8, 16].map((shift) => (((color >> shift) & 255) / 255) * alpha), alpha];
}

function link(gl: WebGL2RenderingContext, needs: number): Program {
  const made = gl.createProgram();
  const shaders = [gl.createShader(gl.VERTEX_SHADER)!, gl.createShader(gl.FRAGMENT_SHADER)!];
  for (const [i, shader] of shaders.entries()) {
    gl.shaderSource(shader, [vertexShader, fragmentShader(needs)][i]!);
    gl.compileShader(shader);
    gl.attachShader(made, shader);
  }
  gl.linkProgram(made);
  if (!gl.getProgramParameter(made, gl.LINK_STATUS) && !gl.isContextLost())
    throw new Error(`The shaders can't be used: ${gl.getProgramInfoLog(made)} ${shaders.map((shader) => gl.getShaderInfoLog(shader))}`);
  gl.useProgram(made);
  const uniform = (name: string) => gl.getUniformLocation(made, name);
  for (const [unit, name] of [...samplers, ...tableNames].entries()) gl.uniform1i(uniform(name), unit);
  return { made, screen: uniform('screen'), canvas: uniform('canvas'), down: uniform('down') };
}
