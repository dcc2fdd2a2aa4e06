import { host } from '../api.ts';
import { EventTarget, type Listener } from './events.ts';

/** A script in a context of its own. The app links both sides and gives this one its messages. */
export class Worker extends EventTarget {
  onmessage: Listener | null = null;
  onerror: Listener | null = null;

  constructor(...script: [address: string, options?: WorkerOptions]) {
    super();
    host.__workerConstructor(this, ...script);
  }
  postMessage(): void {}
  terminate(): void {}
}
