/**
 * The services of a phone or a desktop. The page's address says how they answer: `phone.html?facebook=cancel&push=missing`.
 * A player that is logged in stays so until the browser forgets them.
 */

import { editions, type Market } from '../../src/native/editions.ts';
import type { Plugins } from '../../src/native/plugins.ts';
import { advertising } from './plugins/advertising.ts';
import { logins } from './plugins/logins.ts';
import { messages } from './plugins/messages.ts';
import { system } from './plugins/system.ts';
import type { Answer, Query, World } from './plugins/world.ts';

/** Those that not every device has: on which platforms, or from which stores. */
const only: Partial<Record<keyof Plugins, readonly string[]>> = {
  language: ['android', 'ios'],
  review: ['android', 'ios'],
  googlePlayGames: ['android'],
  permissions: ['android'],
  analytics: ['googleplay'],
  galaxyCloud: ['galaxy'],
  galaxyBilling: ['galaxy'],
  apple: ['ios'],
  appleStore: ['ios'],
  shell: ['windows'],
  sharing: ['windows'],
};

/** Troubles that look the same in every plug-in. */
const troubles: Partial<Record<Answer, (name: string, plug: object) => object>> = {
  crash: (name, plug) =>
    new Proxy(plug, {
      get() {
        throw new Error(`The plug-in ${name} has crashed.`);
      },
    }),
  silent: (_, plug) =>
    new Proxy(plug, { get: (plug, key) => (typeof Reflect.get(plug, key) === 'function' ? never : Reflect.get(plug, key)) }),
};
const never = () => new Promise(() => {});

/**
 * `open` hands an address to the system. `note` hears what a real device would do without anybody here noticing. With a
 * `manner` they are called in another way.
 */
export function pluginsFor(
  query: Query,
  open: World['open'],
  note: World['note'] = console.debug,
  showFilm?: World['showFilm'],
  manner: (name: string, plug: object) => object = (_, plug) => plug,
): Partial<Plugins> {
  const market = (query['market'] ?? 'googleplay') as Market;
  const { platform } = editions[market];
  const world: World = {
    query,
    platform,
    open,
    note,
    showFilm,
    async answer(name, value, cancelled) {
      if (query[name] === 'cancel' && cancelled) throw cancelled;
      if (query[name] === 'error') throw new Error(`The plug-in ${name} has failed.`);
      return value;
    },
  };
  const all: Plugins = { ...system(world), ...logins(world), ...messages(world), ...advertising(world) };
  const isThere = (name: keyof Plugins) =>
    query[name] !== 'missing' && (only[name]?.some((one) => one === platform || one === market) ?? true);
  const names = (Object.keys(all) as (keyof Plugins)[]).filter(isThere);
  return Object.fromEntries(
    names.map((name) => {
      const plug = manner(name, all[name]);
      return [name, troubles[query[name] as Answer]?.(name, plug) ?? plug];
    }),
  );
}
