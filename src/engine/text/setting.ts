import { letters } from '../../runtime/base/letters.ts';
import { type Color, WHITE } from '../nodes/values.ts';
import type { Picture } from '../render/texture.ts';
import type { TextDetails } from './details.ts';
import { runsOf } from './markup.ts';

/** What can stand in a line: a letter, a word or a picture. Lengths are pixels. */
export interface Piece {
  /** What it says, unless it is a picture or an artist has drawn it. */
  readonly text?: string;
  readonly advance: number;
  readonly isBlank: boolean;
  readonly isFigure: boolean;
  /** A line may end after it, though it is no blank. */
  readonly isIdeograph: boolean;
  /** After a letter, a line may end with it. */
  readonly isHyphen: boolean;
  /** Read to the right (1), to the left (-1), or as its neighbours are (0). */
  readonly way: number;
  /** How much nearer (below 0) the next one stands than the widths of the two would have it. */
  kerning(next: Piece): number;
  /** From below. The last one lies in the topmost layer of the text and takes the text's colours. */
  readonly pictures: readonly Picture[];
  /** Pixels for one unit of its pictures, and where they begin above the line. */
  readonly scale: number;
  readonly top: number;
}

const letter = new RegExp(`[${letters}]`, 'u');

/** What a letter or word is in a line, by its script. */
export const traitsOf = (text: string): Pick<Piece, 'isBlank' | 'isFigure' | 'isIdeograph' | 'isHyphen' | 'way'> => ({
  isBlank: text.trim() === '',
  isFigure: /^\d$/.test(text),
  isIdeograph: /^[\u2e80-\u9fff\uac00-\ud7a3]/.test(text),
  isHyphen: text === '-',
  way: /[\u0590-\u08ff\ufb1d-\ufdff\ufe70-\ufefc]/.test(text) ? -1 : letter.test(text) ? 1 : 0,
});

/** The letters of one font at one size. Lengths are pixels. */
export interface Face {
  /** Not of letters that an artist has drawn. */
  readonly size?: number;
  readonly capitals: number;
  /** Added between letters, and the way from line to line. */
  readonly spacing: number;
  readonly leading: number;
  /** The room of each figure in a number that runs. */
  readonly figure: number;
  /** How many pictures each letter has, one above the other. */
  readonly layers: number;
  glyph(text: string): Piece;
}

interface Placed {
  piece: Piece;
  color: Color;
  line: number;
  /** From the left end of its line, or after `align` in the box; and how much of the line it takes. */
  x: number;
  room: number;
  /** Where its line lies in the box. */
  y: number;
}

/** Pixels on each side of a figure in its room, once its number runs: behind a narrow 1 all of them would look like a blank. */
export const besideFigure = ({ figure }: Face, { isFigure, advance }: Piece): number => (isFigure ? Math.round((figure - advance) / 2) : 0);

const widthOf = ({ pictures, scale, advance }: Piece) => (pictures.at(-1)?.size[0] ?? 0) * scale || advance;

/** Scripts whose letters take their form from the neighbours, and signs of several parts: their words are drawn whole. */
const joined = /[\u0590-\u109f\u1100-\u1dff\u2c00-\u2e7f\ud7a4-\uf8ff\ufb00-\ufe2f\ufe50-\ufeff]|\ud83c|\ud83d|\ud83e/;
// Phones have no `Intl`.
const segmenter = globalThis.Intl?.Segmenter && new Intl.Segmenter(undefined, { granularity: 'word' });
const wordsIn = (text: string): readonly string[] =>
  segmenter ? Array.from(segmenter.segment(text), ({ segment }) => segment) : (text.match(/\s|\S+/g) ?? []);
/** What is drawn as one: single letters, or where their script needs it and no artist has drawn them, words. */
function unitsOf(text: string, { size }: Face): string | readonly string[] {
  if (!joined.test(text)) return text;
  return size === undefined ? [...text] : wordsIn(text).flatMap((word) => (joined.test(word) ? word : [...word]));
}

