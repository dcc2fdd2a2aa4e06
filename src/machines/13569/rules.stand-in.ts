import { keyOf } from '../../machine/answer.ts';
import type { ServerRules } from '../../machine/stand-in/rules.ts';
import type { ServerSpin } from '../../machine/stand-in/server-spin.ts';

/** A series from four scatters begins with one wild on each field, from five with two. */
function hangFirstBats(spin: ServerSpin): void {
  const { left, total, mode } = spin.state.freeSpins;
  if (spin.kind !== 'freeSpin' || left !== total - 1) return;
  for (const field of spin.playing)
    for (const reel of spin.random.sample([1, 2, 3, 4], mode))
      spin.set(keyOf({ field, reel, line: spin.random.next(3) }), spin.rulebook.wild);
}

export const serverRules: ServerRules = { features: { firstBats: { always: hangFirstBats } } };
