import { readFileSync } from 'node:fs';
import { createRequire } from 'node:module';
import { CURVE, type Font, LINE, MOVE, type Outline, writeFont } from '../src/engine/text/font-file.ts';

// Its module for Node exports nothing by name.
const { parse }: typeof import('opentype.js') = createRequire(import.meta.url)('opentype.js');

/** Turns a WOFF or TrueType file into the outlines that the game draws its letters from. */
export function fontFile(file: string): Uint8Array {
  const { buffer } = new Uint8Array(readFileSync(file));
  const font = parse(buffer);
  const letters = new Map<number, Outline>();
  /** Letters with accents stand as near to each other as those without. */
  const plain = new Map<number, ReturnType<typeof font.charToGlyph>>();
  for (let i = 0; i < font.glyphs.length; i++) {
    const glyph = font.glyphs.get(i);
    let [penX, penY] = [0, 0];
    const to = (x: number, y: number) => {
      const step = [Math.round(x) - penX, Math.round(y) - penY];
      [penX, penY] = [Math.round(x), Math.round(y)];
      return step;
    };
    const path = glyph.getPath(0, 0, font.unitsPerEm).commands.flatMap((step) => {
      if (step.type === 'M') return [MOVE, ...to(step.x, step.y)];
      if (step.type === 'L') return [LINE, ...to(step.x, step.y)];
      if (step.type === 'Q') return [CURVE, ...to(step.x1, step.y1), ...to(step.x, step.y)];
      return [];
    });
    for (const code of glyph.unicodes) {
      if (code > 0xffff) continue;
      letters.set(code, { advance: Math.round(glyph.advanceWidth ?? 0), path });
      if (String.fromCharCode(code).normalize('NFD').length === 1) plain.set(code, glyph);
    }
  }
  const kerning = new Map<number, number>();
  for (const [left, first] of plain)
    for (const [right, second] of plain) {
      const value = Math.round(font.getKerningValue(first, second));
      if (Math.abs(value) >= font.unitsPerEm * 0.012) kerning.set(left * 65536 + right, value);
    }
  const capitals = Math.round(font.tables.os2!.sCapHeight);
  return writeFont({ size: font.unitsPerEm, capitals, letters, kerning } satisfies Font);
}
