import { full, repeat, sprite, to } from '../../engine/scenes/source.ts';
import { coinGrabIntro } from '../../machine/kit/coin-grab.look.ts';
import { cellsOf, type Look } from '../../machine/look/parts.ts';
import { wonFreeSpins } from '../../machine/look/popups.ts';

/** Wilds of a free spin blink in their cells. */
export const look: Look = (theme, machine) => ({
  around: {
    reels: cellsOf(machine, (cell) =>
      sprite('ui/win-cell', {
        id: `wild_blink_${cell}`,
        size: full,
        alpha: 0,
        states: { show: repeat(2, to({ alpha: 1 }, 160), to({ alpha: 0.3 }, 160)), default: to({ alpha: 0 }, 120) },
      }),
    ),
  },
  scenes: {
    'bonus/intro/scene.object': coinGrabIntro(theme),
    'slot/popups/freespins/invoker_retrigger.object': wonFreeSpins(theme, 'machine_more', 'machine_more_free_spins'),
  },
});
