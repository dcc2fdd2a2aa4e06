/** The order of a pack: aces first, one colour after the other. */
export const suitNames = ['spade', 'heart', 'club', 'diamond'] as const;
export const rankNames = ['A', '2', '3', '4', '5', '6', '7', '8', '9', '10', 'J', 'Q', 'K'];
