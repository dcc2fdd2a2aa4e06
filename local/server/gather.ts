import { readdirSync } from 'node:fs';
import type { Module } from '../../src/framework/feature.ts';
import { declareOnce } from '../../src/stand-in/declare-once.ts';
import { operators } from '../../src/stand-in/operators.ts';
import type { Route } from '../../src/stand-in/stand-in.ts';
import { featureIn, type Story } from '../../src/stand-in/story.ts';

const src = new URL('../../src/', import.meta.url);

/** What files of this name export, in all of `src`, by file. One that is broken just now takes no other with it. */
async function exportsOf(name: string): Promise<(readonly [file: string, exported: unknown[]])[]> {
  const files = readdirSync(src, { recursive: true, encoding: 'utf8' }).map((file) => file.replaceAll('\\', '/'));
  const load = async (file: string) => {
    try {
      return [`src/${file}`, Object.values((await import(new URL(file, src).href)) as object)] as const;
    } catch (error) {
      console.error(`The server goes on without src/${file}:`, error);
      return [`src/${file}`, [] as unknown[]] as const;
    }
  };
  return Promise.all(files.filter((file) => file.split('/').at(-1) === name).map(load));
}

const isRoute = (value: unknown): value is Route => typeof value === 'function' && 'base' in value;

/** The routes among what these files export. */
export const routesIn = (files: readonly (readonly [file: string, exported: unknown[]])[]): Route[] =>
  files.flatMap(([file, exported]) => {
    const routes = exported.flatMap((each) => Object.values(each ?? {})).filter(isRoute);
    for (const { http, base, path } of routes) declareOnce('route', `${http} ${base}/${path}`, file);
    return routes;
  });

/** Loads every feature's `stand-in.ts` and gives their routes. The flags with which modules start are switched on. */
export async function gatherStandIns(): Promise<Route[]> {
  const [standIns, modules] = await Promise.all([exportsOf('stand-in.ts'), exportsOf('module.ts')]);
  operators({
    starts: modules.flatMap(([, exported]) => (exported as Module[]).flatMap(({ flags = [], anyOf = [] }) => [...flags, ...anyOf])),
  });
  return routesIn(standIns);
}

type Stories = Record<string, Record<string, Story>>;
let stories: Promise<Stories> | undefined;

/** The stories of the workbench, by feature and name. A server that finds changed files starts anew, and then looks again. */
export const gatherStories = (): Promise<Stories> =>
  (stories ??= exportsOf('stories.ts').then((files) =>
    Object.fromEntries(files.map(([file, [ofFeature = {}]]) => [featureIn(file), ofFeature as Record<string, Story>])),
  ));
