import { expect, test } from 'vitest';
import type { SceneSource } from '../engine/scenes/source.ts';
import type { Module } from '../framework/feature.ts';
import { placeOf } from './testkit.ts';

type Files<T> = Readonly<Record<string, T>>;

/** What is gathered by file name would silently replace its namesake. */
function declaredTwice<T>(what: string, files: Files<T>, namesIn: (file: T) => readonly string[]): string[] {
  const firstPlaces = new Map<string, string>();
  const sentences: string[] = [];
  for (const [file, content] of Object.entries(files))
    for (const name of namesIn(content)) {
      const first = firstPlaces.get(name);
      if (first)
        sentences.push(`The ${what} "${name}" is declared in ${first} and in ${placeOf(file)}. Rename one, or let one serve both.`);
      else firstPlaces.set(name, placeOf(file));
    }
  return sentences;
}

test('no two modules have the same name', () => {
  const files = import.meta.glob<Record<string, Module>>('../**/module.ts', { eager: true });
  expect(declaredTwice('module', files, (file) => Object.values(file).map(({ name }) => name))).toEqual([]);
});

test('no two scenes have the same path', () => {
  const files = import.meta.glob<SceneSource | readonly SceneSource[]>('../**/*.scene.ts', { import: 'default', eager: true });
  expect(declaredTwice('scene', files, (file) => [file].flat().map(({ path }) => path))).toEqual([]);
});

test.each(['en', 'de'])('no text is written twice in "%s"', (language) => {
  const all = import.meta.glob<string>('../**/texts.??.json', { query: '?raw', import: 'default', eager: true });
  const files = Object.fromEntries(Object.entries(all).filter(([file]) => file.endsWith(`.${language}.json`)));
  // Not parsed: that would hide a key that stands twice in one file.
  const keysIn = (json: string) => Array.from(json.matchAll(/(?<=^|[{,])\s*"((?:[^"\\\n]|\\.)+)"\s*:/gm), ([, key]) => key!);
  expect(declaredTwice('text', files, keysIn)).toEqual([]);
});

// The game server goes on without a stand-in that throws, so only here does a name that two of them declare fail a test.
test('all stand-ins load together', async () => {
  const loads = await Promise.allSettled(Object.values(import.meta.glob('../**/stand-in.ts')).map((load) => load()));
  expect(loads.flatMap((load) => (load.status === 'rejected' ? String(load.reason) : []))).toEqual([]);
});
