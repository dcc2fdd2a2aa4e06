/** The symbols that pay most in machine 454, the best first. */
export const stars = ['microphone', 'cocktail', 'heels', 'notes', 'dice'] as const;
