import type { Disposable } from '../../runtime/signal.ts';
import { type Port, requestOverPort } from './mirror/port-request.ts';
import { collectTransferables } from './mirror/transferables.ts';

interface Message {
  readonly topic: string;
  readonly name: string;
  readonly args: readonly unknown[];
  /** Of one that waits for an answer. */
  readonly id?: string;
}
type Listener = (...args: any[]) => unknown;

const isMessage = (data: unknown): data is Message => typeof (data as Message | null)?.topic === 'string';

/** Messages between client and machine, by topic and name. Both sides have one. */
export class EventsChannel implements Disposable {
  readonly #listeners = new Map<string, Set<Listener>>();

  constructor(private readonly port: Port) {
    port.addEventListener('message', this.#hear);
    port.start?.();
  }

  dispatch(topic: string, name: string, ...args: unknown[]): void {
    this.port.postMessage({ topic, name, args } satisfies Message, collectTransferables(args));
  }

  /** Fails when the other side does. */
  async request(topic: string, name: string, ...args: unknown[]): Promise<unknown> {
    const answer = await requestOverPort(this.port, { topic, name, args }, collectTransferables(args));
    const { result, error } = answer as { result?: unknown; error?: string };
    if (error !== undefined) throw new Error(`${topic}/${name} has failed on the other side: ${error}`);
    return result;
  }

  /** What the listener returns is the answer to a request. */
  on(topic: string, name: string, listener: Listener): Disposable {
    const key = `${topic}/${name}`;
    const listeners = this.#listeners.get(key) ?? new Set();
    this.#listeners.set(key, listeners.add(listener));
    return { dispose: () => void listeners.delete(listener) };
  }
  once(topic: string, name: string, listener: Listener): Disposable {
    const subscription = this.on(topic, name, (...args) => {
      subscription.dispose();
      return listener(...args);
    });
    return subscription;
  }

  dispose(): void {
    this.port.removeEventListener('message', this.#hear);
    this.#listeners.clear();
  }

  readonly #hear = ({ data }: MessageEvent): void => {
    if (!isMessage(data)) return;
    const { topic, name, args, id } = data;
    const listeners = [...(this.#listeners.get(`${topic}/${name}`) ?? [])];
    if (id === undefined) for (const listener of listeners) listener(...args);
    else void this.#answer(id, listeners[0], args);
  };

  async #answer(id: string, listener: Listener | undefined, args: readonly unknown[]): Promise<void> {
    try {
      if (!listener) throw new Error('nobody answers this');
      const result = await listener(...args);
      this.port.postMessage({ id, result }, collectTransferables(result));
    } catch (error) {
      this.port.postMessage({ id, error: String(error) }, []);
    }
  }
}
