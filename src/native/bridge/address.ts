/** The query of an address: each key once, in the order in which they came, with all its values. */
export class URLSearchParams {
  readonly #values = new Map<string, string[]>();
  /** The address to which the query belongs. */
  readonly #changed: (() => void) | undefined;

  constructor(query = '', changed?: () => void) {
    for (const pair of query.replace(/^\?/, '').split('&')) {
      const [, key, value] = /^([^=]*)=?(.*)$/s.exec(pair)!;
      if (key) this.append(decodeURIComponent(key), decodeURIComponent(value!));
    }
    this.#changed = changed;
  }

  append(key: string, value: unknown): void {
    this.#values.set(key, [...this.getAll(key), String(value)]);
    this.#changed?.();
  }
  delete(key: string): void {
    this.#values.delete(key);
    this.#changed?.();
  }
  get(key: string): string | null {
    return this.#values.get(key)?.[0] ?? null;
  }
  getAll(key: string): string[] {
    return this.#values.get(key) ?? [];
  }
  has(key: string): boolean {
    return this.#values.has(key);
  }
  set(key: string, value: unknown): void {
    this.#values.set(key, [String(value)]);
    this.#changed?.();
  }
  toString(): string {
    const pairs = [...this.#values].flatMap(([key, values]) => values.map((value) => [key, value]));
    return pairs.map((pair) => pair.map(encodeURIComponent).join('=')).join('&');
  }
}

const form = /^(?<protocol>[^:]+:)\/\/(?<hostname>[^/:?#]+)?(?::(?<port>\d+))?(?<pathname>\/[^?#]*)?(?<search>\?[^#]*)?(?<hash>#.*)?$/s;
const dotted = (text: string) => text.replaceAll(/%2e/gi, '.');

/** An address, as it was written. A relative one is put behind its base, which keeps all that it has. */
export class URL {
  href: string;
  protocol: string;
  hostname: string;
  port: string;
  host: string;
  pathname: string;
  search: string;
  hash: string;

  constructor(address: string | URL = '', base?: string | URL) {
    this.href = joined(dotted(String(address)), base && dotted(String(base)));
    const parts = form.exec(this.href)?.groups;
    if (!parts) throw new TypeError('Invalid URL');
    const { protocol = '', hostname = '', port = '', pathname = '/', search = '', hash = '' } = parts;
    this.protocol = protocol;
    this.hostname = hostname;
    this.port = port;
    this.host = port ? `${hostname}:${port}` : hostname;
    this.pathname = pathname;
    this.search = search;
    this.hash = hash;
  }

  get origin(): string {
    return `${this.protocol}//${this.host}`;
  }
  get searchParams(): URLSearchParams {
    const query: URLSearchParams = new URLSearchParams(this.search, () => {
      const text = query.toString();
      this.search = text && `?${text}`;
      this.href = this.href.replace(/(\?[^#]*)?(?=#|$)/s, () => this.search);
    });
    return query;
  }
  toString(): string {
    return this.href;
  }
  toJSON(): string {
    return this.href;
  }

  /** There are no addresses for objects: whoever takes one takes the content too. */
  static createObjectURL(content: { readonly buffer: ArrayBuffer }): string {
    return new TextDecoder().decode(content.buffer);
  }
  static revokeObjectURL(): void {}
}

function joined(address: string, base?: string): string {
  if (!base || form.test(address)) return address;
  if (!form.test(base)) throw new TypeError(`Invalid base URL: ${base}`);
  const start = base.replace(/\/$/, '');
  const end = address.startsWith('/') ? address : `/${address}`;
  return start.endsWith(end) ? start : start + end;
}
