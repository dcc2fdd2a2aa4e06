/** What a worker's changes to its document and objects are, as numbers that both sides know. */
export const MutationKind = { CHILD_LIST: 1, GET_BOUNDING_CLIENT_RECT: 2, ENTITY_CREATION: 3, ENTITY_MUTATION: 4 } as const;
export type MutationKind = (typeof MutationKind)[keyof typeof MutationKind];

/** The kind, then the positions that its executor reads. */
export type Mutation = readonly [kind: number, ...positions: unknown[]];

/** The keys of the messages about nodes. */
export const Key = {
  type: 0,
  target: 1,
  data: 2,
  index: 3,
  transferred: 4,
  nodeType: 5,
  localOrNodeName: 6,
  childNodes: 7,
  attributes: 8,
  namespaceURI: 9,
  textContent: 10,
} as const;

export const MessageType = {
  HYDRATION: 100,
  MUTATE: 101,
  FLUSHED: 102,
  GET_BOUNDING_CLIENT_RECT: MutationKind.GET_BOUNDING_CLIENT_RECT,
} as const;

/** From the client: what there is when the machine starts. */
export interface HydrationMessage {
  readonly [Key.type]: typeof MessageType.HYDRATION;
  readonly [Key.data]: HydratedNode;
  readonly strings: readonly string[];
}
export interface HydratedNode {
  readonly [Key.index]: number;
  readonly [Key.transferred]: 0;
  readonly [Key.nodeType]: number;
  readonly [Key.localOrNodeName]: number;
  readonly [Key.childNodes]: readonly HydratedNode[];
  readonly [Key.attributes]: readonly (readonly [namespace: number, name: number, value: number])[];
  readonly [Key.namespaceURI]?: number;
  readonly [Key.textContent]?: number;
}

/** From the machine: what it has changed since its last message. */
export interface MutateMessage {
  readonly [Key.type]: typeof MessageType.MUTATE;
  readonly [Key.data]: ArrayBuffer;
  /** Texts that the mutations name for the first time. */
  readonly strings: readonly string[];
  /** New nodes: their index, and the number of their name. */
  readonly nodes: readonly (readonly [index: number, name: number])[];
  /** Pixels, numbers and other things that the mutations name by their place here. */
  readonly transferables: readonly unknown[];
}
export const isMutateMessage = (data: unknown): data is MutateMessage => (data as MutateMessage | null)?.[Key.type] === MessageType.MUTATE;
