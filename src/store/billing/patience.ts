import type { Life } from '../../runtime/life.ts';
import { after } from '../../runtime/signal.ts';

/**
 * Milliseconds. Screens wait for prices, and a tap for the word that its price still holds; in the store's sheet, players may have to
 * enter a new card first.
 */
export const patience = { prices: 4000, priceCheck: 2000, answer: 20_000, sheet: 180_000 };

/** Ends a flow that takes longer; then there is nothing. */
export const within = <L extends Life, R>(life: L, ms: number, flow: (me: L) => PromiseLike<R>): Promise<R | undefined> =>
  life.run((me) => {
    me.on(after(ms), () => me.end());
    return flow(me);
  });

/** Nothing when it takes longer. */
export const answerWithin = <T>(life: Life, work: T | PromiseLike<T>, ms: number): Promise<{ readonly answer: T } | undefined> =>
  within(life, ms, () => Promise.resolve(work).then((answer) => ({ answer })));

/** Fails when a store's plug-in doesn't answer, so that one that hangs can't keep players from buying until the next start. */
export async function answered<T>(life: Life, work: T | PromiseLike<T>): Promise<T> {
  const done = await answerWithin(life, work, patience.answer);
  if (!done) throw new Error(`The store has not answered within ${patience.answer / 1000} seconds.`);
  return done.answer;
}
