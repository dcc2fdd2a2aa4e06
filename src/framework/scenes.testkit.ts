import { mkdirSync, readdirSync, readFileSync, renameSync, statSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';
import { fileURLToPath, pathToFileURL } from 'node:url';
import type { SceneSource } from '../engine/scenes/source.ts';

type Load = () => Promise<SceneSource | readonly SceneSource[]>;

/** Benchmarks run without the tests' compiler, and look for the files themselves. */
function filesOnDisk(): Readonly<Record<string, Load>> {
  const found = readdirSync(fileURLToPath(new URL('../', import.meta.url)), { recursive: true, withFileTypes: true })
    .filter(({ name }) => name.endsWith('.scene.ts'))
    .map(({ parentPath, name }) => pathToFileURL(join(parentPath, name)).href);
  return Object.fromEntries(
    found.map((file) => [file, async () => ((await import(file)) as { default: Awaited<ReturnType<Load>> }).default]),
  );
}

let files: Readonly<Record<string, Load>>;
try {
  files = import.meta.glob<SceneSource | readonly SceneSource[]>('../**/*.scene.ts', { import: 'default' });
} catch {
  files = filesOnDisk();
}
const scenesIn = async (file: string) => [await files[file]!()].flat();

/** Where each scene stands. To load all files for that would take each test two seconds, so it is written down for the next ones. */
const kept = '.cache/scenes.json';

interface Index {
  /** When each file was written. */
  readonly written: string;
  readonly fileOf: Readonly<Record<string, string>>;
}
let index: Promise<Index> | undefined;

const timesOf = () => JSON.stringify(Object.keys(files).map((file) => statSync(new URL(file, import.meta.url)).mtimeMs));

function readIndex(written: string): Index | undefined {
  try {
    const index = JSON.parse(readFileSync(kept, 'utf8')) as Index;
    return index.written === written ? index : undefined;
  } catch {
    return undefined; // nobody has written it yet
  }
}

async function makeIndex(written: string): Promise<Index> {
  const scenes = await Promise.all(Object.keys(files).map(async (file) => (await scenesIn(file)).map(({ path }) => [path, file])));
  const index = { written, fileOf: Object.fromEntries(scenes.flat()) };
  const draft = `${kept}.${crypto.randomUUID()}`; // other tests may read or write it at this moment
  mkdirSync('.cache', { recursive: true });
  writeFileSync(draft, JSON.stringify(index));
  renameSync(draft, kept);
  return index;
}

function openIndex(): Promise<Index> {
  const written = timesOf();
  return Promise.resolve(readIndex(written) ?? makeIndex(written));
}

/** The scene that players see, or none where a test has declared a view of its own. */
export async function drawnScene(path: string): Promise<SceneSource | undefined> {
  index ??= openIndex();
  const file = (await index).fileOf[path];
  if (!file) return undefined;
  return (await scenesIn(file)).find((scene) => scene.path === path);
}
