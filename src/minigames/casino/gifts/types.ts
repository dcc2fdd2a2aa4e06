/** One-click games that the house gives to those who have played their last chip. */
export const giftTypes = {
  /** The win of the table, a few times. */
  multiplierWheel: 'multiplier-wheel',
  /** Coins for those who have won nothing. */
  colorWheel: 'sector-color-wheel',
  /** Few free spins that pay much, or many that pay less. */
  freeSpinsMode: 'free-spins-mode',
  /** Free spins from one of three cards. */
  freeSpinsPicker: 'time-cash-free-spins-picker',
} as const;

/** Sectors of both wheels. */
export const sectors = 8;
/** So many choices have room side by side. */
export const mostCards = 6;
