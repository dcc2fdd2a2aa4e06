/*
 * Furnishes a roadside diner from pieces drawn about their own origins, then stacks them in a
 * list: wall, windows, counter band and floor first, furniture and lit signs afterwards. Colours
 * mostly come from the theme, mixed into fixed tones so that the room keeps its look under another
 * palette.
 */
import { darker, lighter, mix } from '../colours.ts';
import { box } from '../shapes.ts';
import { at, each, lin, line, path } from '../svg.ts';
import { paintedRoom } from './painter.ts';

/** A diner at the roadside: red seats along the window, a counter with stools, and signs of light. */
export const diner = paintedRoom((p) => {
  const { sky, panel, accent, glow } = p.theme;
  const wall = mix('#fff0dc', panel[0], 0.3);
  // Three strokes on one path, from broad and faint to thin and white, make a glowing tube; the
  // white core has to come last.
  const neon = (d: string, colour: string) => line(d, colour, 16, { opacity: 0.3 }) + line(d, colour, 7) + line(d, '#ffffff', 2.5);
  const cup = neon(
    'M-44 -60H30V-26Q30 10 -7 10Q-44 10 -44 -26zM30 -48q26 0 22 22q-4 16 -24 14M-24 -80q-8 -14 0 -26M6 -80q-8 -14 0 -26',
    glow,
  );
  // The layers go from frame to sky, skyline and glazing bar, and the slanted shine lies on top as
  // if on the glass. The skyline closes at -10, the pane's lower edge.
  const window = (x: number) =>
    at(
      x,
      0,
      1,
      p.shaded(box(-122, -210, 244, 214, 16), '#e8ecf8'),
      path(box(-108, -196, 216, 186, 8), { fill: lin(sky) }),
      p.shaded('M-108 -10V-60Q-40 -92 20 -62T108 -70V-10z', '#7c6ca0', 0.3),
      p.stroke('M0 -196V-10', '#e8ecf8', 7),
      path('M-100 -60L-20 -190H20L-60 -60z', { fill: '#fff', opacity: 0.14 }),
    );
  const seat =
    p.shaded(box(-64, -128, 128, 132, 24), accent) +
    each(4, (i) => p.stroke(`M${i * 30 - 45} -118V-44`, darker(accent, 0.4), 3)) +
    p.shaded(box(-70, -44, 140, 30, 12), lighter(accent, 0.2));
  // The cup is placed at -76, exactly the upper edge of the table's board, and the pancakes 2
  // units lower.
  const table =
    p.stroke('M0 0V-62', '#b8bcd0', 13) +
    p.shaded(box(-62, -76, 124, 16, 8), '#ffffff') +
    at(-24, -76, 1, p.prop('cup-with-straw', 46)) +
    at(26, -74, 1, p.prop('pancakes', 50));
  const stool =
    p.stroke('M0 0V-66', '#c8ccdc', 10) + p.shaded(box(-34, -86, 68, 24, 12), accent) + p.shaded(box(-26, -6, 52, 10, 5), '#e8ecf8');
  // Wall stripes are 24 wide and 46 apart, leaving 22 of wall between them. The table follows both
  // seats in the list, so it stands in front of them.
  return [
    p.shaded(p.strip(0, 0.8), wall),
    p.row(0, 46, 1, () => p.flat(box(-12, 0, 24, 1100), '#ffffff', 0, 0.35)),
    p.put(0.15, 0.56, 1, window(0)),
    p.put(0.85, 0.56, 1, window(0)),
    p.put(0.5, 0.56, 1, window(0)),
    p.shaded(p.strip(0.6, 0.8), mix('#d8f0f0', panel[0], 0.4)),
    p.shaded(p.strip(0.595, 0.612) + p.strip(0.64, 0.646) + p.strip(0.66, 0.666), '#ffffff'),
    p.shaded(p.strip(0.8), '#fffaf4'),
    p.checks(0.8, 40, 24.5, '#302438', 0.85),
    p.put(0.07, 0.81, 1.15, seat),
    p.put(0.23, 0.81, 1.15, seat),
    p.put(0.15, 0.83, 1.15, table),
    p.show(0.22, 0.17, 0.9, cup),
    p.show(0.78, 0.17, -0.9, cup),
    p.show(0.84, 0.24, 1, neon('M-96 -20H30V-52L96 0L30 52V20H-96z', accent)),
    p.put(0.79, 0.84, 1.15, stool),
    p.put(0.86, 0.84, 1.15, stool),
    p.put(0.93, 0.84, 1.15, stool),
  ];
});
