import { own, type Sent, type Spin } from '../../machine/answer.ts';
import { feature } from '../../machine/machine.ts';
import { play } from '../../machine/screen.ts';
import { int, list } from '../../runtime/record.ts';

/** By reel, what the fortune mode shows. */
const viewReelsIn = own('currentViewReels', list(list(int)));

/** The answers whose reels it has changed: some servers send it with every spin. */
const changed = new WeakSet<Sent>();

/** The reels stop on the mode's icons, whatever the spin itself has brought, and the lines run over them. */
function currentViewReels(spin: Spin): Partial<Spin> {
  const shown = viewReelsIn(spin);
  const field = spin.playing[0]!;
  const brought = spin.fields[field]!;
  const size = (grid: Spin['reels']) => grid.map(({ length }) => length).join();
  if (size(shown) !== size(brought)) return {};
  if (String(shown) !== String(brought)) changed.add(spin.raw);
  return { fields: spin.fields.with(field, shown), reels: shown };
}

/** A needle swings over the reels while they turn, and they follow it. */
export const fortune = feature({
  when: ({ raw }) => changed.has(raw),
  play: { beforeReelsStop: () => play('fortuneNeedle', 'swing') },
  brings: { converters: [currentViewReels] },
});
