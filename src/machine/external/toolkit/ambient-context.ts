/** The values that a machine's expressions may name. */
export class AmbientContext {
  userSeed = 0;
  readonly #dynamic = new Map<string, unknown>();

  constructor(private readonly evaluated: ReadonlyMap<string, () => unknown> = new Map()) {}

  /** Stands before an evaluated one of the same name. */
  setDynamicValue(name: string, value: unknown): void {
    this.#dynamic.set(name, value);
  }
  getValue(name: string): unknown {
    if (this.#dynamic.has(name)) return this.#dynamic.get(name);
    const evaluate = this.evaluated.get(name);
    if (!evaluate) throw new Error(`AmbientContext.getValue '${name}' undefined`);
    return evaluate();
  }
}
