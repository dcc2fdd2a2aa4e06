import type { ServerRules } from '../../machine/server/rules.ts';
import { fieldsByMode } from './machine.ts';

export const serverRules: ServerRules = {
  plays: (next, { freeSpins }) => (next === 'freeSpin' ? [1, 2, 3, 4].slice(0, fieldsByMode[freeSpins.mode]) : [0]),
};
