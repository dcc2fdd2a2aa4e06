import { row, text } from '../../engine/scenes/source.ts';
import { withStyle } from '../../machine/look/edit.ts';
import type { Look } from '../../machine/look/parts.ts';
import { total } from '../../machine/look/popups.ts';

/** The end of the matinee also tells how many spins it had. */
export const look: Look = (theme) => ({
  scenes: {
    'slot/popups/freespins/win@.object': withStyle(
      total(
        theme,
        'machine_well_done',
        `${theme}-1`,
        row(
          { y: 72, gap: 12, size: ['own', 44] },
          text('', 'amount', { id: 'txt_freeSpins', fontSize: 38 }),
          text('machine_free_spins', 'title', { fontSize: 32 }),
        ),
      ),
      'txt_totalWin',
      'amount-coded',
    ),
  },
});
