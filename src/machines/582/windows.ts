import { cellOf, type Cell, cells, keyOf, own, type Spin } from '../../machine/answer.ts';
import { persistentState } from '../../machine/kit/persistent-state.ts';
import { fieldsOf, iconsOf, type Machine } from '../../machine/machine.ts';
import { sent, storedCell } from '../../machine/wire/forms.ts';
import { list, maybe } from '../../runtime/record.ts';

/** Cowbells. The second kind is worth more. */
export const cashIcons = [12, 13] as const;
/** So many windows are closed when the whole chalet opens up. */
export const windowsNeeded = 9;
/** The attic of a chalet that nobody has visited yet. */
export const closedAtFirst: readonly string[] = ['P_0_0', 'P_4_0'];

export const inactivePositions = persistentState('inactivePositions', maybe(list(storedCell)));

const state = own('persistentState', maybe(sent));
const areOpen = (spin: Spin) =>
  spin.was === 'freeSpin' ||
  (spin.was === 'start' && state(spin) !== undefined) ||
  inactivePositions.at(spin.before, spin.baseBet)?.length === 0;
/** What an answer leaves out still holds. But free spins open all windows, and a server may leave out the empty list. */
export const keepClosed = (spin: Spin): Partial<Spin> =>
  inactivePositions.at(spin) === undefined && areOpen(spin)
    ? { part: { ...spin.part, inactivePositions: [] } }
    : inactivePositions.keep(spin);

const isAt = (key: string, { field = 0, reel, line }: Cell) => keyOf({ field, reel, line }) === key;

/** What features of the rest of the game may mark: no symbol behind a closed window, whatever field the server names. */
export const isMarkable = ({ reel, line }: Cell, spin: Spin): boolean =>
  !(inactivePositions.at(spin) ?? []).map(cellOf).some((closed) => closed.reel === reel && closed.line === line);

/** The closed windows before this answer and after it. */
export function iconsFeatures(spin: Spin) {
  const before = inactivePositions.at(spin.before, spin.baseBet) ?? closedAtFirst;
  const closed = inactivePositions.at(spin) ?? before;
  const without = (cells: readonly string[], others: readonly string[]) => cells.filter((cell) => !others.includes(cell));
  return { before, closed, closing: without(closed, before), opened: without(before, closed) };
}

/** The scatters that greet the player on this reel: those in open windows, as long as enough of them may still come. */
export function twinkleOn(spin: Spin, reelIndex: number, machine: Machine) {
  const [{ scatter }, { reels }] = [iconsOf(machine), fieldsOf(machine)[0]!];
  const landed = cells(spin, scatter).filter(({ reel }) => reel <= reelIndex);
  const { before } = iconsFeatures(spin);
  const icons = landed.filter((cell) => cell.reel === reelIndex && !before.some((key) => isAt(key, cell)));
  return { icons, reelIndex, isEnabled: icons.length > 0 && landed.length + reels - 1 - reelIndex >= 3 };
}
