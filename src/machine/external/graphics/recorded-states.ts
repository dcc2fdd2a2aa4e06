/** What the recording knows of an object on the graphics card: a machine's calls are carried out only later. */
abstract class RecordedState {
  constructor(readonly handle: number) {}

  protected isSameObject(other: RecordedState): boolean {
    return this.handle === other.handle;
  }
}

export class RecordedShaderState extends RecordedState {
  /** Its text; empty when it has none. */
  source = '';
  isCompiled = false;
  program: RecordedProgramState | undefined;

  constructor(
    handle: number,
    public type: number,
  ) {
    super(handle);
  }

  get isAttached(): boolean {
    return this.source !== '';
  }

  equals(other: RecordedShaderState): boolean {
    return this.isSameObject(other) && this.isAttached === other.isAttached && this.isCompiled === other.isCompiled;
  }
  /** Belongs to the same program. */
  clone(): RecordedShaderState {
    const clone = new RecordedShaderState(this.handle, this.type);
    [clone.source, clone.isCompiled, clone.program] = [this.source, this.isCompiled, this.program];
    return clone;
  }
  copy({ source, isCompiled, type, program }: RecordedShaderState): void {
    [this.source, this.isCompiled, this.type] = [source, isCompiled, type];
    if (program) this.program?.copy(program);
    else this.program = undefined;
  }
}

export class RecordedProgramState extends RecordedState {
  isLinked = false;
  /** By their types. */
  readonly shaders = new Map<number, RecordedShaderState>();

  equals(other: RecordedProgramState): boolean {
    return this.isSameObject(other);
  }
  clone(): RecordedProgramState {
    const clone = new RecordedProgramState(this.handle);
    clone.copy(this);
    return clone;
  }
  copy(other: RecordedProgramState): void {
    const shaders = Array.from(other.shaders, ([type, shader]) => [type, shader.clone()] as const); // it may be this one
    this.isLinked = other.isLinked;
    this.shaders.clear();
    for (const [type, shader] of shaders) this.shaders.set(type, shader);
  }
}
