import type { PaymentPageType, TransactionSourceType, WidgetType } from '../../runtime/server/kinds.ts';

export interface Puzzle {
  readonly heroId: number;
  readonly gameType: string;
  /** Its scenes and pictures are in the package of that name. */
  readonly skinType: 'SHINY_GLIM_CITY' | 'SHINYTV' | 'CELEBRATIONS';
  /** Where more picks are sold, and what such a purchase is told to come from. */
  readonly extraPicks: PaymentPageType & TransactionSourceType;
  readonly widgetType: WidgetType;
}

/** The heroes whose game this is. */
export const puzzles: readonly Puzzle[] = [
  {
    heroId: 7,
    gameType: 'ShinyGlimCityHero',
    skinType: 'SHINY_GLIM_CITY',
    extraPicks: 'SHINY_GLIM_CITY_GAME_EXTRA_PICKS',
    widgetType: 'SHINY_GLIMCITY_MINIGAME',
  },
  {
    heroId: 8,
    gameType: 'ShinyTvHero',
    skinType: 'SHINYTV',
    extraPicks: 'SHINYTV_GAME_EXTRA_PICKS',
    widgetType: 'SHINYTV_MINIGAME',
  },
  {
    heroId: 9,
    gameType: 'ShinyCelebrationsHero',
    skinType: 'CELEBRATIONS',
    extraPicks: 'SHINY_CELEBRATIONS_GAME_EXTRA_PICKS',
    widgetType: 'SHINY_CELEBRATIONS_MINIGAME',
  },
];

export const getGameTypeByHero = (id: number): string | undefined => puzzles.find(({ heroId }) => heroId === id)?.gameType;
export const getHeroByGameType = (type: string): number | undefined => puzzles.find(({ gameType }) => gameType === type)?.heroId;

/** A game that has begun is recovered as "PUZZLE_CARDS:its id". */
export const recoveryType = 'PUZZLE_CARDS';
