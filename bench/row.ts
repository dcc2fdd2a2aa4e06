import type { Browser } from 'playwright-core';
import type { Running } from '../local/server/web.ts';

/** The files of the game's client. */
export interface Client {
  /** With the scripts. */
  readonly folder: string;
  /** The client and this game server, at one address. */
  open(server: Running): Promise<{ readonly url: string; close(): Promise<void> }>;
}

/** How thoroughly to measure, and on what. */
export interface Run {
  /** As part of the tests, everything happens once: they only see that it works. */
  readonly isQuick: boolean;
  /** Shared by all. Without it, each measurement gets a browser of its own. */
  readonly browser?: Browser;
  /** What players get, or the development's client with its screens. A quick run has one for both. */
  readonly client: (files: 'players' | 'development') => Promise<Client>;
}

/** What the game's code needs for something, and what the best plain code would, or what it may need. */
export interface Figures {
  readonly ours: number;
  readonly plain: number;
  /** What the figure stands for, such as the slowest of many. */
  readonly note?: string;
}

/** One line of the table. */
export interface Row {
  readonly what: string;
  /** Of both figures, if they are no ms. */
  readonly unit?: string;
  measure(run: Run): Promise<Figures>;
}

/** For several rows that come from one measurement. */
export function measuredOnce<T>(measure: (run: Run) => Promise<T>): (run: Run) => Promise<T> {
  let measured: Promise<T> | undefined;
  return (run) => {
    measured ??= measure(run);
    measured.catch(() => (measured = undefined)); // the next one tries again
    return measured;
  };
}

/** `count` times, or once in a quick run. */
export const times = ({ isQuick }: Run, count: number): number => (isQuick ? 1 : count);

/** Compares two ways to do the same. They take turns, so that a busy computer slows both. */
export const against = (what: string, ours: () => unknown, plain: () => unknown): Row => ({
  what,
  async measure(run) {
    const best = { ours: Infinity, plain: Infinity }; // the go that nothing disturbed
    const count = run.isQuick ? { ours: 1, plain: 1 } : { ours: often(ours), plain: often(plain) };
    for (let round = 0; round < times(run, 60); round++)
      for (const [way, work] of Object.entries({ ours, plain }) as [keyof typeof best, () => unknown][])
        best[way] = Math.min(best[way], repeated(work, count[way]) / count[way]);
    return best;
  },
});

/** How many goes last about 5 ms, once the engine has compiled the code. */
function often(work: () => unknown): number {
  let count = 1;
  while (repeated(work, count) < 5) count *= 2;
  return count;
}

function repeated(work: () => unknown, count: number): number {
  const began = performance.now();
  for (let i = 0; i < count; i++) work();
  return performance.now() - began;
}

/** The best of a few times: the first ones only warm the engine up. */
export async function bestOf(run: Run, work: () => Promise<unknown>): Promise<number> {
  let best = Infinity;
  for (let time = 0; time < times(run, 5); time++) best = Math.min(best, await timed(work));
  return best;
}

/** ms until it is done. */
export async function timed(work: () => Promise<unknown>): Promise<number> {
  const began = performance.now();
  await work();
  return performance.now() - began;
}

/** The least of what `measure` gives. */
export async function least(count: number, measure: () => Promise<number>): Promise<number> {
  let least = Infinity;
  for (let i = 0; i < count; i++) least = Math.min(least, await measure());
  return least;
}
