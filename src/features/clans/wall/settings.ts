import { int, or, text } from '../../../runtime/record.ts';
import { config } from '../../../runtime/settings.ts';

export const WallSettings = config({
  /** The longest message that a member may send. */
  WALL_MAX_MESSAGE_LENGHT_CHAR: or(int, 140),
  /** So many messages are asked for at once. */
  WALL_DEFAULT_MESSAGES_GETTING_COUNT: or(int, 50),
  /** So many the wall keeps while the player reads the newest ones. */
  WALL_MAX_MESSAGES_COUNT: or(int, 100),
  /** The dynamic asset with the wall's own texts. */
  WALL_MAIN_ASSET_ID: text,
  /** The one with icons and captions of what challenges and bonuses bring. */
  CLAN_CHALLENGES_DYNAMIC_SKUS_ASSET_ID: text,
});

/** Each run of letters and signs that a message must not hold: all but ASCII. */
const allowedSymbols = /[^a-zA-Z\s\d\x21-\x2f\x3a-\x40\x5b-\x60\x7b-\x7e]+/g;

/** What keyboards write by themselves, and letters that fall apart into two. */
const plain: Readonly<Record<string, string>> = {
  '\u2018': "'",
  '\u2019': "'",
  '\u201c': '"',
  '\u201d': '"',
  '\u201e': '"',
  '\u2013': '-',
  '\u2014': '-',
  ß: 'ss',
  ä: 'ae',
  ö: 'oe',
  ü: 'ue',
  Ä: 'Ae',
  Ö: 'Oe',
  Ü: 'Ue',
};

/** The text in the signs of the wall: "Café für dich…" becomes "Cafe fuer dich...". What has no such form is left out. */
export const inAllowedSymbols = (text: string): string =>
  text
    .normalize('NFC')
    .replace(/[\u2013\u2014\u2018-\u201e\u00c4\u00d6\u00dc\u00df\u00e4\u00f6\u00fc]/g, (letter) => plain[letter] ?? '')
    .normalize('NFKD')
    .replace(allowedSymbols, '')
    .replace(/\s/g, ' ');
