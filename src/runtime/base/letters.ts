/**
 * Kinds of letters, for between the square brackets of a pattern with the flag `u`. Script engines without tables of letters
 * can't even read a script with `\p{…}` in a pattern. There the ranges serve, which know the letters that most names have.
 */

function hasTables(): boolean {
  try {
    return Boolean(new RegExp('\\p{L}', 'u'));
  } catch {
    return false;
  }
}
const tables = hasTables();

export const letters = tables
  ? '\\p{L}'
  : 'A-Za-zªµºÀ-ÖØ-öø-ˁͰ-ͽͿ-ҁҊ-֏א-ת\u0620-\u064a\u0900-\u1fff\u2c00-\u2dff\u3005-\ud7ff\uf900-\ufdff';
export const latinLetters = tables ? '\\p{Script=Latin}' : 'A-Za-zªºÀ-ÖØ-öø-ʸḀ-ỿ';
export const digits = tables ? '\\p{N}' : '0-9²³¹¼-¾٠-٩';
/** Accents and vowels that belong to the letter before. */
export const marks = tables
  ? '\\p{M}'
  : '\u0300-\u036f\u0483-\u0489\u0591-\u05bd\u064b-\u065f\u1ab0-\u1aff\u1dc0-\u1dff\u20d0-\u20ff\ufe00-\ufe0f\ufe20-\ufe2f';
/** Letters that nobody sees. */
export const invisible = tables
  ? '\\p{Default_Ignorable_Code_Point}'
  : '\u00ad\u034f\u061c\u115f\u1160\u17b4\u17b5\u180b-\u180f\u200b-\u200f\u202a-\u202e\u2060-\u206f\u3164\ufe00-\ufe0f\ufeff\uffa0\ufff0-\ufff8\u{e0000}-\u{e0fff}';
/** Two of them are a flag. */
export const regions = '\u{1f1e6}-\u{1f1ff}';
export const skinTones = '\u{1f3fb}-\u{1f3ff}';
