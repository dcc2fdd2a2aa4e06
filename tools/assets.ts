/**
 * Builds what the game downloads into `.cache/assets`. Whatever hasn't changed since the last time is kept, so that
 * a second run costs nothing. Runs as a process of its own: each run reads the drawings anew.
 */
import { createHash } from 'node:crypto';
import { cpSync, existsSync, mkdirSync, mkdtempSync, readdirSync, readFileSync, renameSync, rmSync, writeFileSync } from 'node:fs';
import { createRequire } from 'node:module';
import { dirname } from 'node:path';
import { pathToFileURL } from 'node:url';
import { strToU8, zipSync } from 'fflate';
import { Tinypool } from 'tinypool';
import { picture } from '../assets/draw/svg.ts';
import type { Package } from '../assets/package.ts';
import { packages } from '../assets/packages.ts';
import {
  designUnits,
  type FontEntry,
  type Manifest,
  type PackageEntry,
  type PackageList,
  type TextureSet,
  textureSets,
} from '../src/engine/content/package.ts';
import { compileScene } from '../src/engine/scenes/compile.ts';
import type { SceneSource } from '../src/engine/scenes/source.ts';
import type { Draw, Pack, Packed, PackedPicture } from './assets-worker.ts';

const output = '.cache/assets';
const drawn = '.cache/pictures';
const language = 'en';
const mostPixels = 2040;
const { resolve } = createRequire(import.meta.url);

const hash = (...parts: readonly (string | Uint8Array)[]) => {
  const sum = createHash('sha256');
  for (const part of parts) sum.update(part).update('\0');
  return sum.digest('hex');
};
/** The content's fingerprint, in the form that versions have. */
const versionOf = (fingerprint: string) => `1.${parseInt(fingerprint.slice(0, 7), 16)}.${parseInt(fingerprint.slice(7, 14), 16)}`;

/** Changes whenever the tools draw or pack differently, so that nothing old is kept. */
const tools = hash(readFileSync(new URL('assets-worker.ts', import.meta.url)));

const pool = new Tinypool({
  filename: new URL('assets-worker.ts', import.meta.url).href,
  runtime: 'child_process',
  minThreads: 0,
  idleTimeout: 5000,
});
const inTurn = new Map<string, Promise<void>>();
/** Draws a picture unless it lies there from before. */
function drawOnce(task: Draw): Promise<void> {
  const known = inTurn.get(task.file);
  if (known) return known;
  const drawing = existsSync(task.file) ? Promise.resolve() : pool.run(task, { name: 'draw' });
  inTurn.set(task.file, drawing);
  return drawing;
}

type Files = Readonly<Record<string, Uint8Array>>;
/** The package whose name begins the path, or one for the scene's own folder. */
const homeOf = (path: string) =>
  packages
    .map(({ id }) => id)
    .filter((id) => path.startsWith(`${id}/`))
    .sort((a, b) => b.length - a.length)[0] ?? dirname(path);

/** All scenes of the game, compiled, by the package that their path names. A broken one harms no other. */
async function compileScenes(): Promise<Map<string, Files>> {
  const folders = new Map<string, Files>();
  const sources = readdirSync('src', { recursive: true, encoding: 'utf8' }).filter((file) => file.endsWith('.scene.ts'));
  for (const file of sources.sort())
    try {
      const { default: scenes }: { default: SceneSource | readonly SceneSource[] } = await import(pathToFileURL(`src/${file}`).href);
      for (const scene of [scenes].flat()) {
        const id = homeOf(scene.path);
        folders.set(id, { ...folders.get(id), [scene.path.slice(id.length + 1)]: compileScene(scene) });
      }
    } catch (error) {
      console.error(`src/${file}:`, error);
      process.exitCode = 1;
    }
  return folders;
}

