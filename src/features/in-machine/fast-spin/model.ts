import { byKey, flag, int, list, maybe, type Of } from '../../../runtime/record.ts';

const Switches = {
  enabled: flag,
  /** Also on machines that are not allowed. */
  forceEnabled: flag,
};
/** What the operators have set: for all machines, and by their numbers for single ones. The lists hold machines, too. */
export const FastSpinSettings = {
  ...Switches,
  machines: byKey(Switches),
  /** All, without a list. */
  allowed: maybe(list(int)),
  excluded: list(int),
};

export function fastSpinGate({ machines, allowed, excluded, ...usual }: Of<typeof FastSpinSettings>, machine: number): boolean {
  const { enabled, forceEnabled } = machines[machine] ?? usual;
  return (forceEnabled || (enabled && allowed?.includes(machine) !== false)) && !excluded.includes(machine);
}
