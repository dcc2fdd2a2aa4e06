import { readdirSync, readFileSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';
import type { CDPSession, Page } from 'playwright-core';
import { sum } from '../src/runtime/numbers.ts';
import { beginningWith, readHost } from './phone-script.ts';
import type { Bundled } from './serve.ts';

/** The workers of a page: on phones the game runs in one. */
export class Workers {
  /** Each with those who wait for its answers, by the number of what they have asked. */
  readonly #open = new Map<string, Map<number, (result?: unknown) => void>>();
  #asked = 0;

  /** Call it before the game opens. */
  static async of(page: Page, { bundle }: Bundled): Promise<Workers> {
    const debug = await page.context().newCDPSession(page);
    const scripts = readdirSync(join(bundle, 'assets')).map((name) => join(bundle, 'assets', name));
    const host = scripts.find(readHost);
    const workers = new Workers(debug, host);
    await debug.send('Target.setAutoAttach', { autoAttach: true, waitForDebuggerOnStart: false, flatten: false });
    return workers;
  }

  private constructor(
    private readonly debug: CDPSession,
    /** The script of a phone, where the bundle has one. */
    private readonly host: string | undefined,
  ) {
    debug.on('Target.attachedToTarget', ({ sessionId }) => void this.#open.set(sessionId, new Map()));
    debug.on('Target.detachedFromTarget', ({ sessionId }) => {
      const waiting = this.#open.get(sessionId);
      this.#open.delete(sessionId);
      for (const answer of waiting?.values() ?? []) answer();
    });
    debug.on('Target.receivedMessageFromTarget', ({ sessionId, message }) => {
      const { id, result } = JSON.parse(message) as { id: number; result: unknown };
      const waiting = this.#open.get(sessionId);
      waiting?.get(id)?.(result);
      waiting?.delete(id);
    });
  }

  /** A phone runs this script before its own. */
  prepare(script: string): void {
    if (this.host) writeFileSync(this.host, beginningWith(script, readFileSync(this.host, 'utf8')));
  }

  /** Bytes that the scripts of all workers hold after a garbage collection. */
  async heapSize(): Promise<number> {
    const sizes = Array.from(this.#open.keys(), async (worker) => {
      await this.#ask(worker, 'HeapProfiler.collectGarbage');
      const usage = (await this.#ask(worker, 'Runtime.getHeapUsage')) as { usedSize: number } | undefined;
      return usage?.usedSize ?? 0;
    });
    return sum(await Promise.all(sizes));
  }

  /**
   * Nothing from a worker that ends meanwhile. A busy one takes its time, and is waited for: read before its garbage is
   * collected, a heap looks half as large again.
   */
  #ask(worker: string, method: string, params = {}): Promise<unknown> {
    const id = ++this.#asked;
    const message = JSON.stringify({ id, method, params });
    return new Promise((answer) => {
      const waiting = this.#open.get(worker);
      if (!waiting) return answer(undefined);
      waiting.set(id, answer);
      this.debug.send('Target.sendMessageToTarget', { sessionId: worker, message }).catch(() => answer(undefined));
    });
  }
}
