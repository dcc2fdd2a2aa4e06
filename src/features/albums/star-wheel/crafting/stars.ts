/** What spare cards are worth at the old albums' wheels, and by how much special ones raise the greatest win. */

import { sum } from '../../../../runtime/numbers.ts';
import { type Album, cardsOf, sparesOf } from '../../glim-cards/api.ts';
import type { CraftingWheel, CraftingWheels } from '../../glim-cards/kit/api.ts';
import { type CardPick, pickOf } from '../card-pick.ts';

/** Cards of one album of which the player has more than one. */
export function picksIn(album: Album, { cardBenefits, cardRarenessTypeMultipliers }: CraftingWheels): CardPick[] {
  return cardsOf(album)
    .filter((card) => sparesOf(card) > 0)
    .map((card) => {
      const benefit = cardBenefits.find(({ cardId }) => cardId === card.id);
      return pickOf(card, sparesOf(card), benefit?.percent, cardRarenessTypeMultipliers[card.type]);
    });
}
export const getStarsInCard = ({ cardModel, starsMultiplier }: CardPick): number => cardModel.rareness * starsMultiplier;

/** The cards that the player has picked for one wheel. */
export class CraftingSelection {
  /** Of the special cards among them, and what these add. */
  rareness = 0;
  percent = 0;

  constructor(
    private readonly wheel: Pick<CraftingWheel, 'starsCount' | 'maxWin'>,
    private readonly picks: readonly CardPick[],
  ) {}

  get stars(): number {
    return sum(this.picks.map((pick) => getStarsInCard(pick) * pick.selectedCardCount));
  }
  /** What the cards are worth that are left. */
  get availableStars(): number {
    return sum(this.picks.map((pick) => getStarsInCard(pick) * (pick.beginCardCount - pick.selectedCardCount)));
  }
  get isEnough(): boolean {
    return this.stars >= this.wheel.starsCount;
  }
  get cards(): { albumId: number; id: number; count: number }[] {
    return this.picks.flatMap(({ cardModel: { albumId, id }, selectedCardCount: count }) => (count > 0 ? { albumId, id, count } : []));
  }

  /** The rarest special cards of each album count, and of these what adds the most. */
  calcMaxWinValue(): number {
    const special = this.picks.filter(({ selectedCardCount, benefitPercent }) => selectedCardCount > 0 && benefitPercent > 0);
    const albums = [...new Set(special.map(({ cardModel }) => cardModel.albumId))].map((albumId) => {
      const own = special.filter(({ cardModel }) => cardModel.albumId === albumId);
      const rareness = Math.max(...own.map(({ cardModel }) => cardModel.rareness));
      const percent = Math.max(...own.map((pick) => (pick.cardModel.rareness === rareness ? pick.benefitPercent : 0)));
      return { rareness, percent };
    });
    this.rareness = Math.max(0, ...albums.map(({ rareness }) => rareness));
    this.percent = Math.max(0, ...albums.map(({ percent }) => percent));
    return Math.round(this.wheel.maxWin * (1 + this.percent / 100));
  }
}
