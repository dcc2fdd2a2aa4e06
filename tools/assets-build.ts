/** Makes every package of the game. What has not changed since the last time is kept. */
import { createHash, randomUUID } from 'node:crypto';
import {
  cpSync,
  existsSync,
  linkSync,
  mkdirSync,
  mkdtempSync,
  readdirSync,
  readFileSync,
  renameSync,
  rmSync,
  writeFileSync,
} from 'node:fs';
import { createRequire } from 'node:module';
import { dirname, extname } from 'node:path';
import { pathToFileURL } from 'node:url';
import { strToU8, zipSync } from 'fflate';
import { Tinypool } from 'tinypool';
import { picture } from '../assets/draw/svg.ts';
import type { Package } from '../assets/package.ts';
import { packages } from '../assets/packages.ts';
import { songs } from '../assets/sounds/songs.ts';
import { stills } from '../assets/stills.ts';
import {
  designUnits,
  type FontEntry,
  type Manifest,
  type PackageEntry,
  type PackageList,
  type SoundEntry,
  type TextureSet,
  textureSets,
} from '../src/engine/content/package.ts';
import { compileScene } from '../src/engine/scenes/compile.ts';
import { fontFile } from './fonts.ts';
import type { SceneSource } from '../src/engine/scenes/source.ts';
import { type Draw, draw, type Pack, pack, type Packed, type PackedPicture, type StillTask } from './assets-pictures.ts';
import type { Compose } from './assets-sounds.ts';

const output = '.cache/assets';
const drawn = '.cache/pictures';
const packed = '.cache/textures';
const language = 'en';
const mostPixels = 2040;
const sheetArea = 2_400_000;
const { resolve } = createRequire(import.meta.url);

const hash = (...parts: readonly (string | Uint8Array)[]) => {
  const sum = createHash('sha256');
  for (const part of parts) sum.update(part).update('\0');
  return sum.digest('hex');
};
/** The content's fingerprint, in the form that versions have. */
const versionOf = (fingerprint: string) => `1.${parseInt(fingerprint.slice(0, 7), 16)}.${parseInt(fingerprint.slice(7, 14), 16)}`;

/** Changes whenever the tools draw or pack differently, so that nothing old is kept. */
const pictureTools = new URL('assets-pictures.ts', import.meta.url);
const soundTools = new URL('assets-sounds.ts', import.meta.url);
const tools = hash(readFileSync(pictureTools));

const pool = new Tinypool({
  filename: pictureTools.href,
  runtime: 'child_process',
  minThreads: 0,
  idleTimeout: 5000,
});
const inTurn = new Map<string, Promise<void>>();
const filesIn = (folder: string) => readdirSync(folder).map((file) => `${folder}/${file}`);
const voices = [
  readFileSync(soundTools),
  ...filesIn('assets/sounds')
    .filter((file) => !file.endsWith('/songs.ts'))
    .map((file) => readFileSync(file)),
];
/** A song is made anew when its line has changed, all sounds when the voices have. */
function folderOfSound(name: string): string {
  const song = songs[name.slice('music-'.length)];
  return `.cache/sounds/${hash(...voices, name, JSON.stringify({ ...song, lead: song?.lead.name })).slice(0, 32)}`;
}
const composing = new Map<string, Promise<void>>();
async function composeOnce(name: string): Promise<SoundEntry & { readonly folder: string }> {
  const folder = folderOfSound(name);
  if (!existsSync(`${folder}/sound.json`)) {
    mkdirSync(folder, { recursive: true });
    const task: Compose = { name, folder };
    if (!composing.has(name)) composing.set(name, pool.run(task, { name: 'compose', filename: soundTools.href }));
    await composing.get(name);
  }
  return { ...(JSON.parse(readFileSync(`${folder}/sound.json`, 'utf8')) as SoundEntry), folder };
}

/** A picture as it goes onto a texture, and how it is drawn. */
interface Part {
  readonly svg: string;
  readonly picture: PackedPicture;
}
function partOf({ key, svg, detail, name, size, over, slice }: Sketch['pictures'][number], scale: number): Part {
  // A picture larger than a texture is drawn with fewer pixels.
  const own = Math.min(scale * detail, mostPixels / (Math.max(...size) + 2 * over));
  const file = `${drawn}/${key}-${Math.round(own * 1000)}`;
  return { svg, picture: { name, size, over, scale: own, file, ...(slice && { slice }) } };
}

