import { type Color, colorOf } from '../nodes/values.ts';

/** A stretch of text in one colour, or a picture that stands in the line. */
export type Run = { readonly text: string; readonly color?: Color } | { readonly picture: string };

const tag = /<color=(#(?:[\da-f]{3}|(?:[\da-f]{2}){3,4}))?>|<picture=([^>]*)>/gi;

/**
 * `'You win <picture=ui/coin> <color=#ffd040>5,000<color=> coins'`: colours last until the next one, an empty one is that
 * of the style. What is no such tag is text.
 */
export function runsOf(text: string): Run[] {
  const runs: Run[] = [];
  let color: Color | undefined;
  let from = 0;
  const add = (to: number) => {
    if (to > from) runs.push({ text: text.slice(from, to), ...(color !== undefined && { color }) });
  };
  for (const { 0: whole, 1: value, 2: picture, index } of text.matchAll(tag)) {
    add(index);
    from = index + whole.length;
    if (picture !== undefined) runs.push({ picture });
    else color = value ? colorOf(value) : undefined;
  }
  add(text.length);
  return runs;
}

/** Line breaks, and signs that turn the direction of all that follows, would reach beyond what somebody has typed. */
// oxlint-disable-next-line no-control-regex -- these are meant
const disturbing = /[\u0000-\u001f\u007f-\u009f\u2028-\u202e\u2066-\u2069]+/gu;
/** What people have typed, such as a name, in a line that it shares with others. */
export const inOneLine = (typed: string): string => typed.replace(disturbing, ' ').trim();

/** The same for a place within a text that may have tags of its own. Alone in a text node, `asTyped` does it. */
export const escapeMarkup = (typed: string): string => inOneLine(typed).replace(/<(?=(color|picture)=)/gi, '‹');
