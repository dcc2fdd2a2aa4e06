/** Small signs on a card that tell what is special about it. They share this list with the scenes and the pictures. */
export const marks = ['limited', 'possibleShiny', 'clan', 'innerCircle', 'fusion', 'dash', 'clanBadge'] as const;
export type Mark = (typeof marks)[number];
