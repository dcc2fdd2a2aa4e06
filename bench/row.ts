/** One line of the table: what the game's code needs for something, and what the best plain code would. */
export interface Row {
  readonly what: string;
  /** Of both figures, if they are no ms. */
  readonly unit?: string;
  measure(): Promise<{ readonly ours: number; readonly plain: number }>;
}

/** Compares two ways to do the same. They take turns, so that a busy machine slows both. */
export const against = (what: string, ours: () => unknown, plain: () => unknown): Row => ({
  what,
  async measure() {
    const times = { ours: [] as number[], plain: [] as number[] };
    const count = { ours: often(ours), plain: often(plain) };
    for (let round = 0; round < 60; round++)
      for (const [way, run] of Object.entries({ ours, plain }) as [keyof typeof times, () => unknown][])
        times[way].push(timed(run, count[way]) / count[way]);
    return { ours: Math.min(...times.ours), plain: Math.min(...times.plain) }; // the go that nothing disturbed
  },
});

/** How many goes last about 5 ms, once the engine has compiled the code. */
function often(run: () => unknown): number {
  let count = 1;
  while (timed(run, count) < 5) count *= 2;
  return count;
}

function timed(run: () => unknown, count: number): number {
  const began = performance.now();
  for (let i = 0; i < count; i++) run();
  return performance.now() - began;
}

/** The best of a few times: the first ones only warm the engine up. */
export async function bestOf(work: () => Promise<unknown>): Promise<number> {
  let best = Infinity;
  for (let time = 0; time < 5; time++) {
    const began = performance.now();
    await work();
    best = Math.min(best, performance.now() - began);
  }
  return best;
}
