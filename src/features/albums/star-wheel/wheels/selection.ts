/** Which cards the player gives for the wheels, and how far their stars reach. */

import { sum, wayAlong } from '../../../../runtime/numbers.ts';
import type { CardPick } from '../card-pick.ts';
import { amountOf, type OfferedCard, type Price, type WosGameState } from './game.ts';
import type { Bet, PriceType } from './server.ts';

/** An offered card with what the player has picked of it. */
export interface OfferedPick {
  readonly id: number;
  readonly offer: OfferedCard;
  readonly pick: CardPick;
}
export interface OfferedSet {
  readonly id: number;
  readonly name: string;
  readonly cards: readonly OfferedPick[];
}

export class CardsSelection {
  /** It is still the server's pick, untouched. */
  #isChosenForMe = false;
  readonly #picks: readonly OfferedPick[];
  readonly #balance: readonly Price[];
  /** Copies in the server's pick. Cards that no album has are not among ours. */
  readonly #chosenForMe: number;
  /** Of the three wheels, from the cheapest on. */
  readonly wheels: WosGameState['wheels'];
  readonly specialWheel: WosGameState['wheels'][number] | undefined;

  constructor(
    sets: readonly OfferedSet[],
    { balance, wheels, cards = [] }: Pick<WosGameState, 'balance' | 'wheels'> & Partial<Pick<WosGameState, 'cards'>>,
  ) {
    this.#chosenForMe = sum(cards.map(({ chooseForMeAmount }) => chooseForMeAmount));
    this.#picks = sets.flatMap(({ cards }) => cards);
    this.#balance = balance;
    this.wheels = wheels.filter(({ priceType }) => priceType === 'REGULAR').toSorted((a, b) => a.price - b.price);
    this.specialWheel = wheels.find(({ priceType }) => priceType === 'SPECIAL');
  }

  get stars(): number {
    return this.#worth('REGULAR');
  }
  get superStars(): number {
    return this.#worth('SPECIAL');
  }
  #worth(type: PriceType): number {
    return sum(this.#picks.map(({ offer, pick }) => amountOf(offer.price, type) * pick.selectedCardCount));
  }
  get isEmpty(): boolean {
    return this.#picks.every(({ pick }) => pick.selectedCardCount === 0);
  }
  get hasServersPick(): boolean {
    return this.#picks.some(({ offer }) => offer.chooseForMeAmount > 0);
  }

  /** With what the last game has left. */
  get totalStars(): number {
    return this.stars + amountOf(this.#balance, 'REGULAR');
  }
  get totalSuperStars(): number {
    return this.superStars + amountOf(this.#balance, 'SPECIAL');
  }
  get targetSuperStars(): number {
    return this.specialWheel?.price ?? 0;
  }
  get specialWheelActive(): boolean {
    return this.specialWheel !== undefined && this.totalSuperStars >= this.specialWheel.price;
  }
  /** Below 0: none yet. */
  get currentWheelIndex(): number {
    return this.wheels.findLastIndex(({ price }) => this.totalStars >= price);
  }
  get canGoSpin(): boolean {
    return !this.isEmpty && (this.currentWheelIndex >= 0 || this.specialWheelActive);
  }
  /** From 0 to 1. */
  get progress(): number {
    return wayAlong(this.totalStars, this.wheels, ({ price }) => price);
  }

  touch(): void {
    this.#isChosenForMe = false;
  }
  /** The server's own pick, in place of the player's. */
  chooseForMe(): void {
    for (const { offer, pick } of this.#picks) pick.select(offer.chooseForMeAmount);
    this.#isChosenForMe = sum(this.#picks.map(({ pick }) => pick.selectedCardCount)) >= this.#chosenForMe;
  }
  deselectAll(): void {
    for (const { pick } of this.#picks) pick.select(0);
    this.touch();
  }

  buildSelectionResult(): Pick<Bet, 'cards' | 'cardsAmount' | 'wheelIds' | 'chooseForMe'> {
    const picked = this.#picks.filter(({ pick }) => pick.selectedCardCount > 0);
    const wheel = this.wheels[this.currentWheelIndex];
    return {
      cards: picked.map(({ id }) => id),
      cardsAmount: picked.map(({ pick }) => pick.selectedCardCount),
      wheelIds: [...(wheel ? [wheel.id] : []), ...(this.specialWheelActive ? [this.specialWheel!.id] : [])],
      chooseForMe: this.#isChosenForMe,
    };
  }
}

const stride = 0.05;
/** The values that the bar shows on its way. */
export function barSteps(from: number, to: number): number[] {
  const steps: number[] = [];
  for (let at = from; Math.abs(to - at) > 0.0001; steps.push(at)) at = Math.abs(to - at) <= stride ? to : at + Math.sign(to - at) * stride;
  return steps;
}

/** Each added card sounds a little higher, and after the third from the beginning. */
export function cardsSelectionSounds(): () => 'FIRST' | 'SECOND' | 'THIRD' {
  const queue = ['FIRST', 'SECOND', 'THIRD'] as const;
  let played = 0;
  return () => queue[played++ % queue.length]!;
}
