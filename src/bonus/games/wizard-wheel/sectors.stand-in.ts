import type { Random } from '../../../runtime/random.ts';
import type { Modification } from './cards.ts';
import type { Sector } from './model.ts';

const times = (value: number): Sector => ({ kind: 'MULTIPLIER', value });
const empty: Sector = { kind: 'EMPTY', value: 0 };

/** Before any card; `better` multiplies them all. */
export const freshSectors = (better = 1): Sector[] =>
  [10, 1, 3, 0, 2, 5, 0, 1, 4, 0].map((value) => (value ? times(value * better) : empty));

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

interface Wheel {
  readonly sectors: readonly Sector[];
  spinsLeft: number;
  total: number;
}

/** One spin brings what it stops at. An empty sector is a gap, where the wheel never rests. Answers the sector. */
export function turnWheel(wheel: Wheel, random: Random): number {
  const { sectors } = wheel;
  const stop = random.pick([...sectors.keys()].filter((i) => sectors[i]!.kind !== 'EMPTY'))!;
  const { kind, value } = sectors[stop]!;
  wheel.spinsLeft--;
  if (kind === 'SPINS') wheel.spinsLeft += value;
  else wheel.total += value;
  return stop;
}

interface CardTable {
  readonly cards: readonly Modification[];
  /** How many of them are opened before the wheel turns, and which were. */
  readonly picks: number;
  readonly opened: readonly number[];
  readonly sectors: readonly Sector[];
  readonly spinsLeft: number;
  readonly total: number;
  /** The sector that the last card has changed, or at which the wheel has stopped. */
  readonly last: number;
  readonly wasSpin: boolean;
}

/** Of a closed card nothing is told before the last one has been opened. */
export function tellCardWheel({ cards, picks, opened, sectors, spinsLeft, total, last, wasSpin }: CardTable, bet: number, choice?: number) {
  const ids = [...cards.keys()];
  const itemOf = (itemId: number) => ({ itemId, info: { feature: cards[itemId], selected: opened.includes(itemId) } });
  const isPicking = opened.length < picks;
  const wasCard = choice !== undefined && !wasSpin;
  // The answer to the last card still belongs to the round of cards.
  const isCardRound = isPicking || wasCard;
  const rest = isPicking ? [] : ids.filter((id) => !opened.includes(id));
  return {
    items: ids.map((itemId) => (opened.includes(itemId) ? itemOf(itemId) : { itemId })),
    selectedItems: wasCard ? [choice, ...rest].map(itemOf) : [],
    combinations: sectors.map(({ kind, value }, combinationId) => ({
      combinationId,
      complete: choice !== undefined && combinationId === last,
      rewards: kind === 'EMPTY' ? [] : [{ type: kind === 'MULTIPLIER' ? 'COINS_MULTIPLIER' : kind, value }],
    })),
    info: {
      seed: bet,
      picksLeft: isCardRound ? picks - opened.length : spinsLeft,
      gameRound: isCardRound ? 0 : 1,
      simpleValues: { winMultiplier: total },
    },
  };
}
