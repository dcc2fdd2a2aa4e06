/*
 * Paints a room whose wallpaper, wainscot and floor are full-width strips, with the furniture set
 * on top. Wall, wainscot, floor and pots take tints from the theme, while wood and gold stay
 * fixed. Palm and chandelier are each built once and placed twice at different sizes.
 */
import { darker, lighter, mix } from '../colours.ts';
import { box, oval, ring } from '../shapes.ts';
import { at, each } from '../svg.ts';
import { paintedRoom } from './painter.ts';
import { palmLeaves } from './things.ts';

/** The hall of an old hotel: a lift with a golden dial, keys on their hooks, palms and a chandelier. */
export const hotel = paintedRoom((p) => {
  const { panel, accent } = p.theme;
  const paper = mix('#f8dcc0', panel[0], 0.42);
  // The stripe reaches 0.62 of the height, a little past the wainscot's top at 0.6, so no gap
  // opens. The wainscot and floor painted later cover the rest of the longer gold line.
  const stripe = () =>
    p.flat(box(-17, 0, 34, (0.62 * p.height) / p.unit), lighter(paper, 0.3), 0, 0.5) + p.stroke('M17 0V1000', '#ffd878', 1.5);
  // The doors stop at -3 and 3, leaving a dark slit between them. Their four panels fill two
  // columns: i = 3 lands at x = 12, y = -100.
  const lift =
    p.shaded('M-92 4V-214Q-92 -290 0 -290Q92 -290 92 -214V4z', '#ffc848') +
    p.flat('M-76 4V-206Q-76 -232 0 -232Q76 -232 76 -206V4z', '#40183c') +
    p.rounded('M-72 4V-200Q-72 -226 -3 -227V4z', '#e8a040') +
    p.rounded('M72 4V-200Q72 -226 3 -227V4z', '#e8a040') +
    each(4, (i) => p.stroke(box((i % 2) * 74 - 62, Math.floor(i / 2) * 96 - 196, 50, 84, 6), '#fff0a8', 3)) +
    p.flat('M-44 -244a44 36 0 0 1 88 0z', '#fff8e0') +
    p.stroke('M0 -246L22 -264', '#d02840', 5);
  const keys =
    p.shaded(box(-104, -150, 208, 156, 8), '#8c4828') +
    each(12, (i) => {
      // Four columns by three rows: i = 6 gives x = 25, y = -74.
      const [x, y] = [(i % 4) * 50 - 75, Math.floor(i / 4) * 50 - 124];
      // Hooks 2 and 7 stay empty, as if those guests were in.
      return p.flat(box(x - 21, y - 20, 42, 42, 4), '#48182c') + (i % 5 === 2 ? '' : at(x, y + 17, 1, p.prop('old-key', 32)));
    }) +
    p.shaded(box(-124, 0, 248, 18, 5), '#ffd070') +
    p.shaded(box(-114, 18, 228, 130), '#a05030') +
    each(3, (i) => p.stroke(box(i * 74 - 104, 34, 60, 92, 5), '#ffc860', 3)) +
    at(62, 2, 1, p.prop('bellhop-bell', 50));
  const palm =
    p.shaded('M-34 -60H34L24 4H-24z', accent) + p.stroke('M0 -60Q-8 -110 4 -156', '#8c5438', 13) + at(4, -156, 0.8, palmLeaves(p));
  // The second, fourth and the other candles alternate between two heights to suit the two tiers
  // of arms. Only the first five of the nine ring points carry drops.
  const chandelier =
    p.stroke('M0 -200V0', '#ffd060', 5) +
    p.stroke('M-96 26Q-60 70 0 34Q60 70 96 26M-54 10Q-30 50 0 26Q30 50 54 10', '#ffd060', 7) +
    [-96, -54, 0, 54, 96].map((x, i) => p.lamp(oval(x, i % 2 ? -6 : 8, 7, 13), x, 6, 66)).join('') +
    ring(0, 40, 9, 46, 0)
      .slice(0, 5)
      .map(([x, y]) => p.flat(oval(x, y + 8, 4, 8), '#e8f8ff'))
      .join('');
  return [
    p.shaded(p.strip(0, 0.8), paper),
    p.row(0, 68, 1, stripe),
    p.shaded(p.strip(0.6, 0.8), mix('#a0583c', panel[1], 0.25)),
    p.shaded(p.strip(0.59, 0.61), '#ffd070'),
    p.row(0.635, 120, 1, () => p.stroke(box(-50, 0, 100, 96, 6), '#ffc060', 3)),
    p.shaded(p.strip(0.8), '#f0e4e8'),
    p.checks(0.8, 44, 28.8, darker(panel[0], 0.3), 0.6),
    p.put(0.15, 0.8, 1, lift),
    p.put(0.84, 0.62, 0.95, keys),
    p.put(0.235, 0.84, 0.95, palm),
    p.put(0.95, 0.87, 1.1, palm),
    p.put(0.5, 0.2, 1.1, chandelier),
    p.put(0.82, 0.16, 0.75, chandelier),
  ];
});
