import { column, repeat, sprite, to } from '../../engine/scenes/source.ts';
import { columnsOf, type Look } from '../../machine/look/parts.ts';
import { coinGrab, wonFreeSpins } from '../../machine/look/popups.ts';

/** Wilds of a free spin blink in their cells. */
export const look: Look = (theme, machine) => ({
  around: {
    reels: columnsOf(machine, (reel, place) =>
      column(
        { ...place, size: [place.size![0], '100%'] },
        [0, 1, 2].map((line) =>
          sprite('ui/win-cell', {
            id: `wild_blink_P_${reel}_${line}`,
            size: ['100%', `${100 / 3}%`],
            alpha: 0,
            states: { show: repeat(2, to({ alpha: 1 }, 160), to({ alpha: 0.3 }, 160)), default: to({ alpha: 0 }, 120) },
          }),
        ),
      ),
    ),
  },
  scenes: {
    'bonus/intro/scene': coinGrab(theme),
    'slot/popups/freespins/invoker_retrigger': wonFreeSpins(theme, 'machine_more', 'machine_more_free_spins'),
  },
});
