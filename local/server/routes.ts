import type { Route } from '../../src/stand-in/stand-in.ts';
import { Denied, type Fields } from './request.ts';

/** Where the service with this configuration key is on our server. */
export const folderOf = (base: string): string => base.replace('stage_data:', '').replace(':', '-');

const parameter = /\{(\w+)\}/g;

/** Finds who answers a path. One that is spelt out wins over one with parameters. */
export class Routes {
  readonly #plain = new Map<string, Route[]>();
  readonly #patterns: (readonly [RegExp, Route])[] = [];

  constructor(routes: readonly Route[]) {
    for (const route of routes) {
      const path = `${folderOf(route.base)}/${route.path.replace(/^\//, '').replace(/\?.*/, '')}`;
      if (path.includes('{')) this.#patterns.push([patternOf(path), route]);
      else this.#plain.set(path, [...(this.#plain.get(path) ?? []), route]);
    }
  }

  /** The method tells routes apart only where a path has several. */
  find(path: string, http: string): readonly [Route, Fields] | undefined {
    const fitting = this.#plain.get(path)?.map((route) => [route, {}] as const) ?? this.#matching(path);
    return fitting.find(([route]) => route.http === http) ?? fitting[0];
  }

  #matching(path: string): (readonly [Route, Fields])[] {
    return this.#patterns.flatMap(([pattern, route]) => {
      const values = pattern.exec(path)?.groups;
      return values ? [[route, Object.fromEntries(Object.entries(values).map(([name, value]) => [name, decoded(value)]))] as const] : [];
    });
  }
}

const patternOf = (path: string) => new RegExp(`^${path.replace(/[.*+?^$()|[\]\\]/g, '\\$&').replace(parameter, '(?<$1>[^/]+)')}$`);

function decoded(value: string): string {
  try {
    return decodeURIComponent(value);
  } catch {
    throw new Denied(400, 'The path cannot be read.');
  }
}
