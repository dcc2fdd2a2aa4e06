/*
 * Turns a map of drawn glyphs into a face that text setting can use like any other. A face is made
 * once per glyph table, and a piece once per text; both are then handed out again.
 */
import { partOf } from '../render/texture.ts';
import type { GlyphMap } from '../scenes/resources.ts';
import { type Face, type Piece, traitsOf } from './setting.ts';

/**
 * Weak keys let a face go together with its glyph table.
 */
const faces = new WeakMap<GlyphMap['glyphs'], BitmapFace>();
export const bitmapFace = (map: GlyphMap): BitmapFace =>
  faces.get(map.glyphs) ?? faces.set(map.glyphs, new BitmapFace(map)).get(map.glyphs)!;

/** Letters that an artist has drawn. Its pixels are those of its texture, and a letter that it lacks takes no room. */
class BitmapFace implements Face {
  readonly spacing = 0;
  readonly leading: number;
  readonly capitals: number;
  readonly figure: number;
  readonly layers: number;
  readonly #pieces = new Map<string, Piece>();

  constructor(private readonly map: GlyphMap) {
    this.leading = this.capitals = map.lineHeight;
    // At least one layer, even for a font without glyphs.
    this.layers = Math.max(1, ...[...map.glyphs.values()].map(({ length }) => length));
    // The widest digit's advance. This already calls `glyph`, so it needs the map and the empty
    // piece cache in place.
    this.figure = Math.max(...[...'0123456789'].map((figure) => this.glyph(figure).advance));
  }

  glyph(text: string): Piece {
    return this.#pieces.get(text) ?? this.#pieces.set(text, this.#make(text)).get(text)!;
  }

  #make(text: string): Piece {
    const { picture } = this.map;
    const units = (pixels: number) => pixels / picture.scale;
    // Looks up the first code point alone. A letter may have several frames, one for each layer,
    // and the first one sets the advance.
    const frames = this.map.glyphs.get(text.codePointAt(0)!) ?? [];
    return {
      advance: frames[0]?.xAdvance ?? 0,
      ...traitsOf(text),
      kerning: () => 0,
      pictures: frames.map(({ sourceX, sourceY, sourceWidth, sourceHeight, offsetX, offsetY }) => {
        // At a scale of 2, a frame 8 pixels wide is 4 units wide.
        const frame = { x: units(sourceX), y: units(sourceY), width: units(sourceWidth), height: units(sourceHeight) };
        const part = partOf(picture, frame);
        return { ...part, offset: [part.offset[0] + units(offsetX), part.offset[1] + units(offsetY)] as const };
      }),
      scale: picture.scale,
      top: -this.leading,
    };
  }
}
