import { mix } from '../colours.ts';
import { box, oval } from '../shapes.ts';
import { at, each, lin, path } from '../svg.ts';
import { paintedRoom } from './painter.ts';
import { shelf } from './things.ts';

/** Under an old roof: moonlight through a round window, trunks, a mirror, and cobwebs in the beams. */
export const attic = paintedRoom((p) => {
  const { sky, panel, light } = p.theme;
  const wood = mix('#a0683c', panel[0], 0.12);
  const web = p.stroke(
    'M0 0L150 10M0 0L120 74M0 0L66 128M0 0L6 150M50 4Q44 28 40 25Q26 34 22 43Q12 50 2 50M92 7Q82 46 74 46Q52 66 41 79Q20 92 4 92M128 9Q112 70 104 64Q76 96 57 110Q30 128 5 128',
    '#e8e4f8',
    2.2,
  );
  const window =
    p.shaded(oval(0, 0, 104), '#f0dcc0') +
    path(oval(0, 0, 86), { fill: lin(sky) }) +
    p.lamp(oval(24, -22, 28), 24, -22, 110) +
    p.stroke('M0 -86V86M-86 0H86', '#f0dcc0', 9);
  const trunk =
    p.shaded(box(-80, -70, 160, 76, 8), '#a85838') +
    p.shaded('M-84 -66Q-84 -112 -44 -112H44Q84 -112 84 -66z', '#c87448') +
    p.stroke('M-46 -110V4M46 -110V4', '#f0c060', 9) +
    p.shaded(box(-14, -80, 28, 32, 4), '#ffd870');
  const mirror =
    p.stroke('M-50 0L-40 -60M50 0L40 -60', '#c89848', 9) +
    p.shaded(oval(0, -172, 76, 122), '#e8b458') +
    path(oval(0, -172, 61, 106), { fill: lin(['#f0fbff', '#8cb4d8', '#5c78b0']) }) +
    path('M-40 -140L20 -262L40 -240L-22 -108z', { fill: '#fff', opacity: 0.35 });
  const rafter = (x: number) => p.stroke(`M${x} 900L${x * 0.4} -60`, '#5c3c34', 26);
  return [
    p.shaded(p.strip(0), wood),
    p.row(0, 62, 1, () => p.stroke('M0 0V1100', '#5c3c34', 3)),
    p.put(
      0.5,
      0,
      1,
      each(7, (i) => rafter((i - 3) * 420)),
    ),
    p.shaded(p.strip(0.115, 0.15), '#6c483c'),
    p.put(0.15, 0.38, 1.05, window),
    p.put(0.15, 0.42, 1, p.beam(150, 330, 110, 0.45)),
    p.put(0.85, 0.45, 1, shelf(p, 'teddy-bear', 'books', 'candle')),
    p.shaded(p.strip(0.77), mix('#c08850', panel[0], 0.1)),
    p.row(0.77, 96, 1, () => p.stroke('M0 0V300', '#5c3c34', 4)),
    p.put(0.83, 0.82, 1, mirror),
    p.put(0.93, 0.86, 1.1, trunk),
    p.put(0.13, 0.86, 1.15, trunk, at(10, -112, 1, p.prop('crystal-ball', 62))),
    p.put(0.235, 0.86, 1, p.prop('candle', 74)),
    p.put(0, 0.15, 1.3, web),
    p.put(1, 0.15, -1.3, web),
    p.motes(44, light),
  ];
});