/**
 * Sets a text in lines. All texts share one setting, since they are set when they are painted and the result is not kept:
 * a number that changes in every frame leaves nothing to clean up.
 */
export class Setting {
  typeface!: Face;
  /** Lines that would get longer are broken. */
  limit = Infinity;
  /** A word that is longer than a line stands over instead of being broken. */
  keepsWords = false;
  /** Gives every figure the same room: with widths of their own, a number that runs would tremble. */
  isSteady = false;
  /** Finds the pictures that texts name. */
  content!: { picture(name: string): Picture | undefined };

  /** Only the first `count` belong to this text. */
  readonly placed: Placed[] = [];
  count = 0;
  lines = 0;
  /** Of each line, without the blanks at its end. */
  readonly #widths: number[] = [];
  width = 0;
  /** Where the last line ends, with its blanks. */
  end = 0;
  #pen = 0;
  #lineStart = 0;
  /** Where the line may be broken: before this one. */
  #break = 0;
  #way = 0;
  #isMixed = false;
  #spacing = 0;
  #leading = 0;
  #useKerning = true;
  #useAdvance = true;
  #breaksAnywhere = false;
  /** By line: whether it ends only because it would get too long. */
  readonly #isBroken: boolean[] = [];

  /** `unit` is how many units of the details a pixel has. */
  set(text: string, markup = true, details?: TextDetails, unit = 1): void {
    this.#spacing = this.typeface.spacing + (details?.letterSpacing ?? 0) / unit;
    this.#leading = this.typeface.leading + (details?.lineSpacing ?? 0) / unit;
    this.#useKerning = !this.isSteady && details?.useKerning !== false;
    this.#useAdvance = details?.useAdvance !== false;
    this.#breaksAnywhere = details?.tokenizer === 'letters';
    this.count = this.#pen = this.#lineStart = this.#break = this.width = this.lines = this.#way = 0;
    this.#isMixed = false;
    if (markup && text.includes('<')) {
      for (const run of runsOf(text))
        if ('text' in run) this.#add(run.text, run.color ?? WHITE);
        else this.#put(this.#inline(run.picture), WHITE);
    } else this.#add(text, WHITE);
    this.end = this.#pen;
    this.#endLine(this.count);
  }

  get height(): number {
    return (this.lines - 1) * this.#leading + this.typeface.leading;
  }

