import { own, type Spin } from '../../machine/answer.ts';
import { feature } from '../../machine/machine.ts';
import { play } from '../../machine/screen.ts';
import { int, list } from '../../runtime/record.ts';

/** By reel, what the fortune mode shows. */
const viewReelsIn = own('currentViewReels', list(list(int)));

/** The reels stop on the mode's icons, whatever the spin itself has brought, and the lines run over them. */
function currentViewReels(spin: Spin): Partial<Spin> {
  const shown = viewReelsIn(spin);
  const field = spin.playing[0]!;
  const size = (grid: Spin['reels']) => grid.map(({ length }) => length).join();
  return size(shown) === size(spin.fields[field]!) ? { fields: spin.fields.with(field, shown), reels: shown } : {};
}

/** A needle swings over the reels while they turn, and they follow it. */
export const fortune = feature({
  when: (spin) => viewReelsIn(spin).length > 0,
  play: { beforeReelsStop: () => play('fortuneNeedle', 'swing') },
  brings: { converters: [currentViewReels] },
});
