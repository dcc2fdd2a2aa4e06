import type { TextStyles } from '../src/engine/content/package.ts';
import type { TextStyle } from '../src/engine/text/style.ts';
import { type Colour, COLOURS, darker, INK } from './draw/colours.ts';
import { GOLD } from './draw/letters.ts';
import { type FontFamily, fontsOf } from './fonts.ts';

const gold = GOLD.map((stop) => (typeof stop === 'string' ? stop : ([stop[0], stop[1]] as const)));

/** Lilita One with a dark outline: titles, numbers and buttons. */
const display = (
  face: TextStyle['face'],
  size: number,
  { line = INK, width = 0.14, drop = true, ...more }: { line?: string; width?: number; drop?: boolean } & Partial<TextStyle> = {},
): TextStyle => ({
  font: fontsOf('Lilita One'),
  size,
  face,
  lit: true,
  outline: { color: line, width },
  ...(drop && { shadow: { color: line, opacity: 0.55, y: 0.06 + width / 4 } }),
  ...more,
});
/** Nunito without an outline: captions in its heaviest weight, sentences in a lighter one. */
const plain = (font: FontFamily, size: number, face = '#ffffff', shade = true): TextStyle => ({
  font: fontsOf(font),
  size,
  face,
  ...(shade && { shadow: { color: '#0a0216', opacity: 0.55, y: 0.07 } }),
});
const onButton = (colour: Colour) => display(['#ffffff', '#fffbe0'], 34, { line: darker(COLOURS[colour][3], 0.25), width: 0.16 });

/** Every text of the game is in one of these. */
export const styles: TextStyles = {
  title: display(['#ffffff', '#fff4b8', '#ffd24a'], 54),
  /** In the bar of a tool's window. */
  'title-blue': display('#ffffff', 42, { line: '#10205e', width: 0.19 }),
  /** Large words that stand free, with a rim of light. */
  shout: display(gold, 120, { width: 0.16, rim: { color: '#fff3d8', width: 0.3 } }),
  /** Coins. */
  amount: display(gold, 34),
  /** Coins where the comma is written as "a". */
  'amount-coded': { ...display(gold, 34), signs: { a: ',' } },
  /** Coins in a field: nothing lies beneath but its own dark ground. */
  number: display(gold, 32, { width: 0.12, drop: false }),
  /** Names of machines on their tiles. */
  tile: { ...display(['#ffffff', '#fff2b4', '#ffd048'], 26, { width: 0.23 }), lineHeight: 1.02 },
  label: display('#ffffff', 28),
  'label-small': display('#ffffff', 22, { width: 0.2, drop: false }),
  /** One or two short words on a burst. */
  'label-burst': { ...display('#ffffff', 19, { width: 0.22, drop: false }), lineHeight: 0.92 },
  button: onButton('green'),
  'button-gold': onButton('gold'),
  'button-blue': onButton('blue'),
  'button-red': onButton('red'),
  badge: { font: fontsOf('Lilita One'), size: 21, face: '#ffffff' },
  caption: plain('Nunito 900', 22),
  body: plain('Nunito 800', 22),
  small: plain('Nunito 800', 22, '#e4d4ff'),
  /** On gold and on paper. */
  'caption-dark': plain('Nunito 900', 22, '#4a1c00', false),
  /** What people say, in bubbles. */
  'name-dark': plain('Nunito 900', 22, '#7a34d8', false),
  'body-dark': plain('Nunito 800', 22, '#2a0e4e', false),
};
