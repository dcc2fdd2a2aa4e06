/*
 * Builds houses, palms, a sign and a wheel as SVG strings about their own origins, with the ground
 * at y 0 and heights negative, then lists them from back to front so that nearer things cover
 * farther ones. Houses, sign and wheel share one helper for their outlines of lamps.
 */
import { darker } from '../colours.ts';
import { box, oval, ring, star } from '../shapes.ts';
import { at, each, line } from '../svg.ts';
import { painted } from './painter.ts';
import { festive, palmLeaves } from './things.ts';

/** A street that never sleeps: houses outlined in lamps, signs with arrows and stars, and palms. */
export const boulevard = painted((p) => {
  const { accent, glow, panel } = p.theme;
  // The dash of 0.1 with a gap of 13 breaks the pale stroke into points of light over a faint,
  // wider glow.
  const lamps = (d: string, colour: string) =>
    line(d, colour, 9, { opacity: 0.35 }) + line(d, '#fffbe8', 4.5, { 'stroke-dasharray': '0.1 13' });
  // These paths stay open at the ground: the fill adds its own z, while the lamps follow the open
  // path and leave the bottom edge dark.
  const roofs = [
    (w: number, h: number) => `M${-w} 0V${-h}H${w}V0`,
    (w: number, h: number) => `M${-w} 0V${-h}Q0 ${-h - 90} ${w} ${-h}V0`,
    (w: number, h: number) => `M${-w} 0V${-h + 40}H${-w * 0.5}V${-h - 30}H${w * 0.5}V${-h + 40}H${w}V0`,
    (w: number, h: number) => `M${-w} 0V${-h + 50}L0 ${-h - 60}L${w} ${-h + 50}V0`,
  ];
  const house = (i: number) => {
    // For i = 1 this gives a half-width of 62 + 3 * 9 = 89 and a height of 190 + 46 = 236, hence
    // floor(166 / 34) = 4 rows of four panes.
    const [w, h, colour] = [62 + ((i * 7) % 4) * 9, 190 + ((i * 5) % 4) * 46, festive[(i * 3) % 5]!];
    const d = roofs[i % 4]!(w, h);
    return (
      p.shaded(`${d}z`, darker(panel[0], 0.25), 0.15) +
      each(Math.floor((h - 70) / 34) * 4, (pane) =>
        p.chance() > 0.3 ? p.lamp(box((pane % 4) * w * 0.42 - w * 0.72, 74 - h + Math.floor(pane / 4) * 34, 12, 17, 2), 0, 0, 0) : '',
      ) +
      lamps(d, colour)
    );
  };
  const palm = p.stroke('M0 0Q-12 -130 6 -250', '#8c5438', 16) + at(6, -250, 0.85, palmLeaves(p));
  const sign =
    p.stroke('M0 0V-150', '#40284c', 14) +
    p.shaded(box(-84, -300, 168, 150, 20), accent) +
    lamps(box(-74, -290, 148, 130, 14), glow) +
    p.lamp(star(0, -226, 5, 48, 22), 0, -226, 110) +
    p.shaded('M-84 -142Q-40 -150 10 -110L24 -124L34 -66L-24 -82L-8 -94Q-40 -122 -84 -118z', '#ffc42e');
  const wheel = ring(0, -210, 10, 96);
  const reels =
    p.stroke('M-50 0L0 -210L50 0', '#40284c', 11) +
    lamps(oval(0, -210, 96), '#40d8ff') +
    wheel.map(([x, y], i) => p.stroke(`M0 -210L${x} ${y}`, '#8c78c0', 3) + p.lamp(oval(x, y, 10), x, y, 36, festive[i % 5])).join('');
  return [
    p.heavens(0.5, 0.2, 50, 3),
    p.row(0.8, 150, 1, house, 0.2),
    p.shaded(p.strip(0.795, 0.82), '#a888b8'),
    p.shaded(p.strip(0.82), '#48305c'),
    p.strew(70, 0.83, 1, () => p.flat(box(-30, 0, 50 + p.chance() * 50, 4, 2), p.pick(festive), 0, 0.55)),
    p.put(0.84, 0.82, 0.95, reels),
    p.put(0.16, 0.83, 1, sign),
    p.pair(0.245, 0.84, 0.95, palm),
    p.pair(0.06, 0.87, 1.2, palm),
  ];
});
