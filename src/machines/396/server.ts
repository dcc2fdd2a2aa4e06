import { kept } from '../../machine/server/kept.ts';
import { times } from '../../machine/server/reels.ts';
import type { ServerRules } from '../../machine/server/rules.ts';
import { gameFieldsProgressiveId } from './machine.ts';

const all = 5;
const fields = kept('fields', () => ({ open: 1 }));
const first = (count: number) => times(count, (field) => field);

export const serverRules: ServerRules = {
  plays: (next, state) => first(next === 'freeSpin' ? fields({ state }).open : 1),
  features: {
    fields: {
      tell: (spin) => {
        const { open } = fields(spin);
        spin.progressive(gameFieldsProgressiveId, { PROGRESS: open, PROGRESS_SIZE: all });
        if (spin.state.freeSpins.left) spin.trigger('PROGRESSIVE_FEATURE', 'GAME_FIELDS', first(open));
      },
      deals: { openField: (spin) => void (fields(spin).open = Math.min(fields(spin).open + 1, all)) },
    },
  },
};
