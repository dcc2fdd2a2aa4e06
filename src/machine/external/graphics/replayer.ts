import type { Gl } from '../../../engine/render/gl.ts';
import { RecordedProgramState } from './recorded-states.ts';
import { type Command, RecordedObject, type RecordingContext } from './recording-context.ts';
import type { GlStateToggler } from './state-toggler.ts';

export interface Replay {
  readonly isSuccess: boolean;
  readonly errorStack: string;
}
export interface DrawStatistics {
  batches: number;
  triangles: number;
}

const made = (value: unknown): unknown => (value instanceof RecordedObject ? value.made : value);

/** Carries out on the real context what a machine has called on its recording one. */
export class Replayer {
  /** Of the last frame in which the machine has drawn. */
  readonly statistics: DrawStatistics = { batches: 0, triangles: 0 };
  /** What the machine has on the graphics card, by the name of the call that has made it. */
  readonly #objects = new Map<RecordedObject, string>();

  constructor(
    private readonly gl: Gl,
    private readonly context: RecordingContext,
    private readonly state: GlStateToggler,
  ) {}

  /** One call that fails ends the frame, and the rest of what was recorded for it is left out. */
  replay(flush: (() => void) | undefined): Replay {
    try {
      flush?.();
      this.state.enter();
      const commands = this.context.take();
      if (commands.some(isDrawing)) Object.assign(this.statistics, { batches: 0, triangles: 0 });
      for (const command of commands) this.#run(command);
      return { isSuccess: true, errorStack: '' };
    } catch (error) {
      return { isSuccess: false, errorStack: error instanceof Error ? (error.stack ?? String(error)) : String(error) };
    }
  }

  /** Takes everything of the machine's off the graphics card. */
  dispose(): void {
    const gl = this.gl as unknown as Record<string, (object: unknown) => void>;
    for (const [object, name] of this.#objects) gl[name.replace('create', 'delete')]?.(object.made);
    this.#objects.clear();
  }

  #run(command: Command): void {
    const { name, args, result } = command;
    const given = args.map(made);
    if (result) {
      const create = this.gl as unknown as Record<string, (...args: unknown[]) => unknown>;
      result.made = create[name]!(...given);
      if (name.startsWith('create')) this.#objects.set(result, name);
      return;
    }
    this.state.call(command, given);
    if (name === 'linkProgram') this.#check(args[0] as RecordedObject);
    if (name.startsWith('delete')) this.#objects.delete(args[0] as RecordedObject);
    if (name === 'texImage2D' || name === 'texSubImage2D') (args.at(-1) as Partial<ImageBitmap> | null)?.close?.(); // the card has it now
    if (isDrawing(command)) this.#count(command);
  }

  #check({ made, state }: RecordedObject): void {
    const { gl } = this;
    const program = made as WebGLProgram;
    if (gl.getProgramParameter(program, gl.LINK_STATUS) || gl.isContextLost()) return;
    const shaders = state instanceof RecordedProgramState ? [...state.shaders.values()] : [];
    const missing = shaders.length < 2 ? ' It needs a vertex and a fragment shader.' : '';
    throw new Error(`The machine's shaders can't be used: ${gl.getProgramInfoLog(program)}${missing}`);
  }

  #count({ name, args }: Command): void {
    const corners = Number(name.startsWith('drawArrays') ? args[2] : args[1]);
    const instances = name.endsWith('Instanced') ? Number(args.at(-1)) : 1;
    this.statistics.batches++;
    this.statistics.triangles += (corners * instances) / 3;
  }
}

const isDrawing = ({ name }: Command) => name.startsWith('draw');
