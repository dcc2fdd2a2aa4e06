import type { Random } from '../../../runtime/random.ts';

export const modifications = ['DUPLICATE_BEST', 'NEW_SLICE', 'PLUS_TWO_SPINS', 'REMOVE_BAD'] as const;
export type Modification = (typeof modifications)[number];

export interface Card {
  readonly id: number;
  readonly selected: boolean;
  readonly cardValue: Modification;
}

/** The cards of one round, for the eye: the server alone knows what lies where. */
export class CardDeckHelper {
  #opened: Card[] = [];

  constructor(private readonly random: Random) {}

  /** The cards keep their places, and the values change theirs. */
  shuffleCards(cards: readonly Card[]): Card[] {
    const values = this.random.shuffle(cards.map(({ cardValue }) => cardValue));
    return cards.map((card, i) => ({ ...card, cardValue: values[i]! }));
  }

  /** All that were opened in this round. With its last pick the next round begins. */
  getOpenedCards(cards: readonly Card[], picksLeft: number): Card[] {
    this.#opened.push(...cards.filter(({ selected }) => selected));
    const opened = [...this.#opened];
    if (picksLeft === 0) this.#opened = [];
    return opened;
  }
}
