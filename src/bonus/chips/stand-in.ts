/** The server's side: what a player has collected at each machine, and what features keep under a name. */

import { hears, Spun } from '../../stand-in/events.ts';
import { tell } from '../../stand-in/people.ts';
import { keeps, type Player } from '../../stand-in/player.ts';
import { refuse } from '../../stand-in/refusal.ts';
import { standIn } from '../../stand-in/stand-in.ts';
import { ChipsCollected, ChipsServer, noChips } from './server.ts';

const newMachine = () => ({ spins: 0, ...noChips });
type Held = { -readonly [K in keyof ReturnType<typeof newMachine>]: number };
const chipsByMachine = keeps('chips', (): Record<number, Held> => ({}));
export const chipsOf = (player: Player, machine: number): Held => (chipsByMachine(player)[machine] ??= newMachine());

/** So many spins tell what somebody plays for. */
const remembered = 200;
hears(Spun, (player, { kind, machine, bet }) => {
  if (kind !== 'spin') return;
  const known = chipsByMachine.peek(player)[machine];
  if (known?.spins === remembered && known.averageTotalBet === bet) return;
  const chips = chipsOf(player, machine);
  chips.spins = Math.min(chips.spins + 1, remembered);
  chips.averageTotalBet += (bet - chips.averageTotalBet) / chips.spins;
});

/** Chips that a spin for `bet` has brought: `collectChips(player, 461, { amount: 2, bet })`. */
export function collectChips(
  player: Player,
  machine: number,
  { amount = 0, additional = 0, bet }: { amount?: number; additional?: number; bet: number },
): void {
  const chips = chipsOf(player, machine);
  const [held, added] = [chips.chipsAmount + chips.additionalChips, amount + additional];
  if (added <= 0) return;
  chips.averageBet = (chips.averageBet * held + bet * added) / (held + added);
  chips.chipsAmount += amount;
  chips.additionalChips += additional;
  const { spins, ...told } = chips;
  tell(player, ChipsCollected, { machineId: machine, ...told });
}

/** A table takes them as bets. */
export function spendChips(player: Player, machine: number, amount: number): void {
  const chips = chipsOf(player, machine);
  const left = chips.chipsAmount + chips.additionalChips - amount;
  if (!Number.isInteger(amount) || amount < 1 || left < 0) refuse(409, `There are no ${amount} chips at machine ${machine}.`);
  Object.assign(chips, { chipsAmount: left, additionalChips: 0 });
}

type Value = number | Readonly<Record<string, number>>;
type Read = (player: Player, machine: number | undefined) => Value | undefined;
const named = new Map<string, Read>();
/** What others can ask for by a name: `names('ROOM_PRIZE_POOL', (player, machine) => poolAt(machine))`. */
export const names = (name: string, read: Read): void => void named.set(name, read);

const asTexts = (value: Value) =>
  typeof value === 'number' ? String(value) : Object.fromEntries(Object.entries(value).map(([key, each]) => [key, String(each)]));

export const chipsStandIn = standIn(ChipsServer, {
  getState(player, { machineId }) {
    const { spins, ...chips } = chipsOf(player, machineId);
    return chips;
  },
  getRawDataByNativeName(player, { names, machineId }) {
    const known = names.flatMap((name) => {
      const value = named.get(name)?.(player, machineId);
      return value === undefined ? [] : [[name, asTexts(value)] as const];
    });
    return known.length > 0 ? { data: Object.fromEntries(known) } : undefined;
  },
});
