import type { Move, Scene, Swap, Text } from './scenes.ts';

/** An atlas is a square of 8 by 8 cells, each 64 pixels wide and high. */
export const cellSize = 64;
export const atlasSize = 512;
export const backdrop = 0x182430;
/** Cells 0 to 10 of every atlas hold these; a glyph is the 40 pixels in the middle of its cell. */
export const glyphs = '0123456789,';
export const glyphWidth = 40;

/** Where cell number `cell` of a scene lies. */
export const at = (cell: number) => ({
  atlas: cell >> 6,
  x: (cell & 7) * cellSize,
  y: ((cell >> 3) & 7) * cellSize,
});

/**
 * How far (0 to 1) a move has come at time `t`. A moving node stands at
 * x + dx * u, y + dy * u; with `life` also its angle grows by spin * u, and its
 * scale and alpha are multiplied by 1 + grow * u and 1 - fade * u.
 */
export const cycle = (move: Move, t: number) => {
  const u = move.phase + move.rate * t;
  return u - Math.floor(u);
};

/** How many steps a swap has made at time `t`: it shows cells[step % cells.length] in tints[step % tints.length]. */
export const stepOf = (swap: Swap, t: number) => Math.floor(swap.rate * t);

/**
 * Where the swarm at the end of a scene begins: at least 100 moving pictures of
 * one atlas, in no group. An engine may draw them with what it has for particles.
 */
export const swarmOf = ({ nodes }: Scene) => {
  const atlas = nodes.at(-1)!.cell! >> 6;
  const last = nodes.findLastIndex(
    ({ parent, cell, move, swap }) => parent >= 0 || cell === undefined || cell >> 6 !== atlas || !move || swap,
  );
  return nodes.length - last > 100 ? last + 1 : nodes.length;
};

/** The pixels of the canvas, counted from the top left, inside which the children of a clip show. */
export const windowOf = ({ nodes, width, height }: Scene, clip: number, canvas: HTMLCanvasElement) => {
  let [x, y] = [0, 0];
  for (let i = clip; i >= 0; i = nodes[i]!.parent) [x, y] = [x + nodes[i]!.x, y + nodes[i]!.y];
  const [kx, ky] = [canvas.width / width, canvas.height / height];
  const size = nodes[clip]!.clip!;
  return { x: x * kx, y: y * ky, width: size.width * kx, height: size.height * ky };
};

/** What a text shows at time `t`: a whole number in groups of three. */
export const caption = (text: Text, t: number) => {
  let rest = String(Math.floor(text.from + text.rate * t));
  let out = '';
  for (; rest.length > 3; rest = rest.slice(0, -3)) out = `,${rest.slice(-3)}${out}`;
  return rest + out;
};

/** The picture of atlas number `atlas`. */
export const paint = (atlas: number): HTMLCanvasElement => {
  const canvas = document.createElement('canvas');
  canvas.width = canvas.height = atlasSize;
  const pen = canvas.getContext('2d')!;
  pen.font = 'bold 60px monospace';
  pen.textAlign = 'center';
  pen.textBaseline = 'middle';
  for (let cell = 0; cell < 64; cell++) {
    const { x, y } = at(cell);
    const glyph = glyphs[cell];
    pen.fillStyle = glyph ? '#fff' : `hsl(${atlas * 90 + cell} 80% ${35 + (cell % 5) * 8}%)`;
    if (glyph) {
      pen.fillText(glyph, x + 32, y + 34, glyphWidth - 4);
    } else {
      const inset = 4 + (cell % 3) * 4;
      pen.beginPath();
      pen.roundRect(x + inset, y + inset, 64 - 2 * inset, 64 - 2 * inset, (cell % 4) * 8);
      pen.fill();
      pen.fillStyle = '#fffc';
      pen.fillRect(x + 16, y + 16, 8 + (cell % 6) * 4, 8);
    }
  }
  return canvas;
};
