/** How long a popup counts a win up, or one level of the greatest wins. Their fanfares are written for it. */
export const countingMs = 2400;
