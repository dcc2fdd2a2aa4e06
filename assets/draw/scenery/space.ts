import { darker, lighter } from '../colours.ts';
import { halo } from '../light.ts';
import { flatNoto } from '../noto.ts';
import { box, oval } from '../shapes.ts';
import { at, each, line, path, rad } from '../svg.ts';
import { stars } from './land.ts';
import { painted } from './painter.ts';

/** Nebulae, planets and moons over cratered ground with a dome. */
export const space = painted((p) => {
  const { width, height, theme } = p;
  const moon = (colour: string) =>
    halo(0, 0, 80, colour, 0.5) +
    path(oval(0, 0, 40), { fill: rad([lighter(colour, 0.6), colour, darker(colour, 0.6)], [0.3, 0.25, 0.85]) }) +
    path(oval(-12, -8, 8) + oval(14, 12, 10) + oval(10, -20, 4), { fill: darker(colour, 0.4), opacity: 0.4 });
  const crater = () => p.shaded(oval(0, 0, 46, 13), '#e0d8f4') + p.flat(oval(0, -1, 36, 8), '#5c5088');
  const dome =
    halo(0, -40, 170, theme.glow, 0.6) +
    p.lamp(box(-44, -58, 22, 58, 4) + box(-12, -84, 26, 84, 4) + box(24, -44, 22, 44, 4), 0, -40, 70) +
    path('M-104 0a104 108 0 0 1 208 0z', { fill: theme.glow, 'fill-opacity': 0.3, stroke: '#fff', 'stroke-width': 3 }) +
    line('M-56 0Q-56 -90 0 -108Q56 -90 56 0M-92 -50H92', '#fff', 2, { opacity: 0.6 }) +
    p.shaded(box(-116, -4, 232, 20, 8), '#e8ecff');
  return [
    each(9, (i) => p.put(i / 8, 0.55 - i * 0.04 + p.chance() * 0.2, 1, halo(0, 0, 260, i % 2 ? theme.accent : theme.glow, 0.35, 150))),
    stars(width, height * 0.8, 420, theme.seed, 1),
    p.show(0.17, 0.5, 1, halo(0, -100, 200, theme.light, 0.4), at(-115, -220, 1, flatNoto('ringed-planet', 230))),
    p.show(0.83, 0.26, 1.2, moon(theme.accent)),
    p.put(0.88, 0.42, 0.45, moon(theme.glow)),
    p.put(0.22, 0.6, 0.35, moon(theme.light)),
    p.ridge(0.72, 20, '#a898d8', 0.25, 10),
    p.show(0.83, 0.73, 0.95, dome),
    p.ridge(0.79, 10, '#b8acdc'),
    p.strew(22, 0.82, 1, crater),
  ];
});
