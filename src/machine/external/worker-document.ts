import type { Disposable } from '../../runtime/signal.ts';
import { MachineWindow, type Sanitizer } from './mirror/access.ts';
import { MutationChunkReader } from './mirror/chunks.ts';
import { EntityContext, NodeContext, StringContext } from './mirror/contexts.ts';
import { type Executor, executors, type MirrorConfig } from './mirror/executors.ts';
import { hydrateNode } from './mirror/hydrate.ts';
import { type HydrationMessage, isMutateMessage, Key, MessageType, type MutateMessage, MutationKind } from './mirror/wire.ts';

export interface DocumentConfig extends Pick<MirrorConfig, 'log' | 'objectCreated'> {
  readonly sanitizer: Sanitizer;
  /** Gets the function that carries out what has come, whenever something has. */
  readonly mutationPump: (flush: () => void) => void;
  readonly hydrationFilter: (node: Node) => boolean;
  readonly hasWebAudio: boolean;
}

/** The window's number among what the machine knows. */
const windowEntity = 0;

/**
 * What a machine's worker takes for its page. It changes a document of its own, and tells of it; here the same is done to
 * real nodes and objects, as far as a machine may reach them.
 */
export class WorkerDocument implements Disposable {
  errorHandler: ((event: ErrorEvent) => void) | undefined;
  readonly #strings = new StringContext();
  readonly #nodes = new NodeContext();
  readonly #entities = new EntityContext();
  readonly #own = new Set<Node>();
  readonly #executors: ReadonlyMap<number, Executor>;
  #waiting: MutateMessage[] = [];

  constructor(
    readonly worker: Worker,
    root: Node,
    private readonly config: DocumentConfig,
  ) {
    const contexts = {
      nodes: this.#nodes,
      entities: this.#entities,
      worker: { messageToWorker: (message: object, transferables: Transferable[] = []) => worker.postMessage(message, transferables) },
    };
    const kinds = Object.values(MutationKind);
    const mirror: MirrorConfig = { ...config, executors: kinds, isOwn: (node) => this.#own.has(node) };
    this.#executors = new Map(kinds.map((kind) => [kind, executors[kind](contexts, mirror)]));
    this.#entities.store(windowEntity, new MachineWindow(config.hasWebAudio));
    worker.addEventListener('message', this.#hear);
    worker.addEventListener('error', this.#failed);
    const tree = hydrateNode(root, this.#strings, this.#nodes, config.hydrationFilter);
    contexts.worker.messageToWorker({
      [Key.type]: MessageType.HYDRATION,
      [Key.data]: tree,
      strings: this.#strings.since(0),
    } satisfies HydrationMessage);
  }

  dispose(): void {
    this.worker.removeEventListener('message', this.#hear);
    this.worker.removeEventListener('error', this.#failed);
    this.worker.terminate();
    this.#waiting = [];
    for (const node of this.#own) node.parentNode?.removeChild(node);
  }

  readonly #failed = (event: ErrorEvent): void => this.errorHandler?.(event);
  readonly #hear = ({ data }: MessageEvent): void => {
    if (!isMutateMessage(data)) return;
    this.#waiting.push(data);
    this.config.mutationPump(this.#flush);
  };

  /** One change that fails harms none of the others. The machine hears when all is done, so that it never runs ahead. */
  readonly #flush = (): void => {
    if (this.#waiting.length === 0) return;
    this.worker.postMessage({ [Key.type]: MessageType.FLUSHED });
    for (const message of this.#waiting.splice(0)) {
      for (const text of message.strings) this.#strings.store(text);
      for (const [index, name] of message.nodes) this.#create(index, this.#strings.get(name));
      const reader = new MutationChunkReader(message[Key.data], this.#strings, this.#nodes, this.#entities, message.transferables);
      while (reader.hasNextChunk()) for (const mutation of reader.nextChunk()) this.#execute(mutation);
    }
  };

  #execute(mutation: readonly [number, ...unknown[]]): void {
    try {
      this.#executors.get(mutation[0])?.execute(mutation, true);
    } catch (error) {
      this.config.log.error(`The machine's change "${String(mutation[1])}" has failed: ${String(error)}`);
    }
  }

  /** The machine's canvases are there to be drawn on, and never seen on the page. */
  #create(index: number, name: string): void {
    if (!this.config.sanitizer.mayAdd(name)) return this.config.log.warn(`The machine may not add <${name}> to the page.`);
    const node = document.createElement(name);
    node.hidden = true;
    this.#own.add(node);
    this.#nodes.store(node, index);
  }
}
