import { readdirSync } from 'node:fs';
import type { Module } from '../../src/framework/feature.ts';
import type { StandIn } from '../../src/stand-in/stand-in.ts';

const src = new URL('../../src/', import.meta.url);

/** Everything that files of this name export, in all of `src`. */
async function exportsOf<T>(name: string): Promise<T[]> {
  const files = readdirSync(src, { recursive: true, encoding: 'utf8' }).filter((file) => /[^\\/]+$/.exec(file)?.[0] === name);
  const modules = await Promise.all(files.map((file) => import(new URL(file.replaceAll('\\', '/'), src).href) as Promise<object>));
  return modules.flatMap((module) => Object.values(module) as T[]);
}

/** What the features' own `stand-in.ts` files answer. */
export async function gatherStandIns(): Promise<StandIn> {
  const found = await exportsOf<StandIn>('stand-in.ts');
  return Object.assign({}, ...found.filter((each) => typeof each === 'object'));
}

/** The flags that the features' `module.ts` files ask for. */
export const gatherFlags = async (): Promise<Module['flags'][number][]> =>
  (await exportsOf<Module>('module.ts')).flatMap((module) => module.flags);
