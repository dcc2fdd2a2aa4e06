/** Plays the app for a script that runs beside the game: as `native.ts`, without all that is drawn or heard. */

import { host } from '../../src/native/api.ts';
import { link } from './calls.ts';
import { becomeEngine, type Device } from './engine.ts';
import { type Starter, tell, type WorkerHost } from './workers.ts';

/** From then on somebody hears messages: a script may wait for the first ones before it has run to its end. */
let hear = () => {};
const listening = new Promise<void>((resolve) => (hear = resolve));
const calls: WorkerHost = {
  start: (script, device) => void run(script, device).then(hear, fail),
  message: (data) => void listening.then(() => tell(globalThis, new MessageEvent('message', { data }))).catch(fail),
};
const starter = link<Starter>(globalThis as never, (name) => calls[name as keyof WorkerHost]);

function fail(error: unknown): void {
  host.__onError?.(error);
  starter.failed(String(error));
}

async function run(script: string, device: Device): Promise<void> {
  const runScript = becomeEngine(device, starter.keep, { window: globalThis, postMessage: starter.message });
  await runScript('client/worker-bridge.js');
  const { addEventListener: listen } = globalThis;
  globalThis.addEventListener = (type: string, listener: EventListenerOrEventListenerObject) => {
    listen(type, listener);
    if (type === 'message') hear();
  };
  setInterval(() => host.__onFrame(), 1000 / 60); // browsers count no frames in a worker's worker
  // Where browsers want the address of a script, scripts of the game may give its text.
  // oxlint-disable-next-line no-eval -- phones run it as a plain script, too
  if (/\s/.test(script)) (0, eval)(script);
  else await runScript(script);
}
