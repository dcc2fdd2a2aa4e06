/*
 * Draws a bowling hall in one-point perspective: lanes fan out from the far wall towards the
 * viewer, and the pin decks stand on the same spacing of 210 at their far ends. Pieces are strings
 * built once or by index, and the returned list runs from wall to racks, so the decks cover the
 * lanes' far edges.
 */
import { darker, lighter, mix } from '../colours.ts';
import { halo } from '../light.ts';
import { box, oval } from '../shapes.ts';
import { at, each, line } from '../svg.ts';
import { paintedRoom } from './painter.ts';
import { festive } from './things.ts';

/** Polished lanes under lines of light, with pins at their far ends and balls on the return. */
export const bowling = paintedRoom((p) => {
  const { panel, accent, glow } = p.theme;
  const tube = (d: string, colour: string) => line(d, colour, 16, { opacity: 0.3 }) + line(d, colour, 7) + line(d, '#ffffff', 2.5);
  const pin =
    p.rounded('M-9 0Q-17 -22 -8 -42Q-4 -52 -7 -60Q-6 -76 0 -76Q6 -76 7 -60Q4 -52 8 -42Q17 -22 9 0z', '#ffffff') +
    p.stroke('M-6 -51H6M-7 -46H7', '#f0303c', 3);
  // Rows go from the back to the front pin, each a little lower and larger, so nearer pins overlap
  // those behind.
  const pins =
    [-45, -15, 15, 45].map((x) => at(x, -14, 0.9, pin)).join('') +
    [-30, 0, 30].map((x) => at(x, -6, 1, pin)).join('') +
    at(0, 4, 1.05, pin);
  const end = (i: number) =>
    p.flat(box(-92, -104, 184, 112, 6), '#140820') +
    halo(0, -40, 110, '#fff4d0', 0.5) +
    pins +
    p.shaded(box(-100, -196, 200, 92, 10), festive[i % 5]!) +
    tube('M-80 -150L-40 -172L0 -150L40 -172L80 -150', '#ffffff');
  // Lanes are 210 apart at the far edge and 630 apart 660 units lower. With i = 1 the far edge
  // runs from 132 to 288 and the near one from 328 to 932. The index is negative left of the
  // middle, which the odd test for the tube's colour allows, as -1 counts as true.
  const lane = (i: number) =>
    p.shaded(`M${i * 210 - 78} 0h156L${i * 630 + 302} 660H${i * 630 - 302}z`, '#f0b468') +
    each(5, (board) => p.stroke(`M${i * 210 - 52 + board * 26} 0L${i * 630 - 200 + board * 100} 660`, '#c07c34', 2)) +
    tube(`M${i * 210 - 90} 0L${i * 630 - 342} 660`, i % 2 ? glow : accent);
  const ball = (x: number, colour: string) =>
    p.shaded(oval(x, -34, 33), colour) +
    p.flat(oval(x - 8, -48, 4.5) + oval(x + 5, -50, 4.5) + oval(x, -38, 4.5), '#180828') +
    p.flat(oval(x - 14, -50, 8, 5), '#ffffff', 0, 0.6);
  const rack =
    p.shaded(box(-120, -8, 240, 26, 13), '#e8ecff') +
    ball(-76, '#f0384c') +
    ball(-4, '#2c9cf0') +
    ball(68, '#ffc42e') +
    p.shaded(box(-96, 18, 26, 70, 4) + box(70, 18, 26, 70, 4), '#8c94b8');
  // In the ceiling lights below, replace changes the first '<g ' alone, so it fades the wrapper
  // that put returns and relies on that tag being there.
  return [
    p.shaded(p.strip(0, 0.7), mix('#4c3490', panel[0], 0.5)),
    each(6, (i) =>
      p
        .put(0.5, 0.07 + i * 0.055, 1, tube(`M-1200 ${i * 6}H1200`, i % 2 ? lighter(panel[0], 0.3) : glow))
        .replace('<g ', '<g opacity="0.5" '),
    ),
    p.shaded(p.strip(0.66), darker(panel[1], 0.2)),
    p.put(
      0.5,
      0.66,
      1,
      each(9, (i) => lane(i - 4)),
    ),
    p.put(
      0.5,
      0.67,
      1,
      each(9, (i) => at((i - 4) * 210, 0, 0.96, end(i))),
    ),
    p.put(0.15, 0.83, 1, rack),
    p.put(0.85, 0.84, 1, rack),
  ];
});
