/** Of the pictures of ropes, snakes and the like, in units; they are stretched to the way between two cells. */
export const connectorLength = 120;
