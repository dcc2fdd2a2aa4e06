export const jackpots = ['grand', 'major', 'minor', 'mini'] as const;
/** Calls of what lives on the large boards. */
export const boardVoices = 3;

/** The package with their popups, which all boards share. */
export const jackpotPopupTag = 'BonusJackpots';
export const jackpotPopupId = (jackpot: number): string => `${jackpotPopupTag}_${jackpot}`;
export const jackpotPopupPath = (jackpot: number): string => `${jackpotPopupTag}/win/scene@_${jackpot}.object`;
