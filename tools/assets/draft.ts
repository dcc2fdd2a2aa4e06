/**
 * Shows changed pictures before the build is through: their packages get one more small texture, which has them. To pack
 * and compress the real textures of all sets takes seconds.
 */
import { existsSync, linkSync, mkdirSync, readdirSync, readFileSync, rmSync, writeFileSync } from 'node:fs';
import { strFromU8, strToU8, unzipSync, zipSync } from 'fflate';
import { packages } from '../../assets/packages.ts';
import { designUnits, type Manifest, type PackageList } from '../../src/engine/content/package.ts';
import { hash, versionOf } from './kept.ts';
import { expect, type Sketch, sketch, texturesOf } from './textures.ts';

/** Tells of each picture whether it is still the same. */
export type Looks = ReadonlySet<string>;

const lookOf = (id: string, { svg: _, ...look }: Sketch) => JSON.stringify([id, look]);
export const looks = (): Looks => new Set(packages.flatMap(({ id, pictures }) => sketch(pictures).map((one) => lookOf(id, one))));

export async function draft(shown: Looks, sets: readonly number[]): Promise<void> {
  const changes = packages
    .map(({ id, type, pictures }) => ({ id, type, drawings: sketch(pictures).filter((one) => !shown.has(lookOf(id, one))) }))
    .filter(({ drawings }) => drawings.length > 0);
  const all = changes.flatMap(({ drawings }) => drawings);
  if (
    !expect(
      all,
      sets.map((set) => set / designUnits),
    )
  )
    return; // so many are left to the build

  for (const set of sets) {
    const file = `.cache/assets/${set}W/tiny.assets.json`;
    let list = readFileSync(file, 'utf8');
    for (const { id, type, drawings } of changes) {
      const entry = (JSON.parse(list) as PackageList)[type]?.find((one) => one.id === id);
      if (!entry) continue;
      const version = versionOf(hash(entry.version, ...drawings.map((one) => lookOf(id, one))));
      const folderOf = (version: string) => `.cache/assets/${set}W/${type}/${id}/${version}/${entry.locale}`;
      await copyWith(drawings, set / designUnits, folderOf(entry.version), folderOf(version));
      list = list.replace(`"${entry.version}"`, `"${version}"`);
    }
    writeFileSync(file, list);
  }
}

async function copyWith(drawings: readonly Sketch[], scale: number, from: string, to: string): Promise<void> {
  const textures = await texturesOf(drawings, scale);
  const manifest: Manifest = JSON.parse(readFileSync(`${from}/package-html5.json`, 'utf8'));
  const small = unzipSync(readFileSync(`${from}/package.wbip`));
  const { frames = {} } = small['frames.json'] ? JSON.parse(strFromU8(small['frames.json'])) : {};
  Object.assign(frames, ...textures.map((texture) => texture.frames));

  rmSync(to, { recursive: true, force: true });
  mkdirSync(to, { recursive: true });
  const images = textures.flatMap(({ images }) => images);
  writeFileSync(`${to}/package-html5.json`, JSON.stringify({ ...manifest, assets: [...(manifest.assets ?? []), ...images] }));
  writeFileSync(`${to}/package.wbip`, zipSync({ ...small, 'frames.json': strToU8(JSON.stringify({ scale, frames })) }, { level: 0 }));
  for (const folder of [from, ...textures.map(({ folder }) => folder)])
    for (const file of readdirSync(folder)) if (!existsSync(`${to}/${file}`)) linkSync(`${folder}/${file}`, `${to}/${file}`);
}
