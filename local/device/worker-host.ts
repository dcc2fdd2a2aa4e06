/** The host of a script that runs beside the game: as `host.ts`, without all that is drawn or heard. */
import { host } from '../../src/host/api.ts';
import { link } from './calls.ts';
import { becomeEngine, type Device } from './engine.ts';
import { resolve } from './network.ts';
import { type Starter, tell, type WorkerHost } from './workers.ts';

let running: Promise<void> | undefined;
const calls: WorkerHost = {
  start: (script, device) => void (running = run(script, device).catch(fail)),
  message: (data) => void running?.then(() => tell(globalThis, new MessageEvent('message', { data }))).catch(fail), // nobody hears it before
};
const starter = link<Starter>(globalThis as never, (name) => calls[name as keyof WorkerHost]);

function fail(error: unknown): void {
  host.__onError?.(error);
  starter.failed(String(error));
}

async function run(script: string, device: Device): Promise<void> {
  becomeEngine(device, starter.keep, { window: globalThis, postMessage: starter.message });
  await import('../../src/host/bridge/worker-context.ts');
  // Where browsers want the address of a script, scripts of the game may give its text.
  await import(/* @vite-ignore */ /\s/.test(script) ? `data:text/javascript,${encodeURIComponent(script)}` : resolve(script));
}
