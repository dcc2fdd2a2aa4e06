import type { BonusType } from '../../runtime/server/kinds.ts';

/** Played at the bar, whatever is in them. Bonuses of other types are, too, if they hold drinks. */
export const drinkBonuses: readonly BonusType[] = ['DRINKS_ON_US', 'DRINKS_ON_US_WIN_ALL'];

interface DrinksOnUsSettings {
  readonly assetTag: string;
  /** The bar at night, where every drink wins, instead of the one on the beach. */
  readonly newDesignEnabled: boolean;
}
export const drinksOnUsSettings = (type: BonusType): DrinksOnUsSettings =>
  type === 'DRINKS_ON_US_WIN_ALL'
    ? { assetTag: 'CocktailBonusNewDesign', newDesignEnabled: true }
    : { assetTag: 'cocktail_bonus_minigame', newDesignEnabled: false };
