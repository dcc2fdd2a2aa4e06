/**
 * Signs that nobody sees, and those that turn the direction of what follows. The one that joins several emojis into one, such as
 * a family, is none of them.
 */
const unseen = /(?:[\p{Cc}\u200b\u200c\u200e\u200f\u2028-\u202e\u2060-\u2069\ufeff]|\u200d(?!\p{Extended_Pictographic}))+/gu;

/** What people have typed, as everybody can read it. */
export const readable = (text: string): string => text.replace(unseen, ' ').trim();
