import type { Spin } from '../../machine/answer.ts';
import { cells, keyOf } from '../../machine/answer.ts';
import { frameOn } from '../../machine/kit/icon-respins.ts';
import { feature } from '../../machine/machine.ts';
import { play } from '../../machine/screen.ts';
import type { Slot } from '../../machine/slot.ts';
import { money } from '../../machine/steps/money.ts';
import { par } from '../../runtime/steps.ts';
import { shell } from './coin-grab.ts';

/** Where a respin wins, the shells that were held get ready to be paid while the others still turn. */
const replace = (spin: Spin, { screen }: Slot) =>
  par(
    ...cells(spin, shell)
      .map((cell) => frameOn(keyOf(cell)))
      .filter((frame) => screen.added.includes(frame))
      .map((frame) => play(frame, 'show')),
  );

export const snailStickyIcons = feature({
  play: {
    'ReplaceStickyIcon Set': replace,
    beforeReelsStop: (spin: Spin, m: Slot) => (spin.win > 0 ? replace(spin, m) : money.set),
  },
});
