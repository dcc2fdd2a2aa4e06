import type { SdkLog } from '../toolkit/log.ts';
import type { Sanitizer } from './access.ts';
import type { EntityContext, NodeContext, WorkerContext } from './contexts.ts';
import { Key, MessageType, type Mutation, MutationKind } from './wire.ts';

export interface Contexts {
  readonly nodes: NodeContext;
  readonly entities?: EntityContext;
  readonly worker: WorkerContext;
}
export interface MirrorConfig {
  /** The kinds of mutations that are carried out. */
  readonly executors: readonly MutationKind[];
  readonly log: Pick<SdkLog, 'debug' | 'warn' | 'error'>;
  readonly sanitizer: Pick<Sanitizer, 'mayRead' | 'mayWrite'>;
  /** Whether the machine may move or remove this node: its own, and none of the client's. */
  readonly isOwn: (node: Node) => boolean;
  /** Called for every node that is inserted, and every one that is there at the start. */
  readonly registered?: (node: Node) => void;
  /** Gives what the machine gets in place of the object that it has asked for. */
  readonly objectCreated?: (object: unknown) => unknown;
}
export interface Executor {
  execute(mutation: Mutation, allowed: boolean): void;
}
type MakeExecutor = (contexts: Contexts, config: MirrorConfig) => Executor;

const executor =
  (kind: MutationKind, make: (contexts: Contexts, config: MirrorConfig) => (mutation: Mutation) => void): MakeExecutor =>
  (contexts, config) => {
    const run = make(contexts, config);
    const isOn = config.executors.includes(kind);
    return { execute: (mutation, allowed) => void (isOn && allowed && run(mutation)) };
  };

const childList = executor(MutationKind.CHILD_LIST, ({ nodes }, { log, isOwn, registered }) => (mutation) => {
  const [, parentIndex, nextIndex, , added, removed, ...indices] = mutation as readonly number[];
  const find = (index: number) => {
    const node = nodes.getNode(index);
    if (!node) log.warn(`CHILD_LIST: getNode(${index}) is null.`);
    return node;
  };
  const parent = find(parentIndex!);
  if (!parent) return;
  for (const index of indices.slice(added, added! + removed!)) {
    const node = find(index);
    if (node && isOwn(node)) node.parentNode?.removeChild(node);
  }
  const next = (nextIndex && nodes.getNode(nextIndex)) || null;
  for (const index of indices.slice(0, added)) {
    const node = nodes.getNode(index);
    if (!node || !isOwn(node)) continue;
    parent.insertBefore(node, next?.parentNode === parent ? next : null);
    registered?.(node);
  }
});

const boundingClientRect = executor(MutationKind.GET_BOUNDING_CLIENT_RECT, ({ nodes, worker }, { log }) => ([, target]) => {
  if (!target) return log.warn('GET_BOUNDING_CLIENT_RECT: target is null.');
  const { top, right, bottom, left, width, height } = (target as Element).getBoundingClientRect();
  worker.messageToWorker({
    [Key.type]: MessageType.GET_BOUNDING_CLIENT_RECT,
    [Key.target]: [nodes.indexOf(target as Node)],
    [Key.data]: [top, right, bottom, left, width, height],
  });
});

/** Whether a member is a property that has code of its own. Asked again and again for the same few objects. */
const accessors = (part: 'get' | 'set') => {
  const known = new WeakMap<object, Map<string, boolean>>();
  const look = (object: object, name: string) => {
    for (let at: object | null = object; at; at = Object.getPrototypeOf(at) as object | null) {
      const found = Object.getOwnPropertyDescriptor(at, name);
      if (found) return typeof found[part] === 'function';
    }
    return false;
  };
  return (object: object, name: string): boolean => {
    const ofObject = known.get(object) ?? new Map<string, boolean>();
    known.set(object, ofObject);
    if (!ofObject.has(name)) ofObject.set(name, look(object, name));
    return ofObject.get(name)!;
  };
};
const [isGetter, isSetter] = [accessors('get'), accessors('set')];
type Members = Record<string, any>;

const entityCreation = executor(MutationKind.ENTITY_CREATION, ({ entities }, { log, sanitizer, objectCreated }) => {
  if (!entities) throw new Error('entityContext is not defined.');
  return (mutation) => {
    const [, name, isConstruction, id, owner, args] = mutation as readonly [number, string, boolean, number, Members, unknown[]];
    if (!sanitizer.mayRead(owner, name)) return log.error(`The machine may not use "${name}" of this object.`);
    const object: unknown = isConstruction ? new owner[name](...args) : isGetter(owner, name) ? owner[name] : owner[name](...args);
    entities.store(id, objectCreated ? objectCreated(object) : object);
  };
});

const entityMutation = executor(MutationKind.ENTITY_MUTATION, (_, { log, sanitizer }) => (mutation) => {
  const [, name, target, args] = mutation as readonly [number, string, Members, unknown[]];
  if (!sanitizer.mayWrite(target, name)) return log.error(`The machine may not change "${name}" of this object.`);
  if (isSetter(target, name)) target[name] = args[0];
  else target[name](...args);
});

export const executors: Readonly<Record<MutationKind, MakeExecutor>> = {
  [MutationKind.CHILD_LIST]: childList,
  [MutationKind.GET_BOUNDING_CLIENT_RECT]: boundingClientRect,
  [MutationKind.ENTITY_CREATION]: entityCreation,
  [MutationKind.ENTITY_MUTATION]: entityMutation,
};
