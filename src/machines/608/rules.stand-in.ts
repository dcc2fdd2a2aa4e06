import type { ServerRules } from '../../machine/stand-in/rules.ts';
import { needs } from './machine.ts';

export const serverRules: ServerRules = {
  features: { koala: { deals: { prediction: (spin) => spin.put(1, needs + 2) } } },
};
