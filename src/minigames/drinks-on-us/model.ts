import { sum } from '../../runtime/numbers.ts';
import { flag, list, must, num, type Of, text } from '../../runtime/record.ts';

/** A drink as the server has mixed it. */
const Cocktail = {
  type: text,
  /** What it adds to the coins that were bought, in percent. */
  percentage: must(num),
  /** Another one is on the house. */
  hasExtraDrink: flag,
};
export type Cocktail = Of<typeof Cocktail>;

/** The info of a bonus of drinks. Where every drink wins, none is lost. */
export const DrinksOnUsBonusInfo = { wonCocktails: list(Cocktail), lostCocktails: list({ ...Cocktail, percentage: num }) };
export type DrinksOnUsBonusInfo = Of<typeof DrinksOnUsBonusInfo>;

/** Each has a glass and colours of its own. */
export const drinkLooks = ['MOJITO', 'PINA_COLADA', 'COSMOPOLITAN', 'BLUE_LAGOON'] as const;
export type DrinkLook = (typeof drinkLooks)[number];
export const lookOf = (type: string): DrinkLook => drinkLooks.find((look) => look === type) ?? 'MOJITO';

export const shakeOf = (type: string) => (type === 'PINA_COLADA' ? 'ShowAnimationPinaColada' : 'ShowAnimation1');

export const totalPercentage = (cocktails: readonly Cocktail[]): number => sum(cocktails.map(({ percentage }) => percentage));
