import { halo } from '../light.ts';
import { oval } from '../shapes.ts';
import { each, lin, line, path } from '../svg.ts';
import { painted } from './painter.ts';
import { fern, rock } from './things.ts';

const lava = ['#fff06a', '#ff8a14', '#e82c10'];

/** A smoking cone, lava between dark ridges, and giant ferns. */
export const volcano = painted((p) => {
  const stream = (d: string) => line(d, lava[2]!, 13) + line(d, lava[1]!, 8) + line(d, lava[0]!, 2.5);
  const cone = (distance: number) =>
    each(7, (i) => p.flat(oval(i * i * 3 - (i % 2) * 26, -290 - i * 36, 32 + i * 11), '#74647c', distance + 0.2, 0.7 - i * 0.07)) +
    halo(0, -260, 190, lava[1]!, 0.85) +
    p.shaded('M-300 20Q-110 -80 -48 -254Q0 -238 48 -254Q110 -80 300 20z', '#6c4458', distance) +
    path('M-48 -254Q0 -272 48 -254L58 -222L34 -232L22 -196L2 -228L-22 -206L-32 -230L-56 -220z', { fill: lin(lava) }) +
    stream('M20 -210Q16 -150 54 -110T84 0M-22 -212Q-44 -160 -38 -110T-96 -10');
  return [
    p.heavens(0.2, 0.26, 46, 2),
    p.put(0.17, 0.68, -0.7, cone(0.5)),
    p.put(0.83, 0.7, 1.1, cone(0.1)),
    p.ridge(0.7, 22, '#54385c', 0.15, 11),
    halo(p.width / 2, p.height * 0.77, p.width * 0.7, lava[1]!, 0.7, p.height * 0.1),
    path(p.strip(0.765), { fill: lin([lava[0]!, [lava[1]!, 0.12], [lava[2]!, 0.4]]) }),
    p.row(0.775, 190, 0.6, () => rock(p, '#503450'), 1),
    p.ridge(0.84, 16, '#38203c', 0, 11),
    p.pair(0.11, 0.9, 1.5, fern(p, '#28984c')),
    p.motes(60, '#ffa028'),
  ];
});
