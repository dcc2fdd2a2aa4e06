import type { Modification } from './cards.ts';
import type { Sector } from './model.ts';

export const times = (value: number): Sector => ({ kind: 'MULTIPLIER', value });
export const empty: Sector = { kind: 'EMPTY', value: 0 };

const worthOf = ({ kind, value }: Sector) => (kind === 'MULTIPLIER' ? value : Infinity);

/** Puts what the card brings in place of a free sector, or else of the worst, and answers which one has changed. */
export function modify(sectors: Sector[], card: Modification, newSlice: number): number {
  const worst = sectors.reduce((least, sector, i) => (worthOf(sector) < worthOf(sectors[least]!) ? i : least), 0);
  const free = sectors.findIndex(({ kind }) => kind === 'EMPTY');
  const place = card === 'REMOVE_BAD' || free < 0 ? worst : free;
  sectors[place] = {
    DUPLICATE_BEST: times(Math.max(...sectors.map(({ kind, value }) => (kind === 'MULTIPLIER' ? value : 0)))),
    NEW_SLICE: times(newSlice),
    PLUS_TWO_SPINS: { kind: 'SPINS', value: 2 } as const,
    REMOVE_BAD: empty,
  }[card];
  return place;
}