/**
 * Neighbours share a texture. Where one ends depends on sizes alone, so that a picture drawn anew changes no texture but
 * its own.
 */
function sheetsOf(parts: readonly Part[]): Part[][] {
  const sheets: Part[][] = [];
  let room = 0;
  for (const part of parts) {
    const { size, over, scale } = part.picture;
    const area = (size[0] + 2 * over) * (size[1] + 2 * over) * scale ** 2;
    if (area > room) {
      sheets.push([]);
      room = sheetArea;
    }
    room -= area;
    sheets.at(-1)!.push(part);
  }
  return sheets;
}

/** A texture with these pictures: the folder in which it lies, and what is where. */
async function packOnce(parts: readonly Part[], scale: number): Promise<[folder: string, packed: Packed]> {
  const pictures = parts.map(({ picture }) => picture);
  const name = hash(tools, JSON.stringify([scale, pictures])).slice(0, 32);
  const folder = `${packed}/${name}`;
  if (!existsSync(folder)) {
    await Promise.all(parts.map(({ svg, picture: { file, scale } }) => drawOnce({ svg, file, scale })));
    const task: Pack = { name, scale, pictures, folder: `${making}/${name}-${randomUUID()}` };
    mkdirSync(task.folder);
    await (isQuick ? pack(task) : pool.run(task, { name: 'pack' }));
    if (!existsSync(folder)) renameSync(task.folder, folder);
  }
  return [folder, JSON.parse(readFileSync(`${folder}/packed.json`, 'utf8')) as Packed];
}

