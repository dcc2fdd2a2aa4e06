import { darker, mix } from '../colours.ts';
import { glint, halo } from '../light.ts';
import { box, oval, ring } from '../shapes.ts';
import { at, each, lin, path } from '../svg.ts';
import { paintedRoom } from './painter.ts';

/** A round steel door between walls of lockers, with gold bars on the floor. */
export const vault = paintedRoom((p) => {
  const steel = mix('#b8c4e0', p.theme.panel[0], 0.4);
  const locker = () => p.shaded(box(-36, 2, 72, 50, 5), steel, 0.25) + p.flat(box(-14, 12, 28, 8, 2) + oval(0, 34, 4.5), '#ffd868', 0.1);
  const door =
    p.flat(oval(0, 8, 176), '#180c28', 0, 0.5) +
    p.shaded(oval(0, 0, 168), darker(steel, 0.3)) +
    p.shaded(oval(0, 0, 142), '#e0e8f8') +
    p.shaded(
      ring(0, 0, 16, 155)
        .map(([x, y]) => oval(x, y, 6))
        .join(''),
      '#ffffff',
    ) +
    p.stroke(oval(0, 0, 108), darker(steel, 0.2), 5) +
    p.stroke(
      oval(0, 0, 54) +
        ring(0, 0, 6, 82)
          .map(([x, y]) => `M0 0L${x} ${y}`)
          .join(''),
      '#e8a020',
      13,
    ) +
    p.shaded(oval(0, 0, 24), '#ffd84a');
  const pillar =
    p.rounded(box(-30, -1500, 60, 1500), '#f0e8f0') +
    p.shaded(box(-42, -30, 84, 34, 5), '#ffc838') +
    p.lamp(oval(0, -430, 13, 20), 0, -430, 120);
  const bar = path('M-34 0L-26 -26H26L34 0z', { fill: lin(['#fff6a8', '#ffc428', '#d87c0c']), stroke: '#8a4206', 'stroke-width': 2 });
  const bars =
    halo(0, -50, 170, '#ffc428', 0.55) +
    each(4, (level) => each(4 - level, (i) => at((i - (3 - level) / 2) * 66, -level * 26, 1, bar))) +
    glint(22, -104, 18);
  return [
    each(Math.ceil((0.78 * p.height) / (55 * p.unit)), (i) => p.row((i * 55 * p.unit) / p.height, 76, 1, locker)),
    p.put(0.15, 0.5, 0.95, door),
    p.shaded(p.strip(0.77), p.theme.panel[0]),
    p.put(
      0.5,
      0.77,
      1,
      each(25, (i) => path(`M${(i - 12) * 80} 0h40L${(i - 12) * 260 + 130} 600h-130z`, { fill: '#fff', opacity: 0.1 })),
    ),
    p.put(0.02, 0.79, 1, pillar),
    p.put(0.88, 0.79, 1, pillar),
    p.put(0.82, 0.82, 0.95, bars),
    p.put(0.17, 0.87, 0.7, bars),
  ];
});
