/** What is the player's counts, even if its screen closes or its answer gets lost. For screens that don't leave all of it to `collectRewards`. */

import { tellFailure } from '../../framework/popups/busy.ts';
import { aboveAll } from '../../framework/screen/place.ts';
import { type Host, Session } from '../../runtime/host.ts';
import type { Undo } from '../../runtime/life.ts';
import { isOutOfReach, Refused, Unreachable } from '../../runtime/server.ts';
import { showLate } from './collect.ts';
import type { Sku } from './sku.ts';

/**
 * Has the server pay for a screen that shows its rewards in its own way. Those that come after it has closed are shown where the player is
 * then: `await orShowLater(host, (me) => me.ask(PetBookServer.applyReward, { guid }), ({ rewards }) => rewards)`
 */
export function orShowLater<R>(host: Host, pay: (me: Host) => Promise<R>, rewardsIn: (answer: R) => readonly Sku[]): Promise<R> {
  const session = host.get(Session);
  return host.wait(pay(session), (late) => showLate(session, rewardsIn(late)));
}

/** The same for what is paid before the player takes it. They take it with the answer. */
export function showLaterUnlessTaken(host: Host, skus: readonly Sku[]): Undo {
  let isTaken = false;
  host.own(() => isTaken || showLate(host.get(Session), skus));
  return () => void (isTaken = true);
}

/**
 * For prizes that the screen offers no second time, since it learns by itself what has been paid. When the answer gets lost, the player
 * reads that, and then it is asked for once more: `collectRewards(host, node, (me) => orAskAgain(me, () => me.ask(claim, { id })))`.
 * The request must be repeatable.
 */
export async function orAskAgain<R>(host: Host, ask: () => Promise<R>): Promise<R> {
  try {
    return await ask();
  } catch (error) {
    if (host.ended || !isOutOfReach(error)) throw error;
    host.report(error);
    await tellFailure(aboveAll(host), error); // the screen may be covered
    return ask();
  }
}

/** A part of `collect` that is only worth while for who still looks, such as an animation. */
export async function unlessGone(host: Host, show: () => Promise<unknown>): Promise<void> {
  try {
    if (!host.ended) await show();
  } catch (error) {
    if (!host.ended) throw error;
  }
}

/** After a lost answer, the next request is refused, since the first has been paid. `ifPaid` looks whether it was, and gives what for. */
export async function orIfPaid<R>(paying: Promise<R>, ifPaid: () => Promise<R | undefined>): Promise<R> {
  try {
    return await paying;
  } catch (error) {
    const paid = error instanceof Unreachable || error instanceof Refused ? await ifPaid() : undefined;
    if (paid === undefined) throw error;
    return paid;
  }
}
