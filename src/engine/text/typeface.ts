import type { Picture } from '../render/texture.ts';
import type { Font } from './font-file.ts';
import { Ink } from './ink.ts';
import { type Face, type Piece, traitsOf } from './setting.ts';
import { type DrawnWord, type Shape, shapeOf, shapeOfWord } from './shape.ts';
import { Sheets, sheetSize } from './sheets.ts';
import type { TextStyle } from './style.ts';

/** Writes a word in the device's own fonts, for scripts that ours don't have. */
export type WriteWord = (text: string, size: number) => DrawnWord;

/** A letter, or a whole word of a script whose letters change with their neighbours. It is drawn when first shown. */
export class Glyph implements Piece {
  readonly isBlank: boolean;
  readonly isFigure: boolean;
  readonly isIdeograph: boolean;
  readonly isHyphen: boolean;
  readonly way: number;
  readonly top = 0;
  readonly #kerning = new Map<Piece, number>();
  #pictures: readonly Picture[] | undefined;

  constructor(
    readonly text: string,
    readonly advance: number,
    /** Nothing for letters that no font has. */
    private readonly shape: (() => Shape) | undefined,
    private readonly typeface: Typeface,
    private readonly ink: Ink,
    readonly scale = 1,
  ) {
    ({
      isBlank: this.isBlank,
      isFigure: this.isFigure,
      isIdeograph: this.isIdeograph,
      isHyphen: this.isHyphen,
      way: this.way,
    } = traitsOf(text));
  }

  kerning(next: Piece): number {
    let kerning = this.#kerning.get(next);
    if (kerning === undefined) {
      kerning = next instanceof Glyph ? this.typeface.kerning(this.text, next.text) : 0;
      this.#kerning.set(next, kerning);
    }
    return kerning;
  }

  get pictures(): readonly Picture[] {
    return (this.#pictures ??= this.#draw());
  }
  #draw(): readonly Picture[] {
    if (this.isBlank || !this.shape) return [];
    return this.ink.draw(this.shape(), this.advance / this.scale).map((drawing) => this.typeface.sheets.add(drawing));
  }
}

/** The letters of one style at one size. Lengths are pixels. */
export class Typeface implements Face {
  readonly capitals: number;
  readonly spacing: number;
  readonly leading: number;
  readonly figure: number;
  readonly #fonts: readonly Font[];
  readonly #ink: Ink;
  readonly #glyphs = new Map<string, Glyph>();

  constructor(
    private readonly style: TextStyle,
    readonly size: number,
    fonts: ReadonlyMap<string, Font>,
    readonly sheets: Sheets,
    private readonly write: WriteWord | undefined,
  ) {
    this.#fonts = style.font.flatMap((name) => fonts.get(name) ?? []);
    const [main] = this.#fonts;
    this.capitals = size * (main ? main.capitals / main.size : 0.7);
    this.spacing = (style.spacing ?? 0) * size;
    this.leading = (style.lineHeight ?? 1.2) * size;
    this.#ink = new Ink(style, size, this.capitals);
    this.figure = this.glyph('8').advance;
  }

  get layers(): number {
    return this.#ink.layers;
  }

  glyph(text: string): Glyph {
    let glyph = this.#glyphs.get(text);
    if (!glyph) this.#glyphs.set(text, (glyph = this.#make(text)));
    return glyph;
  }

  #make(text: string): Glyph {
    const { style, size, write } = this;
    const ink = this.#ink;
    const sign = style.signs?.[text] ?? text;
    for (const font of this.#fonts) {
      const letter = sign.length === 1 && font.letter(sign.charCodeAt(0));
      const scale = size / font.size;
      if (letter)
        return new Glyph(text, letter.advance * scale + this.#gap(sign), () => shapeOf(letter, scale, ink.reach, ink.drop), this, ink);
    }
    if (!write) return new Glyph(text, text.length * size * 0.5, undefined, this, ink);
    const word = write(text, size);
    // A word that is longer than a sheet is drawn smaller, and stretched.
    const fit = Math.min(1, (sheetSize - 2 * ink.reach - 4) / word.width);
    if (fit === 1) return new Glyph(text, word.advance, () => shapeOfWord(word, ink.reach, ink.drop), this, ink);
    const small = new Ink(style, size * fit, this.capitals * fit);
    return new Glyph(text, word.advance, () => shapeOfWord(write(text, size * fit), small.reach, small.drop), this, small, 1 / fit);
  }

  /** Outlines reach into the space between two words, which would run into each other where it is narrow. */
  #gap(sign: string): number {
    return sign.trim() ? 0 : ((this.style.outline?.width ?? 0) / 2) * this.size;
  }

  /** How much nearer the right letter stands (below 0). Accents don't matter. */
  kerning(left: string, right: string): number {
    for (const font of this.#fonts) {
      const kerning = font.kerning(plain(left), plain(right));
      if (kerning !== undefined) return (kerning * this.size) / font.size;
    }
    return 0;
  }
}
const plain = (letter: string) => letter.normalize('NFD').charCodeAt(0);

/** More textures of letters than this are not kept: each takes 4 MB. A screen needs one to three. */
const mostSheets = 6;

/** All fonts, and the typefaces that are made from them. */
export class Typefaces {
  readonly #fonts = new Map<string, Font>();
  /** Those that texts have asked for before they came. */
  readonly #missed = new Set<string>();
  readonly #sheets = new Sheets();
  readonly #faces = new Map<TextStyle, Map<number, Typeface>>();

  constructor(private readonly write?: WriteWord) {}

  hasFont(name: string): boolean {
    return this.#fonts.has(name);
  }
  /** Answers whether something has been written without it. */
  addFont(name: string, font: Font): boolean {
    if (this.#fonts.get(name) === font) return false;
    this.#fonts.set(name, font);
    const isMissed = this.#missed.delete(name);
    if (isMissed) this.#clear();
    return isMissed;
  }

  get(style: TextStyle, size: number): Typeface {
    if (this.#sheets.count > mostSheets) this.#clear();
    let sizes = this.#faces.get(style);
    if (!sizes) this.#faces.set(style, (sizes = new Map()));
    let face = sizes.get(size);
    if (!face) {
      for (const name of style.font) if (!this.#fonts.has(name)) this.#missed.add(name);
      sizes.set(size, (face = new Typeface(style, size, this.#fonts, this.#sheets, this.write)));
    }
    return face;
  }

  /** Letters are drawn anew when they are next needed. Texts that have been painted keep theirs until they paint again. */
  #clear(): void {
    this.#faces.clear();
    this.#sheets.clear();
  }
}
