import { readdirSync } from 'node:fs';
import { join, relative } from 'node:path';
import { fileURLToPath } from 'node:url';
import type { Module } from '../../src/framework/feature.ts';
import { declareOnce } from '../../src/stand-in/declare-once.ts';
import { operators } from '../../src/stand-in/operators.ts';
import type { Route } from '../../src/stand-in/stand-in.ts';
import { featureIn, type Story } from '../../src/stand-in/story.ts';

const project = fileURLToPath(new URL('../../', import.meta.url));

/** What files of this name export, in all of `src`, by file. One that is broken just now takes no other with it. */
async function exportsOf(name: string): Promise<(readonly [file: string, exported: unknown[]])[]> {
  const load = async (file: string) => {
    // Files import each other by such addresses, too. By others, the test runner may load the same one twice.
    const address = `../../${file}`;
    try {
      return [file, Object.values((await import(address)) as object)] as const;
    } catch (error) {
      console.error(`The server goes on without ${file}:`, error);
      return [file, [] as unknown[]] as const;
    }
  };
  // Listed without its type, each of thousands of files would be looked at once more.
  const files = readdirSync(join(project, 'src'), { recursive: true, withFileTypes: true }).filter((file) => file.name === name);
  return Promise.all(files.map(({ parentPath }) => load(relative(project, join(parentPath, name)).replaceAll('\\', '/'))));
}

const isRoute = (value: unknown): value is Route => typeof value === 'function' && 'base' in value;

/** The routes among what these files export. */
export const routesIn = (files: readonly (readonly [file: string, exported: unknown[]])[]): Route[] =>
  files.flatMap(([file, exported]) => {
    const routes = exported.flatMap((each) => Object.values(each ?? {})).filter(isRoute);
    for (const { http, base, path } of routes) declareOnce('route', `${http} ${base}/${path}`, file);
    return routes;
  });

async function loadStandIns(): Promise<Route[]> {
  const [standIns, modules] = await Promise.all([exportsOf('stand-in.ts'), exportsOf('module.ts')]);
  operators({
    starts: modules.flatMap(([, exported]) => (exported as Module[]).flatMap(({ flags = [], anyOf = [] }) => [...flags, ...anyOf])),
  });
  return routesIn(standIns);
}
let routes: Promise<Route[]> | undefined;

/** Loads every feature's `stand-in.ts` and gives their routes, once for all servers of a process. The flags with which modules start are switched on. */
export const gatherStandIns = (): Promise<Route[]> => (routes ??= loadStandIns());

type Stories = Record<string, Record<string, Story>>;
let stories: Promise<Stories> | undefined;

/** The stories of the workbench, by feature and name. A server that finds changed files starts anew, and then looks again. */
export const gatherStories = (): Promise<Stories> =>
  (stories ??= exportsOf('stories.ts').then((files) =>
    Object.fromEntries(files.map(([file, [ofFeature = {}]]) => [featureIn(file), ofFeature as Record<string, Story>])),
  ));
