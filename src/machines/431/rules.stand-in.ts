import { cellOf, keyOf } from '../../machine/answer.ts';
import type { ServerRules } from '../../machine/stand-in/rules.ts';
import type { ServerSpin } from '../../machine/stand-in/server-spin.ts';
import { expandedWild } from './machine.ts';

/** On the first field a wild fills its reel. On the second one something plain lies in its place. */
function hangDown(spin: ServerSpin): void {
  for (const cell of spin.find(expandedWild)) {
    const { field, reel } = cellOf(cell);
    if (field > 0) spin.setAny(cell);
    else spin.fields[0]![reel]!.forEach((_, line) => spin.set(keyOf({ reel, line }), expandedWild));
  }
}

export const serverRules: ServerRules = {
  icons: { [expandedWild]: 0.012 },
  features: {
    longWild: {
      always: hangDown,
      deals: { longWild: ({ fields }) => void (fields[0]![2]![1] = expandedWild) },
    },
  },
};
