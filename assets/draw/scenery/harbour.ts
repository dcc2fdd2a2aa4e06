/*
 * One factory yields both exported scenes, which differ only in the lighthouse group. Boats,
 * stores and pier are built from local shapes and listed from the far shore to the planks in
 * front.
 */
import { halo } from '../light.ts';
import { box } from '../shapes.ts';
import { at } from '../svg.ts';
import { painted } from './painter.ts';
import { barrel, house, rock } from './things.ts';

/** Masts, gabled stores, and barrels on the pier. */
const harbourWith = ({ lighthouse }: { readonly lighthouse: boolean }) =>
  painted((p) => {
    // Only the left sail takes the given colour. The hull comes last and covers the foot of the
    // mast, which ends at -20 below the deck line at -32.
    const boat = (sail: string) =>
      p.stroke('M0 -20V-220', '#6a3c20', 6) +
      p.shaded('M7 -208Q76 -120 84 -44H7z', '#fffaf0') +
      p.shaded('M-7 -180Q-40 -100 -70 -44H-7z', sail) +
      p.flat('M0 -222l34 9l-34 9z', '#f0384c') +
      p.shaded('M-88 -32H100Q84 6 50 8H-54Q-80 0 -88 -32z', '#a04c24');
    const store = (x: number, wall: string, high: number) => p.put(x, 0.69, 0.85, house(p, wall, '#5a2c3c', high, 0.1));
    // Without a lighthouse an empty string holds its place in the list. The quay's width is
    // divided by p.unit because shapes inside put are in units, not pixels. Each rope spans 150,
    // the step of its row, so it ends where the next one begins.
    return [
      p.heavens(0.2, 0.24),
      p.ridge(0.58, 18, '#489078', 0.7),
      p.water(0.6),
      lighthouse
        ? p.put(
            0.84,
            0.66,
            1,
            rock(p),
            at(-50, 6, 0.7, rock(p)),
            at(0, -34, 1, halo(0, -190, 190, p.theme.light, p.theme.night), p.prop('lighthouse', 250)),
          )
        : '',
      p.put(0.68, 0.66, -0.5, boat('#2c9cf0')),
      p.put(0.45, 0.68, 0.6, boat('#ffc42e')),
      store(0.03, '#3c88c8', 200),
      store(0.1, '#f0b43c', 230),
      store(0.17, '#d8483c', 180),
      p.put(0, 0.69, 1, p.shaded(box(0, 0, (0.22 * p.width) / p.unit, 24, 4), '#8c88a0')),
      p.put(0.22, 0.79, 0.8, boat('#f0604c')),
      p.row(0.83, 150, 1, () => p.rounded(box(-12, -44, 24, 60, 8), '#7a4824') + p.stroke('M0 -28Q75 6 150 -28', '#e8cc90', 5)),
      p.shaded(p.strip(0.83), '#b07840'),
      p.row(0.83, 54, 1, () => p.stroke('M0 0V260', '#6a3c1c', 2.5)),
      p.pair(0.13, 0.87, 1, barrel(p), at(-62, 6, 1, barrel(p))),
    ];
  });

/** A lighthouse stands across the water. */
export const harbour = harbourWith({ lighthouse: true });
/** For games that have a lighthouse of their own. */
export const quay = harbourWith({ lighthouse: false });
