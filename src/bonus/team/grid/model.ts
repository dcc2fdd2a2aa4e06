import { anything, flag, int, list, num, oneOf, reader, text } from '../../../runtime/record.ts';

export const [rowCount, columnCount] = [4, 10];
export const positions = rowCount * columnCount;
export const placeOf = (position: number): { readonly row: number; readonly column: number } => ({
  row: Math.floor(position / columnCount),
  column: position % columnCount,
});
export const positionAt = (row: number, column: number): number => row * columnCount + column;

export const symbolTypes = ['COIN', 'SWORD', 'STAR', 'MULTIPLIER'] as const;
const teams = ['RED', 'BLUE'] as const;
export type Team = (typeof teams)[number];

/** Whoever is not red is the other team, whatever a server calls it. */
const team = oneOf('BLUE', 'RED');
const GridSymbol = { position: int, team, type: oneOf(...symbolTypes), value: num };
export type GridSymbol = ReturnType<typeof TeamGridState>['symbols'][number];

export const TeamGridState = reader({
  uid: text,
  roundId: int,
  gameOver: flag,
  /** After the spin of this step, before anybody attacks. */
  symbols: list(GridSymbol),
  /** Their cells turn in this step. */
  spinning: list(int),
  /** A sword takes cells of the other team, and leaves multipliers there. */
  attacks: list({ trigger: int, targets: list({ position: int, multiplier: num }) }),
  /** A star makes its neighbours worth more. */
  upgrades: list(int),
  /** In bets, for everybody in the team. */
  totals: { RED: num, BLUE: num },
  players: list({ userId: text, slotId: int, team }),
  roundsLeft: int,
  team: anything,
});
export type TeamGridState = ReturnType<typeof TeamGridState>;
