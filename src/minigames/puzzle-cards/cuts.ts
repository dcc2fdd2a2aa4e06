/** How each puzzle's picture is cut into cards. All counts from the picture's upper left corner. */

import { range } from '../../runtime/numbers.ts';
import type { Puzzle } from './puzzles.ts';

export interface Cut {
  /** The edge, as a path. */
  readonly outline: string;
  /** What it needs as a picture, its outline and shadow included. */
  readonly box: readonly [x: number, y: number, width: number, height: number];
  /** Where a finger means it, and what was behind it shows. */
  readonly middle: readonly [x: number, y: number];
  readonly room: readonly [width: number, height: number];
}
interface Cutting {
  readonly size: readonly [width: number, height: number];
  readonly cuts: readonly Cut[];
}

const [knob, neck] = [20, 13];
type Bulge = 'flat' | 'out' | 'in';

/** A side of a jigsaw piece, clockwise from corner to corner. */
function side([x0, y0]: readonly [number, number], [x1, y1]: readonly [number, number], bulge: Bulge): string {
  const [length, mx, my] = [Math.hypot(x1 - x0, y1 - y0), (x0 + x1) / 2, (y0 + y1) / 2];
  const [ux, uy] = [((x1 - x0) / length) * neck, ((y1 - y0) / length) * neck];
  const arc = `L${mx - ux} ${my - uy}A${knob} ${knob} 0 1 ${bulge === 'out' ? 1 : 0} ${mx + ux} ${my + uy}`;
  return `${bulge === 'flat' ? '' : arc}L${x1} ${y1}`;
}

/** Pieces with knobs and sockets in turn. */
function jigsaw(columns: number, rows: number, width: number, height: number): Cutting {
  const piece = (i: number): Cut => {
    const [column, row] = [i % columns, Math.floor(i / columns)];
    const [x, y] = [column * width, row * height];
    const isEven = (column + row) % 2 === 0;
    const across: Bulge = isEven ? 'out' : 'in';
    const down: Bulge = isEven ? 'in' : 'out';
    const corners = [
      [x, y],
      [x + width, y],
      [x + width, y + height],
      [x, y + height],
    ] as const;
    const outline = [
      side(corners[0], corners[1], row > 0 ? down : 'flat'),
      side(corners[1], corners[2], column < columns - 1 ? across : 'flat'),
      side(corners[2], corners[3], row < rows - 1 ? down : 'flat'),
      side(corners[3], corners[0], column > 0 ? across : 'flat'),
    ];
    const over = 2 * knob;
    return {
      outline: `M${x} ${y}${outline.join('')}z`,
      box: [x - over, y - over, width + 2 * over, height + 2 * over],
      middle: [x + width / 2, y + height / 2],
      room: [width - 20, height - 16],
    };
  };
  return { size: [columns * width, rows * height], cuts: range(columns * rows).map(piece) };
}

/** Screens of two widths, laid like bricks. */
function wall(narrow: number, wide: number, height: number): Cutting {
  const rows = [
    [narrow, wide, wide, narrow],
    [wide, narrow, narrow, wide],
    [narrow, wide, wide, narrow],
  ];
  const cuts = rows.flatMap((widths, row) => {
    let x = 0;
    return widths.map((width): Cut => {
      const [left, top] = [x, row * height];
      x += width;
      return {
        outline: `M${left} ${top}h${width}v${height}h${-width}z`,
        box: [left, top, width, height],
        middle: [left + width / 2, top + height / 2],
        room: [width - 24, height - 24],
      };
    });
  });
  return { size: [2 * (narrow + wide), rows.length * height], cuts };
}

/** A round window: slices round the middle, and a ring of more of them. */
function rosette(radius: number, inner: number): Cutting {
  const point = (r: number, degrees: number) => {
    const angle = (degrees * Math.PI) / 180;
    return [radius + r * Math.sin(angle), radius - r * Math.cos(angle)] as const;
  };
  const slice = (from: number, to: number, start: number, degrees: number): Cut => {
    const corners = [point(from, start), point(to, start), point(to, start + degrees), point(from, start + degrees)] as const;
    const [a, b, c, d] = corners.map((one) => one.map((value) => value.toFixed(1)).join(' '));
    const [xs, ys] = [corners.map(([x]) => x), corners.map(([, y]) => y)];
    const [left, top, over] = [Math.min(...xs), Math.min(...ys), 12];
    return {
      outline: `M${a}L${b}A${to} ${to} 0 0 1 ${c}L${d}${from > 0 ? `A${from} ${from} 0 0 0 ${a}` : ''}z`,
      box: [left - over, top - over, Math.max(...xs) - left + 2 * over, Math.max(...ys) - top + 2 * over].map(Math.round) as never,
      middle: point(from > 0 ? (from + to) / 2 : to * 0.62, start + degrees / 2),
      room: from > 0 ? [134, 110] : [104, 92],
    };
  };
  const cuts = [...range(4).map((i) => slice(0, inner, i * 90, 90)), ...range(8).map((i) => slice(inner, radius, i * 45, 45))];
  return { size: [2 * radius, 2 * radius], cuts };
}

export const cuttings: Readonly<Record<Puzzle['skinType'], Cutting>> = {
  SHINY_GLIM_CITY: jigsaw(4, 3, 186, 172),
  SHINYTV: wall(150, 222, 172),
  CELEBRATIONS: rosette(272, 128),
};
