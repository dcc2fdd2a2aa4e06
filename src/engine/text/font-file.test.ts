/*
 * Checks the font reader against another one, opentype.js, on three packaged fonts, and then on
 * files that it must refuse or survive. Paths are compared as sorted sets of points, so neither
 * where a contour begins nor how it closes matters. The last test damages copies of a small font
 * and asks each that still opens for letters and kerning.
 */
import { readFileSync } from 'node:fs';
import { createRequire } from 'node:module';
import { expect, test, vi } from 'vitest';
import { Random } from '../../runtime/random.ts';
import { boxFont } from '../scenes/testkit.ts';
import { type Font, readFont } from './font-file.ts';
import { CURVE } from './font-outlines.ts';
import { shapeOf } from './shape.ts';

const require = createRequire(import.meta.url);
const { parse }: typeof import('opentype.js') = require('opentype.js');
/**
 * The copy has a buffer of its own that begins with the file's first byte; `parse` gets that
 * buffer, without any offset.
 */
const fileOf = (name: string) => new Uint8Array(readFileSync(require.resolve(`@fontsource/${name}-normal.woff`)));

/** The ends and control points of a path's steps, without order or repeats. */
const sorted = (points: readonly (readonly number[])[]) =>
  [...new Set(points.map((point) => point.map((n) => Math.round(n * 2) + 0).join()))].sort();
function pointsOf(path: ArrayLike<number>) {
  const points: number[][] = [];
  for (let [i, x, y] = [0, 0, 0]; i < path.length;)
    for (let left = path[i++] === CURVE ? 2 : 1; left > 0; left--) points.push([(x += path[i++]!), (y += path[i++]!)]);
  return sorted(points);
}

test.each([
  ['lilita-one/files/lilita-one-latin-400', 'AVTo8g.ÄßéÇ'],
  ['nunito/files/nunito-latin-800', 'AVTo8g.ÄßéÇ'],
  ['nunito/files/nunito-cyrillic-900', 'ГоТаЙё'],
])('letters and kerning of %s are those that another reader finds', (name, text) => {
  const [ours, theirs] = [readFont(fileOf(name), name), parse(fileOf(name).buffer)];
  const letters = [...text].map((letter) => ({ code: letter.charCodeAt(0), glyph: theirs.charToGlyph(letter) }));
  for (const { code, glyph } of letters) {
    const steps = glyph.getPath(0, 0, theirs.unitsPerEm).commands;
    const points = steps.flatMap((step) => [...('x1' in step ? [[step.x1, step.y1]] : []), ...('x' in step ? [[step.x, step.y]] : [])]);
    expect([ours.letter(code)!.advance, pointsOf(ours.letter(code)!.path)]).toEqual([glyph.advanceWidth, sorted(points)]);
  }
  const pairs = letters.flatMap((left) => letters.map((right) => [left, right] as const));
  expect(pairs.map(([left, right]) => ours.kerning(left.code, right.code))).toEqual(
    pairs.map(([left, right]) => theirs.getKerningValue(left.glyph, right.glyph)),
  );
  expect(ours.letter(0x4e00)).toBeUndefined();
});

test('a font with outlines of another kind is refused', () => {
  expect(() => readFont(new TextEncoder().encode('OTTO and so on'), 'Other')).toThrow('no TrueType font');
});

test('a plain TrueType file has its kerning in the older table', () => {
  const font = readFont(boxFont(), 'Box');
  // The order of a pair matters: 97 before 98 is listed, the reverse isn't and gives 0. Undefined
  // means that a letter itself is missing, here 65.
  expect([font.letter(97)!.advance, font.kerning(97, 98), font.kerning(98, 97), font.kerning(97, 65)]).toEqual([1000, -500, 0, undefined]);
});

test('a broken font is refused or loses letters, but never fails while a text is drawn', () => {
  vi.spyOn(console, 'warn').mockReturnValue();
  const random = new Random(3);
  const fonts = Array.from({ length: 500 }, () => {
    const file = Uint8Array.from(boxFont());
    for (let i = 0; i < 8; i++) file[random.next(400)] = random.next(256);
    try {
      return readFont(file, 'Torn');
    } catch {
      return [];
    }
  }).flat();
  // Outlines are read only on demand, so damage to them shows here and not in `readFont`.
  const draw = (font: Font, code: number) => [
    font.kerning(code, 98),
    font.letter(code) && shapeOf(font.letter(code)!, 12 / font.size, 0, 0),
  ];
  // Without enough survivors the next check would pass with nothing drawn.
  expect(fonts.length).toBeGreaterThan(20);
  expect(() => fonts.forEach((font) => [97, 98, 99].map((code) => draw(font, code)))).not.toThrow();
});
