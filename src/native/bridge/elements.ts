import { host, ResourceType } from '../api.ts';
import { ErrorEvent, Event, EventTarget, type Listener } from './events.ts';

export class Node extends EventTarget {
  readonly childNodes: Node[] = [];
  parentNode: Node | null = null;
  nodeType: number | undefined;
  nodeName = '';
  localName = '';

  get firstChild(): Node | null {
    return this.childNodes[0] ?? null;
  }
  get lastChild(): Node | null {
    return this.childNodes.at(-1) ?? null;
  }
  hasChildNodes(): boolean {
    return this.childNodes.length > 0;
  }

  appendChild<N extends Node>(child: N): N {
    return this.insertBefore(child, null);
  }
  insertBefore<N extends Node>(child: N, next: Node | null): N {
    const { childNodes } = this;
    if (next && !childNodes.includes(next))
      throw new Error('The node before which the new node is to be inserted is not a child of this node.');
    if (child === next) return child;
    const at = childNodes.indexOf(child);
    if (at >= 0) childNodes.splice(at, 1);
    childNodes.splice(next ? childNodes.indexOf(next) : childNodes.length, 0, child);
    if (at < 0) child.SetParentNode(this);
    return child;
  }
  removeChild(child: Node & { dispose?(): void }): void {
    const at = this.childNodes.indexOf(child);
    if (at < 0) return;
    this.childNodes.splice(at, 1);
    child.dispose?.();
  }
  SetParentNode(parent: Node): void {
    this.parentNode = parent;
  }
}
export class NativeHead extends Node {}
export class NativeBody extends Node {}

export interface Attribute {
  readonly name: string;
  readonly value: string;
  readonly namespaceURI?: string | null;
  readonly localName?: string;
}
export class Attr implements Attribute {
  constructor(
    readonly name: string,
    readonly value: string,
    readonly namespaceURI: string | null = null,
    readonly localName: string = name,
  ) {}
}

export class NamedNodeMap {
  readonly list: Attribute[] = [];

  get length(): number {
    return this.list.length;
  }
  item(index: number): Attribute | null {
    return this.list[index] ?? null;
  }
  getNamedItem(name: string): Attribute | null {
    return this.list.find((one) => one.name === name) ?? null;
  }
  getNamedItemNS(namespace: string | null | undefined, localName: string): Attribute | null {
    return this.list.find((one) => one.namespaceURI === namespace && (one.localName ?? '') === localName) ?? null;
  }
  setNamedItem(attribute: Attribute): Attribute | null {
    return this.#replace(this.getNamedItem(attribute.name), attribute);
  }
  setNamedItemNS(attribute: Attribute): Attribute | null {
    if (attribute.namespaceURI === undefined) return null;
    return this.#replace(this.getNamedItemNS(attribute.namespaceURI, attribute.localName ?? ''), attribute);
  }
  removeNamedItem(name: string): Attribute {
    const known = this.getNamedItem(name);
    if (!known) throw new Error(`No such item with name '${name}'`);
    return this.#replace(known)!;
  }
  removeNamedItemNS(namespace: string | null, localName: string): Attribute {
    const known = this.getNamedItemNS(namespace, localName);
    if (!known) throw new Error(`No such item in namespace '${namespace}' with localName '${localName}'`);
    return this.#replace(known)!;
  }

  #replace(known: Attribute | null, ...by: Attribute[]): Attribute | null {
    if (known) this.list.splice(this.list.indexOf(known), 1);
    this.list.push(...by);
    return known;
  }
}

export class Element extends Node {
  id: string | undefined;
  readonly #attributes = new NamedNodeMap();

  get attributes(): readonly Attribute[] {
    return this.#attributes.list;
  }
  getAttribute(name: string): string | null {
    return this.#attributes.getNamedItem(name)?.value ?? null;
  }
  setAttribute(name: string, value: string): void {
    this.#attributes.setNamedItem({ name, value });
    if (name === 'src') Object.assign(this, { src: value }); // what has a file begins to load it
  }
  removeAttribute(name: string): void {
    this.#attributes.removeNamedItem(name);
  }
  remove(): void {
    this.parentNode?.removeChild(this);
  }
}

export class HTMLElement extends Element {
  readonly style: object = {};
  onload: Listener | null = null;
  onerror: Listener | null = null;
  onmousedown: Listener | null = null;
  onmouseup: Listener | null = null;
  onmouseleave: Listener | null = null;
  onmouseenter: Listener | null = null;
  onmousemove: Listener | null = null;
  oncanplaythrough: Listener | null = null;
  onloadedmetadata: Listener | null = null;

  focus(): void {}
}
export class HTMLButtonElement extends HTMLElement {}
export class HTMLDivElement extends HTMLElement {}
export class HTMLInputElement extends HTMLElement {
  value = '';
  name = '';
  type = 'text';
}
export class HTMLFormElement extends HTMLElement {
  name = '';
}
export class HTMLAnchorElement extends HTMLElement {
  readonly tagName = 'a';

  constructor(
    public href = '',
    public textContent = '',
  ) {
    super();
  }
}
export class HTMLSourceElement extends HTMLElement {
  src = '';
  type = '';
}

export class LoadEvent extends Event {
  constructor() {
    super('load');
  }
}

/** Runs a script when it is put into the document. */
export class HTMLScriptElement extends HTMLElement {
  src = '';
  readyState = '';

  override SetParentNode(parent: Node): void {
    super.SetParentNode(parent);
    if (this.src) this.#load(this.src, 2);
  }

  #load(address: string, retries: number): void {
    const loaded = () => {
      this.readyState = 'complete';
      this.dispatchEvent(Object.assign(new LoadEvent(), { currentTarget: this }));
      this.onload?.(new Event('load'));
    };
    const failed = () => {
      if (address.startsWith('http')) host.__removeCachedFile(address); // it may have come broken; the app's own files can't
      if (retries > 0) return void setTimeout(() => this.#load(address, retries - 1), 100);
      this.dispatchEvent(Object.assign(new ErrorEvent('error', { message: 'Failed to load script' }), { currentTarget: this }));
      this.onerror?.(new Event('error'));
    };
    host.__preloadResource(address, ResourceType.SCRIPT, () => setTimeout(() => host.__loadScript(address, loaded, failed)));
  }
}
