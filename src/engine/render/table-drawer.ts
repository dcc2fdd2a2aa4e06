import type { CardTextures } from './card-textures.ts';
import { link, type Surface } from './gl.ts';
import { fragmentShader, tableNames, unitNames, vertexShader } from './shaders.ts';
import type { Run, Stage } from './stage.ts';

type Program = {
  readonly made: WebGLProgram;
  /** Where the card has the texture of each unit. */
  readonly places: Int32Array;
  /** The one whose size it was told last. It keeps that also while others draw. */
  surface?: Surface;
} & Readonly<Record<'units' | 'size', WebGLUniformLocation | null>>;

/** The fast way to draw, which needs WebGL 2: the card has the stage's tables, and works out every corner itself. */
export class TableDrawer {
  /** By what the looks need. */
  readonly #programs: Program[] = [];
  #program: Program | undefined;
  /** Where it draws. */
  surface!: Surface;

  constructor(
    private readonly gl: WebGL2RenderingContext,
    private readonly stage: Stage,
    private readonly textures: CardTextures,
  ) {
    for (const [i, table] of stage.tables.entries()) {
      gl.activeTexture(gl.TEXTURE0 + unitNames.length + i);
      gl.bindTexture(gl.TEXTURE_2D, gl.createTexture());
      gl.texParameteri(gl.TEXTURE_2D, gl.TEXTURE_MIN_FILTER, gl.NEAREST);
      gl.texParameteri(gl.TEXTURE_2D, gl.TEXTURE_MAG_FILTER, gl.NEAREST);
      table.forget();
    }
    gl.bindBuffer(gl.ELEMENT_ARRAY_BUFFER, gl.createBuffer());
    this.#programs[0] = this.#make(0); // the usual one, while the first pictures are still on their way
  }

  /** Sends what has changed, and answers whether there was anything. */
  send(): boolean {
    const { gl, stage } = this;
    let isChanged = false;
    for (let i = 0; i < stage.tables.length; i++) if (stage.tables[i]!.send(gl, unitNames.length + i)) isChanged = true;
    if (!stage.isNew) return isChanged;
    gl.bufferData(gl.ELEMENT_ARRAY_BUFFER, stage.indices, gl.DYNAMIC_DRAW, 0, stage.runs.at(-1)!.to);
    return true;
  }

  #make(needs: number): Program {
    const { gl } = this;
    const made = link(gl, [vertexShader, fragmentShader(needs)], [...unitNames, ...tableNames]);
    const uniform = (name: string) => gl.getUniformLocation(made, name);
    const places = Int32Array.from(unitNames.keys());
    return { made, places, units: uniform('units'), size: uniform('surface') };
  }

  /** Called before `draw`, whenever somebody else has drawn meanwhile. */
  begin(): void {
    this.#program = undefined;
  }

  draw({ from, to, textures }: Run): void {
    const { gl } = this;
    const { needs } = this.stage.looks;
    const program = (this.#programs[needs] ??= this.#make(needs));
    if (program !== this.#program) gl.useProgram((this.#program = program).made);
    if (program.surface !== this.surface) this.#aim(program);
    if (this.textures.bindAll(textures, program.places)) gl.uniform1iv(program.units, program.places);
    gl.drawElements(gl.TRIANGLES, to - from, gl.UNSIGNED_INT, from * 4);
    this.stage.frameStatistic.drawCall(to - from);
  }

  #aim(program: Program): void {
    const { units, pixels, down } = (program.surface = this.surface);
    this.gl.uniform4f(program.size, units.width, units.height, pixels.width, pixels.height * down);
  }
}
