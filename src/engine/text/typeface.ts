import type { Picture } from '../render/texture.ts';
import { Ink } from './ink.ts';
import type { Piece } from './setting.ts';
import { Sheets } from './sheets.ts';
import type { TextStyle } from './style.ts';

/** A letter, or a whole word of a script whose letters change with their neighbours. It is drawn when first shown. */
export class Glyph implements Piece {
  readonly advance: number;
  readonly isBlank: boolean;
  readonly isFigure: boolean;
  readonly isIdeograph: boolean;
  readonly way: number;
  readonly scale = 1;
  readonly top = 0;
  readonly #kerning = new Map<Piece, number>();
  #under: Picture | undefined;
  #face: Picture | undefined;

  constructor(
    readonly text: string,
    private readonly ink: Ink,
    private readonly sheets: Sheets,
  ) {
    this.advance = ink.width(text);
    this.isBlank = text.trim() === '';
    this.isFigure = /^\d$/.test(text);
    this.isIdeograph = /^[\u2e80-\u9fff\uac00-\ud7a3]/.test(text);
    this.way = /[\u0590-\u08ff\ufb1d-\ufdff\ufe70-\ufefc]/.test(text) ? -1 : /\p{L}/u.test(text) ? 1 : 0;
  }

  kerning(next: Piece): number {
    let kerning = this.#kerning.get(next);
    if (kerning === undefined) {
      kerning = next instanceof Glyph ? this.ink.width(this.text + next.text) - this.advance - next.advance : 0;
      this.#kerning.set(next, kerning);
    }
    return kerning;
  }

  /** Outline and shadow. They lie beneath the faces of the whole text, or each letter would cover a part of the one before. */
  get under(): Picture | undefined {
    if (!this.ink.hasUnder) return undefined;
    return (this.#under ??= this.sheets.draw(this.ink.extent(this.text, true), (pen) => this.ink.drawUnder(pen, this.text)));
  }
  get face(): Picture {
    return (this.#face ??= this.sheets.draw(this.ink.extent(this.text, false), (pen) => this.ink.drawFace(pen, this.text)));
  }
}

/** The letters of one style at one size. Lengths are pixels. */
export class Typeface {
  readonly capitals: number;
  /** Added between letters, and the way from line to line. */
  readonly spacing: number;
  readonly leading: number;
  /** The room of each figure in a number that runs. */
  readonly figure: number;
  readonly #ink: Ink;
  readonly #glyphs = new Map<string, Glyph>();

  constructor(
    style: TextStyle,
    readonly size: number,
    private readonly sheets: Sheets,
  ) {
    this.spacing = (style.spacing ?? 0) * size;
    this.leading = (style.lineHeight ?? 1.2) * size;
    this.#ink = new Ink(style, size);
    this.capitals = this.#ink.capitals;
    this.figure = this.glyph('8').advance;
  }

  glyph(text: string): Glyph {
    let glyph = this.#glyphs.get(text);
    if (!glyph) this.#glyphs.set(text, (glyph = new Glyph(text, this.#ink, this.sheets)));
    return glyph;
  }
}

/** More textures of letters than this are not kept. A screen needs one to three. */
const mostSheets = 12;

/** The typefaces in use. */
export class Typefaces {
  readonly #sheets = new Sheets();
  readonly #faces = new Map<TextStyle, Map<number, Typeface>>();

  get(style: TextStyle, size: number): Typeface {
    if (this.#sheets.count > mostSheets) this.clear();
    let sizes = this.#faces.get(style);
    if (!sizes) this.#faces.set(style, (sizes = new Map()));
    let face = sizes.get(size);
    if (!face) sizes.set(size, (face = new Typeface(style, size, this.#sheets)));
    return face;
  }

  /** Draws every letter anew when it is next needed. Texts that have been painted keep theirs until they paint again. */
  clear(): void {
    this.#faces.clear();
    this.#sheets.clear();
  }
}
