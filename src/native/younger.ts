/**
 * What has come to the language since 2020, where a phone's script engine is older. A build translates new signs, but no
 * new functions. The scripts before the game bring it, also for the game: an older app may play a newer one.
 */

const isWanted = (place: object, name: string) => !(name in place);

function add(place: object, functions: Readonly<Record<string, Function>>): void {
  for (const [name, value] of Object.entries(functions))
    if (isWanted(place, name)) Object.defineProperty(place, name, { value, writable: true, configurable: true });
}

type Test = (value: unknown, index: number, list: readonly unknown[]) => unknown;
const placeFrom = (length: number, index: number) => (index < 0 ? length + Math.trunc(index) : Math.trunc(index) || 0);

function at(this: ArrayLike<unknown>, index: number): unknown {
  return this[placeFrom(this.length, index)];
}
function findLastIndex(this: readonly unknown[], test: Test): number {
  let index = this.length - 1;
  while (index >= 0 && !test(this[index], index, this)) index--;
  return index;
}
const ofLists = {
  at,
  findLastIndex,
  findLast(this: readonly unknown[], test: Test): unknown {
    return this[findLastIndex.call(this, test)];
  },
};
const ofCopies = {
  toSorted: (list: unknown[], order?: (a: unknown, b: unknown) => number) => list.sort(order),
  toReversed: (list: unknown[]) => list.reverse(),
  toSpliced(list: unknown[], ...change: [start: number, count: number, ...added: unknown[]]) {
    list.splice(...change);
    return list;
  },
  with(list: unknown[], index: number, value: unknown) {
    const place = placeFrom(list.length, index);
    if (!(place >= 0 && place < list.length)) throw new RangeError(`Invalid index : ${index}`);
    list[place] = value;
    return list;
  },
};

add(Array.prototype, ofLists);
for (const [name, change] of Object.entries(ofCopies))
  add(Array.prototype, {
    [name](this: readonly unknown[], ...args: never[]) {
      return (change as Function)(Array.from(this), ...args);
    },
  });
add(Object.getPrototypeOf(Uint8Array.prototype), ofLists);
add(String.prototype, {
  at,
  replaceAll(this: string, what: string | RegExp, by: string) {
    const every = typeof what === 'string' ? new RegExp(what.replace(/[$()*+.?[\\\]^{|}]/g, '\\$&'), 'g') : what;
    return this.replace(every, by);
  },
});
add(Object, { hasOwn: (object: object, name: PropertyKey) => Object.prototype.hasOwnProperty.call(object, name) });

/** An engine that can't hold something weakly holds it for good. */
class StrongRef {
  constructor(private readonly target: object) {}
  deref(): object {
    return this.target;
  }
}
class Errors extends Error {
  override readonly name = 'AggregateError';

  constructor(
    readonly errors: readonly unknown[],
    message?: string,
  ) {
    super(message);
  }
}
add(globalThis, { WeakRef: StrongRef, AggregateError: Errors });

if (isWanted(globalThis, 'performance')) {
  const start = Date.now();
  Object.assign(globalThis, { performance: { timeOrigin: start, now: () => Date.now() - start } });
}