/** A package as drawings, before anything is drawn. */
function sketch(source: Package, scenes: Files = {}) {
  const pictures = Object.entries(source.pictures ?? {}).map(([name, { size, draw, slice, over = 28, detail = 1 }]) => {
    const svg = picture(...size, draw, over);
    return { name, svg, key: hash(tools, svg).slice(0, 32), size, over, slice, detail };
  });
  const fonts = Object.entries(source.fonts ?? {}).map(([name, file]) => ({ name, file: resolve(`${file}.woff2`) }));
  const fingerprint = hash(
    tools,
    JSON.stringify([source.id, source.type, source.lazy, source.styles, fonts, pictures.map(({ svg: _, ...look }) => look)]),
    ...Object.entries(scenes).flat(),
  );
  return { ...source, pictures, fonts, scenes, version: versionOf(fingerprint) };
}
type Sketch = ReturnType<typeof sketch>;

async function buildPackage(set: TextureSet, { id, type, lazy, version, pictures, fonts, styles, scenes }: Sketch): Promise<void> {
  const target = `${output}/${set}W/${type}/${id}/${version}/${language}`;
  if (existsSync(target)) return;
  const folder = `${making}/${set}-${id.replaceAll('/', '-')}`;
  mkdirSync(folder, { recursive: true });

  const scale = set / designUnits;
  const parts = pictures.map(({ key, svg, detail, name, size, over, slice }): PackedPicture & { readonly svg: string } => {
    // A picture larger than a texture is drawn with fewer pixels.
    const own = Math.min(scale * detail, mostPixels / (Math.max(...size) + 2 * over));
    return { name, size, over, scale: own, svg, file: `${drawn}/${key}-${Math.round(own * 1000)}`, ...(slice && { slice }) };
  });
  await Promise.all(parts.map((part) => drawOnce(part)));
  const task: Pack = { folder, scale, pictures: parts.map(({ svg: _, ...part }) => part) };
  const { images, frames }: Packed = parts.length ? await pool.run(task, { name: 'pack' }) : { images: [], frames: {} };

  const fontEntries = fonts.map(({ name, file }): FontEntry => {
    const woff2 = `${name.toLowerCase().replaceAll(' ', '-')}.woff2`;
    cpSync(file, `${folder}/${woff2}`);
    return { name, type: 'font', urls: { woff2 } };
  });
  const small: Files = {
    ...scenes,
    ...(parts.length && { 'frames.json': strToU8(JSON.stringify({ scale, frames })) }),
    ...(styles && { 'styles.json': strToU8(JSON.stringify(styles)) }),
  };
  const bundle = zipSync(small, { level: 0, mtime: '1980-01-01' });
  writeFileSync(`${folder}/package.wbip`, bundle);
  const manifest: Manifest = {
    packName: id,
    assets: [...images, ...fontEntries],
    sizeInfo: { sizeWBip: bundle.length },
    ...(lazy && { lazy }),
  };
  writeFileSync(`${folder}/package-html5.json`, JSON.stringify(manifest));
  mkdirSync(dirname(target), { recursive: true });
  if (!existsSync(target)) renameSync(folder, target);
}

/** The list by which the game finds the packages. It comes last: what it names is there. */
function list(set: TextureSet, sketches: readonly Sketch[]): void {
  const types: { [type in Package['type']]?: PackageEntry[] } = {};
  for (const { id, type, version, lazy = false } of sketches) (types[type] ??= []).push({ id, version, locale: language, lazy });
  const file = `${making}/${set}.json`;
  writeFileSync(file, JSON.stringify(types satisfies PackageList));
  mkdirSync(`${output}/${set}W`, { recursive: true });
  renameSync(file, `${output}/${set}W/tiny.assets.json`);
}

mkdirSync(drawn, { recursive: true });
/** Unfinished packages. Several builds may run side by side. */
const making = mkdtempSync('.cache/making-');
process.on('exit', () => rmSync(making, { recursive: true }));
const scenes = await compileScenes();
const known = new Set(packages.map(({ id }) => id));
const others = [...scenes.keys()].filter((id) => !known.has(id)).map((id): Package => ({ id, type: 'static', lazy: true }));
const sketches = [...packages, ...others].map((one) => sketch(one, scenes.get(one.id)));
await Promise.all(
  textureSets.map(async (set) => {
    await Promise.all(sketches.map((one) => buildPackage(set, one)));
    list(set, sketches);
  }),
);
await pool.destroy();
