/** The table's bets, in the order in which the server counts them. */
export const USER_SELECTION = ['player', 'tie', 'banker', 'natural'] as const;
export type BetKey = (typeof USER_SELECTION)[number];

/** What a chip brings back. */
export const baccaratPays: Readonly<Record<BetKey, number>> = { player: 2, tie: 9, banker: 1.95, natural: 2.8 };

/** How a total is called out: "vo_player_seven". */
export const CARD_NUMBERS_MAP = ['zero', 'one', 'two', 'three', 'four', 'five', 'six', 'seven', 'eight', 'nine'] as const;
