import { int, list, num, oneOf, reader } from '../../../runtime/record.ts';
import type { Of } from '../../../runtime/record.ts';
import { modifications } from './cards.ts';

const Sector = { kind: oneOf('MULTIPLIER', 'SPINS', 'EMPTY'), value: num };
export type Sector = Of<typeof Sector>;
const Card = { id: int, cardValue: oneOf(...modifications) };

export const readHomework = reader({
  seed: num,
  /** Cards to open in round 0, spins after that. */
  picksLeft: int,
  gameRound: int,
  simpleValues: { winMultiplier: num },
  sectors: list(Sector),
  /** All kinds that lie on the table, in no order that tells anything. */
  deck: list(Card),
  /** What was opened, and in the end all. */
  cards: list(Card),
  changes: list({ modification: oneOf(...modifications), animationIndex: int }),
  /** Where the wheel has stopped, or -1. */
  stopped: int,
});
export type Homework = ReturnType<typeof readHomework>;

/** As it stands on the wheel. */
export const written = ({ kind, value }: Sector): string => (kind === 'EMPTY' ? '' : kind === 'SPINS' ? `+${value}` : `x${value}`);
