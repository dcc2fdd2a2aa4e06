/** As much of a page's elements as the SDKs need. */
export class PageNode extends EventTarget {
  readonly style: Record<string, string> = {};
  /**
   * Each node has one, whatever its kind, and its parent is the test's own global object, as for a
   * frame directly in the page.
   */
  readonly contentWindow: { parent?: object; postMessage?: (message: unknown, origin: string) => void } = { parent: globalThis };
  children: PageNode[] = [];
  parent: PageNode | undefined;
  id = '';

  constructor(readonly kind: string) {
    super();
  }
  get isConnected(): boolean {
    // Climbs through the parents until it meets a body; a node that was not appended, or whose
    // ancestors were removed, gives false.
    return this.kind === 'body' || (this.parent?.isConnected ?? false);
  }
  append(...children: PageNode[]): void {
    for (const child of children) child.parent = this;
    this.children.push(...children);
  }
  replaceChildren(): void {
    this.children = [];
  }
  remove(): void {
    // Builds a new array, so a loop over the old one is not disturbed. Removing a node without a
    // parent does nothing.
    if (this.parent) this.parent.children = this.parent.children.filter((child) => child !== this);
    this.parent = undefined;
  }
  contains(node: PageNode): boolean {
    return node === this || this.children.some((child) => child.contains(node));
  }
  setAttribute(): void {}
  focus(): void {}
  tell(event: string): void {
    this.dispatchEvent(new Event(event));
  }
  /** By its id or its kind. */
  find(name: string): PageNode | undefined {
    // Looks at the node itself first, then goes depth-first through the children; the first match
    // wins.
    return this.id === name || this.kind === name ? this : this.children.map((child) => child.find(name)).find(Boolean);
  }
}

/** The `document` around the body. */
export const documentOf = (body: PageNode) => ({
  baseURI: 'https://game.example/',
  body,
  head: new PageNode('head'),
  createElement: (kind: string) => new PageNode(kind),
  createElementNS: (_: string, kind: string) => new PageNode(kind),
  getElementById: (id: string) => body.find(id) ?? null,
  // Understands a bare id or kind only: '#game' and 'game' both look for 'game'.
  querySelector: (selector: string) => body.find(selector.replace('#', '')) ?? null,
});
