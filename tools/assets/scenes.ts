/*
 * Finds the scene files under `src`, imports them and compiles each scene through the cache. A
 * scene's key covers both its own content and the compiler's source, so a change in either
 * compiles it anew.
 */
import { readdirSync, readFileSync, writeFileSync } from 'node:fs';
import { pathToFileURL } from 'node:url';
import { compileScene } from '../../src/engine/scenes/compile.ts';
import type { SceneSource } from '../../src/engine/scenes/source.ts';
import { hash, kept } from './kept.ts';

/**
 * Read once, when the module is loaded. Both folders must hold nothing but files, as reading a
 * subfolder throws.
 */
const compiler = ['src/engine/scenes', 'src/engine/layout'].flatMap((folder) =>
  readdirSync(folder).map((file) => readFileSync(`${folder}/${file}`)),
);
const version = hash(...compiler);

async function compiled(scene: SceneSource): Promise<Uint8Array> {
  const folder = await kept(`scene-${hash(version, JSON.stringify(scene))}`, (folder) =>
    writeFileSync(`${folder}/scene`, compileScene(scene)),
  );
  return readFileSync(`${folder}/scene`);
}

/** All scenes of the game by their paths. A broken one is told, and harms no other. */
export async function compileScenes(): Promise<Map<string, Uint8Array>> {
  const scenes = new Map<string, Uint8Array>();
  const sources = readdirSync('src', { recursive: true, encoding: 'utf8' }).filter((file) => file.endsWith('.scene.ts'));
  for (const file of sources.sort())
    try {
      const { default: found }: { default: SceneSource | readonly SceneSource[] } = await import(pathToFileURL(`src/${file}`).href);
      // A file may export one scene or a list; `flat` makes a list of both.
      for (const scene of [found].flat()) scenes.set(scene.path, await compiled(scene));
    } catch (error) {
      console.error(`src/${file}:`, error);
      // Lets the remaining files go on, yet the process ends as failed.
      process.exitCode = 1;
    }
  return scenes;
}
