import { fileURLToPath } from 'node:url';
import { createContext, runInContext } from 'node:vm';
import { build } from 'esbuild';
import { engineGlobals, type HostApi, type HostCallbacks } from '../api.ts';

type Scope = HostApi & HostCallbacks & Window & typeof globalThis;

/** Answers of an app: those that a test needs otherwise it gives itself. */
const host = (log: string[], storage: Map<string, string>) => ({
  log: (...line: unknown[]) => void log.push(line.join(' ')),
  __storageGet: (key: string) => storage.get(key),
  __storagePut: (key: string, value: string) => void storage.set(key, value),
  __storageDelete: (key: string) => void storage.delete(key),
  __storageClear: () => storage.clear(),
  __storageGetAllKeys: () => [...storage.keys()],
  __platform: 'Linux armv8l',
  __userAgent: 'Phone',
  __isDebugBuild: () => true,
  __isSupportWebGL2: true,
  WebGL2RenderingContext: function WebGL2RenderingContext() {
    return { _getWindowWidth: () => 1280, _getWindowHeight: () => 720 };
  },
});

const scripts = new Map<string, Promise<string>>();
/** The text of a script with all that it imports, as the app has it. */
function built(entry: string): Promise<string> {
  const known = scripts.get(entry);
  if (known) return known;
  const script = build({
    entryPoints: [fileURLToPath(new URL(`../${entry}`, import.meta.url))],
    bundle: true,
    write: false,
    format: 'iife',
    target: 'es2020',
    define: { 'import.meta.env': '{}' },
  }).then(({ outputFiles }) => outputFiles[0]!.text);
  scripts.set(entry, script);
  return script;
}

/** An engine from 2020 lacks these, and has nothing beside the language but timers. */
const young = `
  const lists = [Array.prototype, Object.getPrototypeOf(Uint8Array.prototype)];
  for (const place of [...lists, String.prototype, Object])
    for (const name of 'at findLast findLastIndex toSorted toReversed toSpliced with replaceAll hasOwn groupBy'.split(' ')) delete place[name];
  for (const name of 'WeakRef FinalizationRegistry AggregateError Iterator'.split(' ')) delete globalThis[name];`;

/** A script engine without any browser, in which the bridge has run: whatever the bridge has forgotten is missing. */
export async function phone(own: Partial<HostApi> = {}, bridge: 'main.ts' | 'worker-context.ts' = 'main.ts') {
  const log: string[] = [];
  const storage = new Map<string, string>();
  const timers = Object.fromEntries(engineGlobals.map((name) => [name, (...args: never[]) => (globalThis[name] as Function)(...args)])); // those of the test
  const scope = createContext({ ...timers, ...host(log, storage), ...own }) as Scope;
  runInContext(young, scope);
  /** Runs one more script there, by its path below `src/native`. */
  const run = async (entry: string) => void runInContext(await built(entry), scope);
  await run(`bridge/${bridge}`);
  return { scope, log, storage, run };
}
