/** What people have typed, without signs that nobody sees and those that turn the direction of what follows. */
export const readable = (text: string): string => text.replace(/[\p{Cc}\u200b-\u200f\u2028-\u202e\u2060-\u2069\ufeff]+/gu, ' ').trim();
