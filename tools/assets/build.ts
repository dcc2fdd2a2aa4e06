/** Makes every package of the game. What has not changed since the last time is kept. */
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
import { dirname } from 'node:path';
import { strToU8, zipSync } from 'fflate';
import type { Package } from '../../assets/package.ts';
import { packages } from '../../assets/packages.ts';
import { stills } from '../../assets/stills.ts';
import {
  designUnits,
  type Manifest,
  type PackageEntry,
  type PackageList,
  type TextureSet,
  textureSets,
} from '../../src/engine/content/package.ts';
import { freeCores } from './cores.ts';
import { fontOf, keyOfFont } from './fonts.ts';
import { dropUnused, hash, versionOf } from './kept.ts';
import { compileScenes } from './scenes.ts';
import { keyOfSound, soundOf } from './sounds.ts';
import { drawStills, expect, sketch, texturesOf } from './textures.ts';

const output = '.cache/assets';
const language = 'en';
const tools = ['build.ts', 'textures.ts'].map((file) => readFileSync(new URL(file, import.meta.url)));

type Files = Readonly<Record<string, Uint8Array>>;

/** A package before anything is drawn. Its version comes from all that is in it. */
function plan({ pictures, fonts = {}, sounds = [], ...source }: Package, scenes: Files = {}) {
  const drawings = sketch(pictures);
  const fontFiles = Object.entries(fonts);
  const fingerprint = hash(
    ...tools,
    JSON.stringify([source, fontFiles.map(keyOfFont), sounds.map(keyOfSound), drawings.map(({ svg: _, ...look }) => look)]),
    ...Object.entries(scenes).flat(),
  );
  return { ...source, drawings, fontFiles, sounds, scenes, version: versionOf(fingerprint) };
}
type Plan = ReturnType<typeof plan>;

async function buildPackage(
  set: TextureSet,
  { id, type, lazy, version, drawings, fontFiles, styles, scenes, sounds }: Plan,
): Promise<void> {
  const target = `${output}/${set}W/${type}/${id}/${version}/${language}`;
  if (existsSync(target)) return;
  const folder = `${making}/${set}-${id.replaceAll('/', '-')}`;
  mkdirSync(folder);
  const take = (from: string, files: readonly string[]) => files.forEach((file) => linkSync(`${from}/${file}`, `${folder}/${file}`));

  const scale = set / designUnits;
  const textures = await texturesOf(drawings, scale);
  for (const { folder: from, images } of textures)
    take(
      from,
      images.flatMap(({ url, webp }) => [url, webp!]),
    );
  const recorded = await Promise.all(sounds.map(soundOf));
  for (const { folder: from, entry } of recorded) take(from, Object.values(entry.urls));
  const fonts = await Promise.all(fontFiles.map(fontOf));
  for (const { folder: from, entry } of fonts) take(from, [entry.url]);

  const frames = Object.assign({}, ...textures.map(({ frames }) => frames));
  const small: Files = {
    ...scenes,
    ...(drawings.length && { 'frames.json': strToU8(JSON.stringify({ scale, frames })) }),
    ...(styles && { 'styles.json': strToU8(JSON.stringify(styles)) }),
  };
  const bundle = zipSync(small, { level: 0, mtime: '1980-01-01' });
  writeFileSync(`${folder}/package.wbip`, bundle);
  const manifest: Manifest = {
    packName: id,
    assets: [...textures.flatMap(({ images }) => images), ...[...fonts, ...recorded].map(({ entry }) => entry)],
    sizeInfo: { sizeWBip: bundle.length },
    ...(lazy && { lazy }),
  };
  writeFileSync(`${folder}/package-html5.json`, JSON.stringify(manifest));
  mkdirSync(dirname(target), { recursive: true });
  renameSync(folder, target);
}

/**
 * The list by which the game finds the packages. It comes last: what it names is there. Versions that neither this list
 * nor the one before names go; of the one before, somebody may still be reading.
 */
function list(set: TextureSet, plans: readonly Plan[]): void {
  const types: { [type in Package['type']]?: PackageEntry[] } = {};
  for (const { id, type, version, lazy = false } of plans) (types[type] ??= []).push({ id, version, locale: language, lazy });
  const now = JSON.stringify(types satisfies PackageList);
  const file = `${output}/${set}W/tiny.assets.json`;
  const before = existsSync(file) ? readFileSync(file, 'utf8') : '';
  if (now === before) return;

  writeFileSync(`${making}/${set}.json`, now);
  renameSync(`${making}/${set}.json`, file);
  for (const path of readdirSync(`${output}/${set}W`, { recursive: true, encoding: 'utf8' })) {
    const [version] = /(?<=\/)1\.\d+\.\d+$/.exec(path) ?? [];
    if (version && !`${now}${before}`.includes(`"${version}"`)) rmSync(`${output}/${set}W/${path}`, { recursive: true });
  }
}

/** A scene lies in the package whose name begins its path, or in one for its own folder. */
function scenesByPackage(scenes: ReadonlyMap<string, Uint8Array>): Map<string, Files> {
  const folders = new Map<string, Files>();
  for (const [path, bytes] of scenes) {
    const homes = packages.filter(({ id }) => path.startsWith(`${id}/`)).map(({ id }) => id);
    const home = homes.sort((a, b) => b.length - a.length)[0] ?? dirname(path);
    folders.set(home, { ...folders.get(home), [path.slice(home.length + 1)]: bytes });
  }
  return folders;
}

/** Unfinished packages. */
const making = mkdtempSync('.cache/making-');
process.on('exit', () => rmSync(making, { recursive: true }));

// These need no plan, and keep the other cores busy while it is made.
const composing = Promise.all(packages.flatMap(({ sounds = [] }) => sounds.map(soundOf)));
const stillFiles = drawStills(stills);
const scenes = scenesByPackage(await compileScenes());
const others = [...scenes.keys()]
  .filter((id) => !packages.some((one) => one.id === id))
  .map((id): Package => ({ id, type: 'static', lazy: true }));
const plans = [...packages, ...others].map((one) => plan(one, scenes.get(one.id)));
expect(
  plans.flatMap(({ drawings }) => drawings),
  textureSets.map((set) => set / designUnits),
);
await Promise.all(
  textureSets.map(async (set) => {
    await Promise.all(plans.map((one) => buildPackage(set, one)));
    list(set, plans);
  }),
);
for (const [name, file] of await stillFiles) cpSync(file, `${output}/images/${name}`, { recursive: true });
await composing;
await freeCores();
dropUnused();
