/*
 * Sets short texts and compares the lines with what a reader would see: first where they break at
 * a given limit, then how words of both directions are ordered within one line. Both tables go
 * through `lines`, which sets the text on one shared setting and reads its pieces back by
 * position.
 */
import { beforeEach, expect, test } from 'vitest';
import { Setting } from './setting.ts';
import { Typefaces } from './typeface.ts';

/** Without a screen, every letter is 5 pixels wide. */
const typeface = new Typefaces().get({ font: ['Test'], size: 10, face: '#fff' }, 10);
const setting = new Setting();
// The setting outlives each case, so a limit from the table of breaks would otherwise still break
// the texts of the next table.
beforeEach(() => Object.assign(setting, { typeface, limit: Infinity, isSteady: false, content: { picture: () => undefined } }));

/** The lines as they are read from left to right. */
function lines(text: string): string[] {
  setting.set(text);
  // `placed` keeps entries of longer texts set before; only the first `count` are of this one.
  const placed = setting.placed.slice(0, setting.count);
  // Reordering changes only `x`, not the place in the array, hence the sort.
  return Array.from({ length: setting.lines }, (_, line) =>
    placed
      .filter((one) => one.line === line)
      .sort((a, b) => a.x - b.x)
      .map(({ piece }) => ('text' in piece ? piece.text : ''))
      .join('')
      .trim(),
  );
}

// With 'lose -50', the 5 would end at 35, beyond 32. The minus follows a blank, so the last break
// is before it, and it moves down too.
test.each([
  { text: 'one two three', limit: 40, gives: ['one two', 'three'], why: 'after the last word that fits' },
  { text: 'one  two', limit: 15, gives: ['one', 'two'], why: 'blanks may stand over the edge' },
  { text: 'incredible', limit: 25, gives: ['incre', 'dible'], why: 'a word that is too long is broken itself' },
  { text: 'mole-express', limit: 40, gives: ['mole-', 'express'], why: 'after the hyphen of a word' },
  { text: 'lose -50', limit: 32, gives: ['lose', '-50'], why: 'never after a minus' },
  { text: 'a\n\nb', limit: 40, gives: ['a', '', 'b'], why: 'where the text says so' },
  { text: '漢字漢字', limit: 10, gives: ['漢字', '漢字'], why: 'between ideographs' },
  { text: 'win <color=#ffd040>5,000<color=> coins', limit: 60, gives: ['win 5,000', 'coins'], why: 'tags take no room' },
  { text: 'a <b or c', limit: 99, gives: ['a <b or c'], why: 'what is no tag is text' },
])('"$text" is broken: $why', ({ text, limit, gives }) => {
  setting.limit = limit;
  expect(lines(text)).toEqual(gives);
});

test.each([
  { text: 'שלום עולם', gives: 'עולם שלום', why: 'from the right' },
  { text: 'שלום Tel Aviv 26 עולם', gives: 'עולם Tel Aviv 26 שלום', why: 'with names and numbers in their own order' },
  { text: 'Say שלום עולם now', gives: 'Say עולם שלום now', why: 'as a block in a sentence from the left' },
])('$text runs $why', ({ text, gives }) => {
  expect(lines(text)).toEqual([gives]);
});
