/*
 * Turns a plan into the files of one package. Textures, scenes and fonts are made side by side;
 * then scenes, atlas and styles go into one zip, while images and fonts stay files of their own.
 * The manifest comes last, because it lists the images and fonts and states the size of the zip.
 */
import { strToU8, zipSync } from 'fflate';
import { atlasFile, writeAtlas } from '../../src/engine/content/atlas.ts';
import { designUnits, type Manifest, type TextureSet } from '../../src/engine/content/package.ts';
import { compileScene } from '../../src/engine/scenes/compile.ts';
import type { Plan } from './catalogue.ts';
import { naming } from './errors.ts';
import { fontOf } from './fonts.ts';
import { soundEntry } from './sounds.ts';
import { texturesOf } from './textures.ts';

/** The path of a file in the cache, or the bytes themselves. */
export type AssetFile = string | Uint8Array;

/** Makes one package in one texture set. Gives the files of its folder by their names. */
export async function packageFiles(plan: Plan, set: TextureSet): Promise<ReadonlyMap<string, AssetFile>> {
  const { id, lazy, pictures = {}, styles, fonts: fontFiles = {}, sounds = {} } = plan;
  const scale = set / designUnits;
  const [textures, scenes, fonts] = await Promise.all([
    texturesOf(pictures, scale),
    compiledScenes(plan),
    Promise.all(Object.entries(fontFiles).map(fontOf)),
  ]);

  // Frames of all textures share one set of names: where two have the same, the later one wins.
  const frames = Object.assign({}, ...textures.map(({ frames }) => frames));
  // Without textures or styles the spread adds nothing, so the zip has no entry for them.
  const small = {
    ...scenes,
    ...(textures.length && { [atlasFile]: writeAtlas({ scale, frames }) }),
    ...(styles && { 'styles.json': strToU8(JSON.stringify(styles)) }),
  };
  // A zip stores a time for each entry. With a fixed one, the same content gives the same bytes.
  const bundle = zipSync(small, { level: 6, mtime: '1980-01-01' });
  const manifest: Manifest = {
    packName: id,
    assets: [
      ...textures.flatMap(({ images }) => images),
      ...fonts.map(({ entry }) => entry),
      ...Object.entries(sounds).map(([name, sound]) => soundEntry(id, name, sound())),
    ],
    sizeInfo: { sizeWBip: bundle.length },
    ...(lazy && { lazy }),
  };
  return new Map<string, AssetFile>([
    ['package-html5.json', strToU8(JSON.stringify(manifest))],
    ['package.wbip', bundle],
    ...textures.flatMap(({ folder, images }) => images.map(({ url }) => [url, `${folder}/${url}`] as const)),
    ...fonts.flatMap(({ files }) => files),
  ]);
}

/** By their paths within the package. */
async function compiledScenes({ id, scenes }: Plan): Promise<Record<string, Uint8Array>> {
  const compiled: Record<string, Uint8Array> = {};
  // Cuts off the package's id and the slash: with the id "lobby", "lobby/main" becomes "main".
  for (const scene of await scenes())
    compiled[scene.path.slice(id.length + 1)] = await naming(`The scene "${scene.path}" can't be compiled`, () => compileScene(scene));
  return compiled;
}
