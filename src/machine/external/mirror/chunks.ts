import type { EntityContext, NodeContext, StringContext } from './contexts.ts';
import type { Mutation } from './wire.ts';

/**
 *   buffer:  number of chunks (16 bits), then each chunk
 *   chunk:   number of mutations (16 bits), then each mutation
 *   mutation: number of values (16 bits), then each value as a tag (8 bits) and what belongs to it
 * Numbers are little-endian.
 */
const Tag = {
  nothing: 0,
  null: 1,
  true: 2,
  false: 3,
  number: 4,
  text: 5,
  node: 6,
  entity: 7,
  list: 8,
  record: 9,
  transferred: 10,
} as const;

/** A value that stands for something on the client's side. */
export class Reference {
  constructor(
    readonly kind: 'node' | 'entity',
    readonly id: number,
  ) {}
}

const isPlain = (value: object) => Object.getPrototypeOf(value) === Object.prototype;
const mostMutations = 0xffff;

/** The machine's side: collects mutations, and gives them in one buffer. */
export class MutationChunkWriter {
  #view = new DataView(new ArrayBuffer(4096));
  #at = 2;
  #chunks = 0;
  #mutations = 0;
  #chunkAt = 0;
  #transferables: unknown[] = [];

  constructor(private readonly strings: StringContext) {}

  get isEmpty(): boolean {
    return this.#chunks === 0;
  }

  add(mutation: Mutation): void {
    if (this.#chunks === 0 || this.#mutations === mostMutations) {
      this.#chunkAt = this.#at;
      this.#short(0);
      this.#chunks++;
      this.#mutations = 0;
    }
    this.#short(mutation.length);
    for (const value of mutation) this.#value(value);
    this.#view.setUint16(this.#chunkAt, ++this.#mutations, true);
  }

  take(): { readonly buffer: ArrayBuffer; readonly transferables: unknown[] } {
    this.#view.setUint16(0, this.#chunks, true);
    const taken = { buffer: this.#view.buffer.slice(0, this.#at) as ArrayBuffer, transferables: this.#transferables };
    [this.#at, this.#chunks, this.#mutations, this.#transferables] = [2, 0, 0, []];
    return taken;
  }

  #value(value: unknown): void {
    if (value === undefined) this.#byte(Tag.nothing);
    else if (value === null) this.#byte(Tag.null);
    else if (value === true) this.#byte(Tag.true);
    else if (value === false) this.#byte(Tag.false);
    else if (typeof value === 'number') {
      this.#byte(Tag.number);
      this.#room(8);
      this.#view.setFloat64(this.#at, value, true);
      this.#at += 8;
    } else if (typeof value === 'string') this.#numbered(Tag.text, this.strings.store(value));
    else if (value instanceof Reference) this.#numbered(Tag[value.kind], value.id);
    else if (Array.isArray(value)) {
      this.#numbered(Tag.list, value.length);
      for (const each of value) this.#value(each);
    } else if (typeof value === 'object' && isPlain(value)) {
      const entries = Object.entries(value);
      this.#numbered(Tag.record, entries.length);
      for (const [key, each] of entries) {
        this.#value(key);
        this.#value(each);
      }
    } else this.#numbered(Tag.transferred, this.#transferables.push(value) - 1);
  }

  #numbered(tag: number, number: number): void {
    this.#byte(tag);
    this.#room(4);
    this.#view.setUint32(this.#at, number, true);
    this.#at += 4;
  }
  #byte(value: number): void {
    this.#room(1);
    this.#view.setUint8(this.#at++, value);
  }
  #short(value: number): void {
    this.#room(2);
    this.#view.setUint16(this.#at, value, true);
    this.#at += 2;
  }
  #room(bytes: number): void {
    if (this.#at + bytes <= this.#view.byteLength) return;
    const larger = new Uint8Array(2 * this.#view.byteLength);
    larger.set(new Uint8Array(this.#view.buffer));
    this.#view = new DataView(larger.buffer);
  }
}

/** The client's side. A buffer that is cut off, or says nonsense, fails with a `RangeError`. */
export class MutationChunkReader {
  readonly #view: DataView;
  readonly #count: number;
  #at = 2;
  #read = 0;

  constructor(
    buffer: ArrayBuffer,
    private readonly strings: Pick<StringContext, 'get'>,
    private readonly nodes: Pick<NodeContext, 'getNode'>,
    private readonly entities: Pick<EntityContext, 'get'>,
    private readonly transferables: readonly unknown[],
  ) {
    this.#view = new DataView(buffer);
    this.#count = this.#view.getUint16(0, true);
  }

  hasNextChunk(): boolean {
    return this.#read < this.#count;
  }

  /** Each is read when it is its turn: it may name what the one before has made. */
  *nextChunk(): Generator<Mutation, void> {
    this.#read++;
    for (let left = this.#short(); left > 0; left--)
      yield Array.from({ length: this.#short() }, () => this.#value()) as unknown as Mutation;
  }

  #value(): unknown {
    const tag = this.#view.getUint8(this.#at++);
    if (tag === Tag.nothing) return undefined;
    if (tag === Tag.null) return null;
    if (tag === Tag.true || tag === Tag.false) return tag === Tag.true;
    if (tag === Tag.number) {
      this.#at += 8;
      return this.#view.getFloat64(this.#at - 8, true);
    }
    const number = this.#view.getUint32(this.#at, true);
    this.#at += 4;
    if (tag === Tag.text) return this.strings.get(number);
    if (tag === Tag.node) return this.nodes.getNode(number);
    if (tag === Tag.entity) return this.entities.get(number);
    if (tag === Tag.transferred) return this.transferables[number];
    if (tag !== Tag.list && tag !== Tag.record) throw new RangeError(`A mutation has a value of the unknown kind ${tag}.`);
    if (number > this.#view.byteLength) throw new RangeError(`A mutation has a list of ${number} values, more than its message holds.`);
    if (tag === Tag.list) return Array.from({ length: number }, () => this.#value());
    return Object.fromEntries(Array.from({ length: number }, () => [String(this.#value()), this.#value()]));
  }

  #short(): number {
    this.#at += 2;
    return this.#view.getUint16(this.#at - 2, true);
  }
}
