import { type Class, describe, described, type Type } from './inject.ts';

/** All classes that have described themselves to the container. */
export const ClassesMap = {
  /** Of two classes with the same name the one that was loaded first. */
  get(name: string): Class | undefined {
    for (const cls of described()) if (cls.name === name) return cls;
    return undefined;
  },

  /** Reads the descriptions of all classes that are loaded by now: a mistake in one of these shows at the start. */
  callPostponed(): void {
    for (const cls of described()) {
      const missing = describe(cls).needs?.findIndex((need) => need === undefined) ?? -1;
      if (missing >= 0)
        throw new Error(`${cls.name} needs something that is not there, as parameter ${missing + 1}. Do two files import each other?`);
    }
  },
};

/** Whether what `cls` makes can be used as `type`: the class itself, one that it extends, or an interface that one of them names. */
export function isAssignableTo(cls: Class, type: Type): boolean {
  if (cls === type || describe(cls).is?.some((one) => one === type)) return true;
  const base: unknown = Object.getPrototypeOf(cls);
  return typeof base === 'function' && base !== Function.prototype && isAssignableTo(base as Class, type);
}

/** The value that a text means, be it a name or the value itself: `getDeclaredField({ LOBBY: 1, GAME: 2 }, 'GAME')` and `'2'` are both 2. */
export const getDeclaredField = <T>(values: Readonly<Record<string, T>>, text: string): T | undefined =>
  Object.entries(values).find(([name, value]) => name === text || String(value) === text)?.[1];
