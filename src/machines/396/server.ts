import type { MachineState } from '../../machine/server/server-spin.ts';
import type { ServerRules } from '../../machine/server/rules.ts';

const openFields = ({ kept }: MachineState) => Number(kept['openFields'] ?? 1);

export const serverRules: ServerRules = {
  plays: (next, state) => Array.from({ length: next === 'freeSpin' ? openFields(state) : 1 }, (_, field) => field),
  features: {
    fields: {
      always: ({ own, state }) => void (own['openFields'] = openFields(state)),
      deals: { openField: ({ state }) => void (state.kept['openFields'] = Math.min(openFields(state) + 1, 5)) },
    },
  },
};
