import { clamp } from '../../../runtime/numbers.ts';
import { Signal } from '../../../runtime/signal.ts';

interface SelectableCard {
  /** Copies that the player holds and has not selected. */
  count: number;
  readonly isPuzzleCard: boolean;
  readonly isV2Card: boolean;
  readonly isGold: boolean;
}

/** A card of which the player picks copies to give up. One copy always stays theirs. */
export class CardSelectionItemModel<Card extends SelectableCard = SelectableCard> {
  readonly plusCardEvent = new Signal<this>();
  readonly minusCardEvent = new Signal<this>();
  readonly beginCardCount: number;
  selectedCardCount = 0;

  constructor(
    readonly cardModel: Card,
    readonly benefitPercent: number,
    readonly starsMultiplier: number,
  ) {
    this.beginCardCount = cardModel.count - 1;
  }

  /** Which view shows it. */
  get kind(): 'puzzle' | 'v2' | 'plain' {
    return this.cardModel.isPuzzleCard ? 'puzzle' : this.cardModel.isV2Card ? 'v2' : 'plain';
  }
  get multiplierText(): string {
    return this.starsMultiplier > 1 ? `X${this.starsMultiplier}` : '';
  }
  get hasGoldIndication(): boolean {
    return this.cardModel.isGold && this.benefitPercent > 0;
  }

  addCard(): void {
    if (this.selectedCardCount < this.beginCardCount) this.#select(1, this.plusCardEvent);
  }
  subtractCard(): void {
    if (this.selectedCardCount > 0) this.#select(-1, this.minusCardEvent);
  }

  /** Exactly so many, as far as the player has them. For changes of many cards at once, which are told as one. */
  select(copies: number): void {
    const change = clamp(copies, 0, this.beginCardCount) - this.selectedCardCount;
    this.selectedCardCount += change;
    this.cardModel.count -= change;
  }

  #select(change: number, told: Signal<this>): void {
    this.select(this.selectedCardCount + change);
    told.emit(this);
  }
}
