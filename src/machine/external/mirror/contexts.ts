/** Texts by the numbers under which they travel. The worker's own table must count the same way. */
export class StringContext {
  readonly #texts: string[] = [];
  readonly #numbers = new Map<string, number>();

  get(number: number): string {
    return this.#texts[number] ?? '';
  }
  /** Its number, also for a text that is new. */
  store(text: string): number {
    const known = this.#numbers.get(text);
    if (known !== undefined) return known;
    this.#numbers.set(text, this.#texts.length);
    return this.#texts.push(text) - 1;
  }
  get size(): number {
    return this.#texts.length;
  }
  since(number: number): readonly string[] {
    return this.#texts.slice(number);
  }
}

/** The mirrored nodes by their indices, which begin at 1. */
export class NodeContext<N extends object = Node> {
  readonly #nodes = new Map<number, N>();
  readonly #indices = new WeakMap<N, number>();

  getNode(index: number): N | undefined {
    return this.#nodes.get(index);
  }
  indexOf(node: N): number | undefined {
    return this.#indices.get(node);
  }
  store(node: N, index = this.#nodes.size + 1): number {
    this.#nodes.set(index, node);
    this.#indices.set(node, index);
    return index;
  }
}

/** What the machine has made or asked for, by the machine's own numbers. */
export class EntityContext {
  readonly #objects = new Map<number, unknown>();

  get(id: number): unknown {
    return this.#objects.get(id);
  }
  /** A number may be used again: the old object is then forgotten. */
  store(id: number, object: unknown): void {
    this.#objects.set(id, object);
  }
}

export interface WorkerContext {
  messageToWorker(message: object, transferables?: Transferable[]): void;
}
