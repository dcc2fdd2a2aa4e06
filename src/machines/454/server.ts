import { presents } from '../../bonus/games/presents/stand-in.ts';
import type { ServerSpin } from '../../machine/server/server-spin.ts';
import type { ServerRules } from '../../machine/server/rules.ts';

function invoke(spin: ServerSpin): void {
  spin.winFreeSpins(3);
  spin.trigger('INVOKER', 'FREE_SPINS', [3]);
}

export const serverRules: ServerRules = {
  bonusGames: [presents],
  features: {
    invoker: {
      always: (spin) => spin.kind === 'freeSpin' && spin.random.chance(0.02) && invoke(spin),
      deals: { invoker: invoke },
    },
  },
};
