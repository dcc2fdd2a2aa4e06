import { flag, int, list, type Of } from '../../../runtime/record.ts';

/** What the operators have set; the lists hold machines. */
export const FastSpinSettings = { enabled: flag, allowed: list(int), forceEnabled: list(int), excluded: list(int) };

export const fastSpinGate = ({ enabled, allowed, forceEnabled, excluded }: Of<typeof FastSpinSettings>, machine: number): boolean =>
  (forceEnabled.includes(machine) || (enabled && allowed.includes(machine))) && !excluded.includes(machine);
