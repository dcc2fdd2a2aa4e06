import { type HostApi, host } from '../../src/native/api.ts';
import { link } from './calls.ts';
import type { Device } from './engine.ts';

const { URL, Worker } = globalThis;

/** What the native part of a worker wants of the one that has started it. */
export interface Starter {
  keep(key: string, value?: string): void;
  message(data: unknown): void;
  failed(message: string): void;
}
/** And the other way round. */
export interface WorkerHost {
  start(script: string, device: Device): void;
  message(data: unknown): void;
}

/** Scripts beside the game, each in a script engine of its own. */
export const workersOn = (device: Device, keep: Starter['keep']): Pick<HostApi, '__workerConstructor'> => ({
  __workerConstructor(object, script) {
    const worker = new Worker(new URL('./native-worker.ts', import.meta.url), { type: 'module' });
    const calls: Starter = {
      keep,
      message: (data) => tell(object, new MessageEvent('message', { data })),
      failed: (message) => tell(object, new ErrorEvent('error', { message })),
    };
    const theirs = link<WorkerHost>(worker as never, (name) => calls[name as keyof Starter]);
    worker.addEventListener('error', ({ message }) => calls.failed(message)); // nobody has caught it there
    const kept = host.__storageGetAllKeys().map((key) => [key, host.__storageGet(key)!] as const);
    theirs.start(script, { ...device, kept });
    Object.assign(object, { postMessage: theirs.message, terminate: () => worker.terminate() });
  },
});

/** Hands an event to a `Worker`, or to the global object of its script. */
export function tell(target: object, event: Event): void {
  Reflect.get(target, `on${event.type}`)?.(event);
  (target as EventTarget).dispatchEvent(event);
}
