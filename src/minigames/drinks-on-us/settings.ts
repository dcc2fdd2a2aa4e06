import type { BonusType } from '../../runtime/server/kinds.ts';

/** Bonuses that are played at the bar. */
export const drinkBonuses = ['DRINKS_ON_US', 'DRINKS_ON_US_WIN_ALL'] as const satisfies readonly BonusType[];

interface DrinksOnUsSettings {
  readonly assetTag: string;
  /** The bar at night, where every drink wins, instead of the one on the beach. */
  readonly newDesignEnabled: boolean;
}
export const drinksOnUsSettings = (type: BonusType): DrinksOnUsSettings =>
  type === 'DRINKS_ON_US_WIN_ALL'
    ? { assetTag: 'CocktailBonusNewDesign', newDesignEnabled: true }
    : { assetTag: 'cocktail_bonus_minigame', newDesignEnabled: false };
