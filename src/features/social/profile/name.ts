export const maxNameLength = 18;

/** A name as it is kept: without spaces at its ends, or several in a row. */
export const tidied = (name: string): string => name.replace(/\s+/gu, ' ').trim();

/** Letters and digits of any language, with the signs that names have. Nothing that could be read as markup. */
export const isValidName = (name: string): boolean => name.length <= maxNameLength && /^[\p{L}\p{N}][\p{L}\p{M}\p{N} .'’_-]+$/u.test(name);
