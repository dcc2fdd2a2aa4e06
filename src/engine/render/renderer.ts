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
  #screen: WebGLUniformLocation | null = null;
  #canvas: WebGLUniformLocation | null = null;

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
    const program = link(gl);
    gl.useProgram(program);
    this.#screen = gl.getUniformLocation(program, 'screen');
    this.#canvas = gl.getUniformLocation(program, 'canvas');
    for (const [unit, name] of samplers.entries()) gl.uniform1i(gl.getUniformLocation(program, name), unit);
    for (const [i, table] of this.#tables.entries()) {
      gl.uniform1i(gl.getUniformLocation(program, tableNames[i]!), UNITS + i);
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
    this.stage.isNew = true;
  }

  /** The size of the screen in units, and of the canvas in pixels. */
  resize(screen: Size, canvas: Size): void {
    this.gl.uniform2f(this.#screen, screen.width, screen.height);
    this.gl.uniform2f(this.#canvas, canvas.width, canvas.height);
    this.gl.viewport(0, 0, canvas.width, canvas.height);
  }

  draw(): void {
    const { gl, stage } = this;
    for (let i = 0; i < this.#tables.length; i++) this.#tables[i]!.send(gl, UNITS + i);
    if (stage.isNew) {
      stage.isNew = false;
      gl.bufferData(gl.ELEMENT_ARRAY_BUFFER, stage.indices, gl.DYNAMIC_DRAW, 0, stage.runs.at(-1)!.to);
      this.#sweep();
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

function link(gl: WebGL2RenderingContext): WebGLProgram {
  const program = gl.createProgram();
  const shaders = [gl.createShader(gl.VERTEX_SHADER)!, gl.createShader(gl.FRAGMENT_SHADER)!];
  for (const [i, shader] of shaders.entries()) {
    gl.shaderSource(shader, [vertexShader, fragmentShader][i]!);
    gl.compileShader(shader);
    gl.attachShader(program, shader);
  }
  gl.linkProgram(program);
  if (!gl.getProgramParameter(program, gl.LINK_STATUS) && !gl.isContextLost())
    throw new Error(`The shaders can't be used: ${gl.getProgramInfoLog(program)} ${shaders.map((shader) => gl.getShaderInfoLog(shader))}`);
  return program;
}
