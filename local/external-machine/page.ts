/** The machine's side of its page: what it does there happens in the client, some frames later. */

import { RecordingContext } from '../../src/machine/external/graphics/recording-context.ts';
import { MutationChunkWriter, Reference } from '../../src/machine/external/mirror/chunks.ts';
import { StringContext } from '../../src/machine/external/mirror/contexts.ts';
import { collectTransferables } from '../../src/machine/external/mirror/transferables.ts';
import {
  type HydratedNode,
  type HydrationMessage,
  Key,
  MessageType,
  type MutateMessage,
  MutationKind,
} from '../../src/machine/external/mirror/wire.ts';

const scope = globalThis as unknown as Worker;
/** Of WebGL. Workers on phones don't know them. */
const constants = {
  TRIANGLES: 4,
  ONE: 1,
  ONE_MINUS_SRC_ALPHA: 0x303,
  BLEND: 0xbe2,
  SCISSOR_TEST: 0xc11,
  TEXTURE_2D: 0xde1,
  UNSIGNED_BYTE: 0x1401,
  FLOAT: 0x1406,
  RGBA: 0x1908,
  LINEAR: 0x2601,
  TEXTURE_MAG_FILTER: 0x2800,
  TEXTURE_MIN_FILTER: 0x2801,
  TEXTURE_WRAP_S: 0x2802,
  TEXTURE_WRAP_T: 0x2803,
  COLOR_BUFFER_BIT: 0x4000,
  CLAMP_TO_EDGE: 0x812f,
  ARRAY_BUFFER: 0x8892,
  DYNAMIC_DRAW: 0x88e8,
  FRAGMENT_SHADER: 0x8b30,
  VERTEX_SHADER: 0x8b31,
  UNPACK_PREMULTIPLY_ALPHA_WEBGL: 0x9241,
};
const windowEntity = new Reference('entity', 0);

export class Page {
  readonly #strings = new StringContext();
  readonly #writer = new MutationChunkWriter(this.#strings);
  #toldStrings: number;
  #entities = 0;
  readonly #free: number[] = [];
  readonly canvas: Reference;
  /** The client has carried out all that was sent. On a slow device a machine that draws sooner would only fill the memory. */
  isReady = true;

  constructor({ strings, [Key.data]: tree }: HydrationMessage) {
    for (const text of strings) this.#strings.store(text);
    this.#toldStrings = strings.length;
    this.canvas = new Reference('node', this.#firstCanvas(tree)![Key.index]);
    scope.addEventListener('message', ({ data }: MessageEvent) => {
      if (data?.[Key.type] === MessageType.FLUSHED) this.isReady = true;
    });
  }
  #firstCanvas(node: HydratedNode): HydratedNode | undefined {
    if (this.#strings.get(node[Key.localOrNodeName]).toLowerCase() === 'canvas') return node;
    return node[Key.childNodes].map((child) => this.#firstCanvas(child)).find(Boolean);
  }

  create(owner: Reference, member: string, args: readonly unknown[] = [], isConstruction = false): Reference {
    const made = new Reference('entity', this.#free.pop() ?? ++this.#entities);
    this.#writer.add([MutationKind.ENTITY_CREATION, member, isConstruction, made.id, owner, sent(args)]);
    return made;
  }
  construct = (type: string): Reference => this.create(windowEntity, type, [], true);
  change(target: Reference, member: string, ...args: readonly unknown[]): void {
    this.#writer.add([MutationKind.ENTITY_MUTATION, member, target, sent(args)]);
  }
  /** Their numbers are used again. */
  forget(...entities: readonly Reference[]): void {
    this.#free.push(...entities.map(({ id }) => id));
  }

  /** Sends everything since the last time: once for each frame. */
  flush(): void {
    if (this.#writer.isEmpty) return;
    this.isReady = false;
    const { buffer, transferables } = this.#writer.take();
    const strings = this.#strings.since(this.#toldStrings);
    this.#toldStrings = this.#strings.size;
    const message: MutateMessage = { [Key.type]: MessageType.MUTATE, [Key.data]: buffer, strings, nodes: [], transferables };
    scope.postMessage(message, [buffer, ...collectTransferables(transferables)]);
  }

  /** Looks like any drawing context, except that nothing can be read from it. */
  drawingContext(type: string): WebGLRenderingContext {
    const context = this.create(this.canvas, 'getContext', [type]);
    const calls = new Map<string, unknown>();
    const callOf = (name: string) =>
      RecordingContext.creators.has(name)
        ? (...args: unknown[]) => this.create(context, name, args)
        : (...args: unknown[]) => this.change(context, name, ...args);
    return new Proxy(constants as unknown as WebGLRenderingContext, {
      get(known, name: string) {
        const constant: unknown = Reflect.get(known, name);
        if (typeof constant === 'number') return constant;
        const call = calls.get(name) ?? callOf(name);
        calls.set(name, call);
        return call;
      },
    });
  }
}

/** Numbers move to the client with the message, and the machine goes on with its own. */
const sent = (args: readonly unknown[]) => args.map((arg) => (ArrayBuffer.isView(arg) ? (arg as Float32Array).slice() : arg));

/** The client tells first of all what there is. */
export const openPage = (): Promise<Page> =>
  new Promise((resolve) => {
    const listener = ({ data }: MessageEvent) => {
      if (data?.[Key.type] !== MessageType.HYDRATION) return;
      scope.removeEventListener('message', listener);
      resolve(new Page(data as HydrationMessage));
    };
    scope.addEventListener('message', listener);
  });
