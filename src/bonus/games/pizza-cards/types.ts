/** At its end this one offers a deluxe game. */
export const WITH_INFO_DELUXE_TYPE = 'PizzaCardsAndMore';
/** It is bought, so the player holds it as a reward. */
export const DELUXE_TYPE = 'PizzaCardsDeluxe_mfe';
/** Played for a ticket of a progress map, by edition. */
export const ticketType = { own: 'PizzaCardsTicket', quest: 'PizzaCardsTicketGlimQuest' } as const;
export const ticketTypes: readonly string[] = Object.values(ticketType);
