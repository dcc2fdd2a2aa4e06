/** To the right, and down. */
export interface Vector2D {
  readonly x: number;
  readonly y: number;
}

export type Direction = 'right' | 'left' | 'up' | 'down';

export interface Size {
  readonly width: number;
  readonly height: number;
}

export interface Rectangle extends Vector2D, Size {}

/** A colour in one number: red in the lowest byte, then green, blue and alpha. */
export type Color = number;
export const WHITE: Color = 0xffffffff;

/** Each part from 0 to 1. */
export interface ColorF {
  readonly r: number;
  readonly g: number;
  readonly b: number;
  readonly a: number;
}

/** What a property of a node can be. Scene files hold the places in this list. */
export const valueTypes = ['BOOL', 'INT', 'FLOAT', 'VECTOR_2D', 'SIZE', 'RECTANGLE', 'COLOR', 'STRING', 'COLORF', 'VECTOR_3D'] as const;
export type ValueType = (typeof valueTypes)[number];
export interface Values {
  BOOL: boolean;
  INT: number;
  FLOAT: number;
  VECTOR_2D: Vector2D;
  SIZE: Size;
  RECTANGLE: Rectangle;
  COLOR: Color;
  STRING: string;
  COLORF: ColorF;
  VECTOR_3D: Vector2D & { readonly z: number };
}
export type Value = Values[ValueType];

/** Each part from 0 to 255. */
export const rgba = (red: number, green: number, blue: number, alpha = 255): Color =>
  ((alpha << 24) | (blue << 16) | (green << 8) | red) >>> 0;

/** Red, green, blue and alpha from 0 to 1, the first three multiplied with the last, as shaders want them. */
export function partsOf(color: Color): [red: number, green: number, blue: number, alpha: number] {
  const alpha = (color >>> 24) / 255;
  const part = (shift: number) => (((color >> shift) & 255) / 255) * alpha;
  return [part(0), part(8), part(16), alpha];
}

/** `'#fd4'`, `'#ffd040'`, or with alpha `'#ffd04080'`. */
export function colorOf(text: string): Color {
  const long = text.length === 4 ? text.replace(/\w/g, '$&$&') : text;
  const [, red, green, blue, alpha = 'ff'] = /^#([\da-f]{2})([\da-f]{2})([\da-f]{2})([\da-f]{2})?$/i.exec(long) ?? [];
  if (!red) throw new Error(`"${text}" is no colour. Write it like #ffd040 or #ffd04080.`);
  return parseInt(`${alpha}${blue}${green}${red}`, 16);
}

/** Turns and scales a point by a, b, c, d and then moves it by x, y: `a * px + c * py + x`, `b * px + d * py + y`. */
export interface Matrix2D {
  readonly a: number;
  readonly b: number;
  readonly c: number;
  readonly d: number;
  readonly x: number;
  readonly y: number;
}

/** First `inner`, then `outer`. */
export const multiply = (outer: Matrix2D, inner: Matrix2D): Matrix2D => ({
  a: outer.a * inner.a + outer.c * inner.b,
  b: outer.b * inner.a + outer.d * inner.b,
  c: outer.a * inner.c + outer.c * inner.d,
  d: outer.b * inner.c + outer.d * inner.d,
  x: outer.a * inner.x + outer.c * inner.y + outer.x,
  y: outer.b * inner.x + outer.d * inner.y + outer.y,
});

/** The way back. */
export function inverse({ a, b, c, d, x, y }: Matrix2D): Matrix2D {
  const area = a * d - b * c;
  return { a: d / area, b: -b / area, c: -c / area, d: a / area, x: (c * y - d * x) / area, y: (b * x - a * y) / area };
}
