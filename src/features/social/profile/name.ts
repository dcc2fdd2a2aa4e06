export const maxNameLength = 18;

/** A name as it is kept: without spaces at its ends, or several in a row. */
export const tidied = (name: string): string => name.normalize('NFKC').replace(/\s+/gu, ' ').trim();

/** Invisible letters, which would let one player look like another, or accents piled on one letter. */
const isDisguised = (name: string) => /\p{Default_Ignorable_Code_Point}|\p{M}{3}/u.test(name);

/** Letters and digits of any language, with the signs that names have. Nothing that could be read as markup. */
export const isValidName = (name: string): boolean =>
  name.length <= maxNameLength && !isDisguised(name) && /^[\p{L}\p{N}][\p{L}\p{M}\p{N} .'’_-]+$/u.test(name);
