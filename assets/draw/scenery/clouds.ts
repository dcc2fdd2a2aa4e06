/*
 * Alternates floating islands with banks of cloud, so that a bank covers the foot of what was
 * drawn before it. One island drawing serves at three distances, and the banks get larger and
 * paler towards the viewer.
 */
import { lighter, mix } from '../colours.ts';
import { glint } from '../light.ts';
import { box, oval } from '../shapes.ts';
import { lin, line, path, rad } from '../svg.ts';
import { painted } from './painter.ts';

/** Islands that float between banks of clouds. */
export const clouds = painted((p) => {
  const { sky, night } = p.theme;
  const island = (distance: number) =>
    p.shaded('M-96 0L-70 52L-44 58L-14 128L20 76L48 68L96 0z', '#a8704c', distance) +
    p.flat('M10 0L-14 128L20 76L48 68L96 0z', '#50283c', distance, 0.35) +
    p.shaded('M-102 0Q0 -38 102 0Q92 22 66 12Q44 28 20 14Q-6 28 -30 14Q-56 26 -72 12Q-96 20 -102 0z', '#5cc844', distance) +
    p.flat(box(-36, -60, 10, 50), '#7a4824', distance) +
    p.shaded(oval(-31, -76, 38, 32) + oval(-4, -60, 22), '#2ca04c', distance) +
    // A waterfall, broader on its way down.
    path('M38 8Q52 0 66 10Q70 90 82 168H24Q36 90 38 8z', {
      fill: lin([
        ['#7ad0f8', 0, 0.95],
        ['#b8ecff', 0.6, 0.7],
        ['#ffffff', 1, 0],
      ]),
    }) +
    line('M46 14Q46 70 40 112M57 12Q60 60 64 96', '#ffffff', 3, { opacity: 0.6 });
  const bank = (y: number, scale: number, paler: number) => {
    // Night dulls the tops: a paler value of 0.95 falls to 0.285 when night is 1.
    const [top, bottom] = [lighter(sky[3], paler * (1 - night * 0.7)), mix(sky[2], sky[1], 0.5)];
    const billow = () => path(oval(0, 30, 74, 66), { fill: rad([top, [top, 0.35], mix(top, bottom, 0.75)], [0.42, 0.15, 0.8]) });
    // The flat strip starts 0.04 below the row of billows and fills the space under them.
    return path(p.strip(y + 0.04), { fill: mix(top, bottom, 0.6) }) + p.row(y, 84, scale, billow, 1);
  };
  return [
    p.heavens(0.83, 0.27, 70, 5),
    p.put(0.23, 0.24, 0.45, island(0.55)),
    bank(0.66, 0.8, 0.3),
    p.put(0.16, 0.48, 1.05, island(0)),
    p.put(0.84, 0.55, -0.75, island(0.15)),
    bank(0.76, 1.15, 0.6),
    bank(0.87, 1.5, 0.95),
    p.strew(12, 0.1, 0.7, () => glint(0, 0, 10)),
  ];
});
