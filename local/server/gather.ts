import { readdirSync } from 'node:fs';
import type { Module } from '../../src/framework/feature.ts';
import type { Flag } from '../../src/runtime/server/flags.ts';
import type { StandIn } from '../../src/stand-in/stand-in.ts';

const src = new URL('../../src/', import.meta.url);

/** Everything that files of this name export, in all of `src`. One that is broken just now takes no other with it. */
async function exportsOf<T>(name: string): Promise<T[]> {
  const files = readdirSync(src, { recursive: true, encoding: 'utf8' }).map((file) => file.replaceAll('\\', '/'));
  const load = async (file: string): Promise<object> => {
    try {
      return (await import(new URL(file, src).href)) as object;
    } catch (error) {
      console.error(`The server goes on without src/${file}:`, error);
      return {};
    }
  };
  const modules = await Promise.all(files.filter((file) => file.split('/').at(-1) === name).map(load));
  return modules.flatMap((module) => Object.values(module) as T[]);
}

/** What the features' own `stand-in.ts` files answer. */
export async function gatherStandIns(): Promise<StandIn> {
  const found = await exportsOf<StandIn>('stand-in.ts');
  return Object.assign({}, ...found.filter((each) => typeof each === 'object'));
}

/** The flags that features ask for, in their `module.ts`. */
export const gatherFlags = async (): Promise<Flag[]> => (await exportsOf<Module>('module.ts')).flatMap(({ flags = [] }) => flags);
