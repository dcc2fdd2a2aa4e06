import { mkdirSync, readdirSync, readFileSync, renameSync, statSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';
import { fileURLToPath, pathToFileURL } from 'node:url';
import type { SceneSource } from '../engine/scenes/source.ts';

const src = fileURLToPath(new URL('../', import.meta.url));
/** Not `import.meta.glob`, which benchmarks would not understand: they run without the tests' compiler. */
const sceneFiles = () =>
  readdirSync(src, { recursive: true, withFileTypes: true }) // without the types it would take five times as long
    .filter(({ name }) => name.endsWith('.scene.ts'))
    .map(({ parentPath, name }) => pathToFileURL(join(parentPath, name)).href);
async function scenesIn(file: string): Promise<readonly SceneSource[]> {
  const { default: scenes } = (await import(file)) as { readonly default: SceneSource | readonly SceneSource[] };
  return [scenes].flat();
}
/** Where each scene stands. To load all files for that would take each test two seconds, so it is written down for the next ones. */
const kept = '.cache/scenes.json';

interface Index {
  /** When each file was written. */
  readonly written: string;
  readonly fileOf: Readonly<Record<string, string>>;
}
let index: Promise<Index> | undefined;

const timesOf = (files: readonly string[]) => JSON.stringify(files.map((file) => statSync(new URL(file)).mtimeMs));

function readIndex(written: string): Index | undefined {
  try {
    const index = JSON.parse(readFileSync(kept, 'utf8')) as Index;
    return index.written === written ? index : undefined;
  } catch {
    return undefined; // nobody has written it yet
  }
}

async function makeIndex(files: readonly string[], written: string): Promise<Index> {
  const scenes = await Promise.all(files.map(async (file) => (await scenesIn(file)).map(({ path }) => [path, file])));
  const index = { written, fileOf: Object.fromEntries(scenes.flat()) };
  const draft = `${kept}.${crypto.randomUUID()}`; // other tests may read or write it at this moment
  mkdirSync('.cache', { recursive: true });
  writeFileSync(draft, JSON.stringify(index));
  renameSync(draft, kept);
  return index;
}

function openIndex(): Promise<Index> {
  const files = sceneFiles();
  const written = timesOf(files);
  return Promise.resolve(readIndex(written) ?? makeIndex(files, written));
}

/** The scene that players see, or none where a test has declared a view of its own. */
export async function drawnScene(path: string): Promise<SceneSource | undefined> {
  index ??= openIndex();
  const file = (await index).fileOf[path];
  if (!file) return undefined;
  return (await scenesIn(file)).find((scene) => scene.path === path);
}