/** Draws a picture unless it lies there from before. */
function drawOnce(task: Draw): Promise<void> {
  const known = inTurn.get(task.file);
  if (known) return known;
  const drawing = existsSync(task.file) ? Promise.resolve() : isQuick ? Promise.resolve(draw(task)) : pool.run(task, { name: 'draw' });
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

const compiled = `.cache/scenes/${hash(...[...filesIn('src/engine/scenes'), ...filesIn('src/engine/layout')].map((file) => readFileSync(file))).slice(0, 16)}`;
function compileOnce(scene: SceneSource): Uint8Array {
  const file = `${compiled}/${hash(JSON.stringify(scene))}`;
  if (!existsSync(file)) writeFileSync(file, compileScene(scene));
  return readFileSync(file);
}

/** All scenes of the game, compiled, by the package that their path names. A broken one harms no other. */
async function compileScenes(): Promise<Map<string, Files>> {
  const folders = new Map<string, Files>();
  const sources = readdirSync('src', { recursive: true, encoding: 'utf8' }).filter((file) => file.endsWith('.scene.ts'));
  for (const file of sources.sort())
    try {
      const { default: scenes }: { default: SceneSource | readonly SceneSource[] } = await import(pathToFileURL(`src/${file}`).href);
      for (const scene of [scenes].flat()) {
        const id = homeOf(scene.path);
        folders.set(id, { ...folders.get(id), [scene.path.slice(id.length + 1)]: compileOnce(scene) });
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
  const fonts = Object.entries(source.fonts ?? {}).map(([name, file]) => ({ name, file: resolve(`${file}.woff`) }));
  const fingerprint = hash(
    tools,
    JSON.stringify([source.id, source.type, source.lazy, source.styles, source.sounds, fonts, pictures.map(({ svg: _, ...look }) => look)]),
    ...(source.sounds ?? []).map(folderOfSound),
    ...Object.entries(scenes).flat(),
  );
  return { ...source, pictures, fonts, scenes, version: versionOf(fingerprint) };
}
type Sketch = ReturnType<typeof sketch>;

async function buildPackage(
  set: TextureSet,
  { id, type, lazy, version, pictures, fonts, styles, scenes, sounds = [] }: Sketch,
): Promise<void> {
  const target = `${output}/${set}W/${type}/${id}/${version}/${language}`;
  if (existsSync(target)) return;
  const folder = `${making}/${set}-${id.replaceAll('/', '-')}`;
  mkdirSync(folder, { recursive: true });

  const scale = set / designUnits;
  const sheets = sheetsOf(pictures.map((picture) => partOf(picture, scale)));
  const textures = await Promise.all(sheets.map((sheet) => packOnce(sheet, scale)));
  for (const [from, { images }] of textures)
    for (const { url, webp } of images) for (const file of [url, webp!]) linkSync(`${from}/${file}`, `${folder}/${file}`);
  const images = textures.flatMap(([, { images }]) => images);
  const frames = Object.assign({}, ...textures.map(([, { frames }]) => frames)) as Packed['frames'];

  const fontEntries = fonts.map(({ name, file }): FontEntry => {
    const url = `${name.toLowerCase().replaceAll(' ', '-')}.font`;
    writeFileSync(`${folder}/${url}`, fontFile(file));
    return { name, type: 'font', url };
  });
  const soundEntries = (await Promise.all(sounds.map(composeOnce))).map(({ folder: from, ...entry }) => {
    for (const file of Object.values(entry.urls)) linkSync(`${from}/${file}`, `${folder}/${file}`);
    return entry;
  });

  const small: Files = {
    ...scenes,
    ...(pictures.length && { 'frames.json': strToU8(JSON.stringify({ scale, frames })) }),
    ...(styles && { 'styles.json': strToU8(JSON.stringify(styles)) }),
  };
  const bundle = zipSync(small, { level: 0, mtime: '1980-01-01' });
  writeFileSync(`${folder}/package.wbip`, bundle);
  const manifest: Manifest = {
    packName: id,
    assets: [...images, ...fontEntries, ...soundEntries],
    sizeInfo: { sizeWBip: bundle.length },
    ...(lazy && { lazy }),
  };
  writeFileSync(`${folder}/package-html5.json`, JSON.stringify(manifest));
  mkdirSync(dirname(target), { recursive: true });
  if (!existsSync(target)) renameSync(folder, target);
}

/**
 * The list by which the game finds the packages. It comes last: what it names is there. Versions that neither this list
 * nor the one before names go; of the one before, somebody may still be reading.
 */
function list(set: TextureSet, sketches: readonly Sketch[]): void {
  const types: { [type in Package['type']]?: PackageEntry[] } = {};
  for (const { id, type, version, lazy = false } of sketches) (types[type] ??= []).push({ id, version, locale: language, lazy });
  const now = JSON.stringify(types satisfies PackageList);
  const file = `${output}/${set}W/tiny.assets.json`;
  const before = existsSync(file) ? readFileSync(file, 'utf8') : '';
  if (now === before) return;

  mkdirSync(`${output}/${set}W`, { recursive: true });
  writeFileSync(`${making}/${set}.json`, now);
  renameSync(`${making}/${set}.json`, file);
  for (const path of readdirSync(`${output}/${set}W`, { recursive: true, encoding: 'utf8' })) {
    const [version] = /(?<=\/)1\.\d+\.\d+$/.exec(path) ?? [];
    if (version && !`${now}${before}`.includes(`"${version}"`)) rmSync(`${output}/${set}W/${path}`, { recursive: true });
  }
}

for (const folder of [drawn, packed, compiled]) mkdirSync(folder, { recursive: true });
/** Unfinished packages. Several builds may run side by side. */
const making = mkdtempSync('.cache/making-');
process.on('exit', () => rmSync(making, { recursive: true }));
const scenes = await compileScenes();
const known = new Set(packages.map(({ id }) => id));
const others = [...scenes.keys()].filter((id) => !known.has(id)).map((id): Package => ({ id, type: 'static', lazy: true }));
const sketches = [...packages, ...others].map((one) => sketch(one, scenes.get(one.id)));
/** A few pictures are drawn sooner than a process starts. */
const undrawn = textureSets.flatMap((set) =>
  sketches.flatMap(({ pictures }) => pictures.filter((one) => !existsSync(partOf(one, set / designUnits).picture.file))),
);
const isQuick = undrawn.length < 24;
await Promise.all(
  textureSets.map(async (set) => {
    await Promise.all(sketches.map((one) => buildPackage(set, one)));
    list(set, sketches);
  }),
);
await Promise.all(
  Object.entries(stills).map(async ([name, { pixels, zoom, draw }]) => {
    const svg = picture(pixels[0] / zoom, pixels[1] / zoom, draw);
    const known = `${drawn}/${hash(tools, svg).slice(0, 32)}${extname(name)}`;
    if (!existsSync(known)) await pool.run({ svg, zoom, file: known } satisfies StillTask, { name: 'still' });
    mkdirSync(dirname(`${output}/images/${name}`), { recursive: true });
    cpSync(known, `${output}/images/${name}`);
  }),
);
await pool.destroy();
