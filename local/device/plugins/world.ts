import type { Platform } from '../../../src/native/editions.ts';
import type { Plugins } from '../../../src/native/plugins.ts';
import type { FilmEnd } from '../film.ts';

/** `cancel`: the player closes its dialog. `error`: it says that it can't. `crash`: it throws. `silent`: it never answers. */
export type Answer = 'success' | 'cancel' | 'error' | 'missing' | 'crash' | 'silent';
export type Query = Readonly<Record<string, string>>;

/** What a plug-in has around it. */
export interface World {
  readonly query: Query;
  readonly platform: Platform;
  open(address: string): void;
  note(what: string, ...details: unknown[]): void;
  /** Plays an advertisement. Without a screen each is watched at once. */
  readonly showFilm?: (() => Promise<FilmEnd>) | undefined;
  /** This value, unless the address wants an error, or the player to turn back: then it fails with `cancelled`. */
  answer<T>(plugin: keyof Plugins, value: T, cancelled?: unknown): Promise<T>;
}

/** Something that a plug-in still knows at the next start. */
export const memory = <T>(key: string) => ({
  get: (): T | undefined => JSON.parse(localStorage.getItem(`plugin:${key}`) ?? 'null') ?? undefined,
  set: (value: T | undefined): void => localStorage.setItem(`plugin:${key}`, JSON.stringify(value ?? null)),
});