  /** Puts the lines where they belong in a box: 0 is left or top, 1 right or bottom. */
  align(alignX: number, alignY: number, width: number, height: number): void {
    const { leading, capitals } = this.typeface;
    const top = alignY * (height - this.height) + (leading + capitals) / 2;
    for (let i = 0; i < this.count; i++) {
      const placed = this.placed[i]!;
      placed.x += alignX * (width - this.#widths[placed.line]!);
      placed.y = top + placed.line * this.#leading;
    }
  }

  /** Before `align`: widens the blanks until the lines that were broken are that long. */
  justify(width: number): void {
    for (let line = 0; line < this.lines; line++) {
      const letters = this.placed.slice(0, this.count).filter((placed) => placed.line === line && placed.x < this.#widths[line]!);
      const blanks = letters.filter(({ piece }) => piece.isBlank).map(({ x }) => x);
      if (!this.#isBroken[line] || blanks.length === 0) continue;
      for (const letter of letters) letter.x += (blanks.filter((x) => x < letter.x).length * (width - this.#widths[line]!)) / blanks.length;
      this.#widths[line] = width;
    }
  }
  /** Before `align`: moves the lines apart until they are that high. */
  spread(height: number): void {
    if (this.lines > 1 && height > this.height) this.#leading = (height - this.typeface.leading) / (this.lines - 1);
  }

  #add(text: string, color: Color): void {
    const units = unitsOf(text, this.typeface);
    for (let i = 0; i < units.length; i++) {
      const unit = units[i]!;
      if (unit === '\n') this.#endLine(this.count);
      else this.#put(this.typeface.glyph(unit), color);
    }
  }

  /** A picture a little higher than the capitals, its middle on theirs. */
  #inline(name: string): Piece | undefined {
    const picture = this.content.picture(name);
    if (!picture) return undefined;
    const { capitals } = this.typeface;
    const height = capitals * 1.4;
    const scale = height / picture.size[1];
    return {
      isBlank: false,
      isFigure: false,
      isIdeograph: true,
      isHyphen: false,
      way: 0,
      kerning: () => 0,
      pictures: [picture],
      advance: picture.size[0] * scale,
      scale,
      top: -(capitals + height) / 2,
    };
  }

  #put(piece: Piece | undefined, color: Color): void {
    if (!piece) return;
    this.#way ||= piece.way;
    this.#isMixed ||= piece.way < 0;
    if (this.count > this.#lineStart) {
      this.#pen += this.#spacing + (this.#useKerning ? this.placed[this.count - 1]!.piece.kerning(piece) : 0);
      if (this.#pen + piece.advance > this.limit && !piece.isBlank) this.#breakLine();
    }
    const room = this.isSteady && piece.isFigure ? this.typeface.figure : this.#useAdvance ? piece.advance : widthOf(piece);
    const inset = this.isSteady ? besideFigure(this.typeface, piece) : 0;
    const placed = (this.placed[this.count] ??= { piece, color, line: 0, x: 0, room, y: 0 });
    placed.piece = piece;
    placed.color = color;
    placed.line = this.lines;
    placed.x = this.#pen + inset;
    placed.room = room - inset;
    this.#pen += room;
    this.count++;
    const endsPart = piece.isHyphen && this.count - 1 > this.#lineStart && this.placed[this.count - 2]!.piece.way !== 0;
    if (piece.isBlank || piece.isIdeograph || endsPart || this.#breaksAnywhere) this.#break = this.count;
  }

  /** After the last word that fits; a word as long as the line is broken itself. */
  #breakLine(): void {
    const hasWord = this.#break > this.#lineStart;
    if (!hasWord && this.keepsWords) return;
    const next = hasWord ? this.#break : this.count;
    const shift = next < this.count ? this.placed[next]!.x : this.#pen;
    const pen = this.#pen - shift;
    this.#endLine(next);
    this.#isBroken[this.lines - 1] = true;
    for (let i = next; i < this.count; i++) {
      this.placed[i]!.x -= shift;
      this.placed[i]!.line++;
    }
    this.#pen = pen;
  }

  #endLine(end: number): void {
    let last = end - 1;
    while (last >= this.#lineStart && this.placed[last]!.piece.isBlank) last--;
    const width = last < this.#lineStart ? 0 : this.placed[last]!.x + this.placed[last]!.room;
    this.#isBroken[this.lines] = false;
    this.#widths[this.lines++] = width;
    this.width = Math.max(this.width, width);
    if (this.#isMixed) this.#order(this.#lineStart, last);
    this.#lineStart = this.#break = end;
    this.#pen = 0;
  }

  /** Words run the way in which the text's first word is read. Those of the other way run theirs, as a block of their own. */
  #order(first: number, last: number): void {
    const main = this.#way;
    const wayOf = (i: number) => this.placed[i]!.piece.way || (main < 0 && this.placed[i]!.piece.isFigure ? 1 : 0);
    if (main < 0) this.#mirror(first, last);
    for (let i = first; i <= last; i++) {
      if (wayOf(i) !== -main) continue;
      const start = i;
      for (let next = i + 1; next <= last && wayOf(next) !== main; next++) if (wayOf(next) === -main) i = next;
      this.#mirror(start, i);
    }
  }

  #mirror(first: number, last: number): void {
    if (last <= first) return;
    const [a, b] = [this.placed[first]!, this.placed[last]!];
    const ends = Math.min(a.x, b.x) + Math.max(a.x + a.room, b.x + b.room);
    for (let i = first; i <= last; i++) this.placed[i]!.x = ends - this.placed[i]!.x - this.placed[i]!.room;
  }
}
