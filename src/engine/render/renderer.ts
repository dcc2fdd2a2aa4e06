import type { Size } from '../nodes/values.ts';
import { fragmentShader, samplers, vertexShader } from './shaders.ts';
import type { Run, Stage } from './stage.ts';
import { type Texture, UNITS } from './texture.ts';

/** What the shaders call them, in the order of the renderer's own list. */
const tableNames = ['nodes', 'quads', 'looks'];

/** Draws a stage on a canvas. Everything it keeps on the graphics card can be made again from the stage. */
export class Renderer {
  readonly #tables;
  #textures = new Map<Texture, WebGLTexture>();
  /** By unit. */
  #bound: (Texture | undefined)[] = [];
  /** Without masks and with them. */
  #programs = new Map<boolean, WebGLProgram>();
  #hasMasks = false;
  #screen: Size = { width: 1, height: 1 };
  #canvas: Size = { width: 1, height: 1 };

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
      gl.activeTexture(gl.TEXTURE0 + UNITS + i);
      gl.bindTexture(gl.TEXTURE_2D, gl.createTexture());
      gl.texParameteri(gl.TEXTURE_2D, gl.TEXTURE_MIN_FILTER, gl.NEAREST);
      gl.texParameteri(gl.TEXTURE_2D, gl.TEXTURE_MAG_FILTER, gl.NEAREST);
      table.forget();
    }
    gl.bindBuffer(gl.ELEMENT_ARRAY_BUFFER, gl.createBuffer());
    gl.enable(gl.BLEND);
    gl.blendFunc(gl.ONE, gl.ONE_MINUS_SRC_ALPHA);
    gl.pixelStorei(gl.UNPACK_COLORSPACE_CONVERSION_WEBGL, gl.NONE);
    this.#textures = new Map();
    this.#bound = [];
    this.#programs = new Map();
    this.#choose(false);
    this.stage.isNew = true;
  }

  #choose(hasMasks: boolean): void {
    const { gl } = this;
    const known = this.#programs.get(hasMasks);
    const program = known ?? link(gl, hasMasks);
    gl.useProgram(program);
    const uniform = (name: string) => gl.getUniformLocation(program, name);
    if (!known) for (const [unit, name] of [...samplers, ...tableNames].entries()) gl.uniform1i(uniform(name), unit);
    gl.uniform2f(uniform('screen'), this.#screen.width, this.#screen.height);
    gl.uniform2f(uniform('canvas'), this.#canvas.width, this.#canvas.height);
    this.#programs.set(hasMasks, program);
    this.#hasMasks = hasMasks;
  }

  /** The size of the screen in units, and of the canvas in pixels. */
  resize({ width, height }: Size, canvas: Size): void {
    this.#screen = { width, height };
    this.#canvas = { width: canvas.width, height: canvas.height };
    this.#choose(this.#hasMasks);
    this.gl.viewport(0, 0, canvas.width, canvas.height);
  }

  draw(): void {
    const { gl, stage } = this;
    for (let i = 0; i < this.#tables.length; i++) this.#tables[i]!.send(gl, UNITS + i);
    if (stage.isNew) {
      stage.isNew = false;
      gl.bufferData(gl.ELEMENT_ARRAY_BUFFER, stage.indices, gl.DYNAMIC_DRAW, 0, stage.runs.at(-1)!.to);
      this.#sweep();
      if (stage.looks.hasMasks !== this.#hasMasks) this.#choose(stage.looks.hasMasks);
    }
    gl.clear(gl.COLOR_BUFFER_BIT);
    for (const run of stage.runs) this.#run(run);
  }

  #run({ from, to, textures }: Run): void {
    const { gl } = this;
    for (const texture of textures) if (texture) this.#bind(texture);
    gl.drawElements(gl.TRIANGLES, to - from, gl.UNSIGNED_INT, from * 4);
  }

  #bind(texture: Texture): void {
    const { gl } = this;
    const isBound = this.#bound[texture.unit] === texture;
    if (isBound && !texture.isChanged) return;
    gl.activeTexture(gl.TEXTURE0 + texture.unit);
    let made = this.#textures.get(texture);
    const isKnown = made !== undefined;
    if (!made) this.#textures.set(texture, (made = gl.createTexture()));
    if (!isBound) gl.bindTexture(gl.TEXTURE_2D, made);
    this.#bound[texture.unit] = texture;
    if (isKnown && !texture.isChanged) return;
    gl.pixelStorei(gl.UNPACK_PREMULTIPLY_ALPHA_WEBGL, true);
    if (isKnown) texture.update(gl);
    else texture.create(gl);
    gl.pixelStorei(gl.UNPACK_PREMULTIPLY_ALPHA_WEBGL, false);
  }

  /** Deletes what its owner has disposed of and nothing shows any more. */
  #sweep(): void {
    for (const [texture, made] of this.#textures) {
      if (!texture.isDisposed || this.stage.runs.some(({ textures }) => textures[texture.unit] === texture)) continue;
      this.gl.deleteTexture(made);
      this.#textures.delete(texture);
      if (this.#bound[texture.unit] === texture) this.#bound[texture.unit] = undefined;
    }
  }
}

function link(gl: WebGL2RenderingContext, hasMasks: boolean): WebGLProgram {
  const program = gl.createProgram();
  const shaders = [gl.createShader(gl.VERTEX_SHADER)!, gl.createShader(gl.FRAGMENT_SHADER)!];
  for (const [i, shader] of shaders.entries()) {
    gl.shaderSource(shader, [vertexShader, fragmentShader(hasMasks)][i]!);
    gl.compileShader(shader);
    gl.attachShader(program, shader);
  }
  gl.linkProgram(program);
  if (!gl.getProgramParameter(program, gl.LINK_STATUS) && !gl.isContextLost())
    throw new Error(`The shaders can't be used: ${gl.getProgramInfoLog(program)} ${shaders.map((shader) => gl.getShaderInfoLog(shader))}`);
  return program;
}
