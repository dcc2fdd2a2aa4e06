import { darker, mix } from '../colours.ts';
import { glint, halo } from '../light.ts';
import { box, oval, ring } from '../shapes.ts';
import { at, each, lin, line, path, turn } from '../svg.ts';
import { paintedRoom } from './painter.ts';
import { shelf } from './things.ts';

/** A plank wall with a round window and gears, books and flasks, and a lamp over the bench. */
export const workshop = paintedRoom((p) => {
  const { sky, panel, light } = p.theme;
  const plank = () =>
    p.shaded(box(-38, 0, 78, p.height / p.unit), mix(p.pick(['#c88848', '#a86834', '#b87840']), panel[0], 0.35)) +
    line(`M-38 0V1500M-38 ${Math.round(p.chance() * 500)}h76m-56 30v90m30 -50v120`, '#401c10', 2.5, { opacity: 0.45 });
  const window =
    halo(0, 0, 220, sky[3], 0.6) +
    path(oval(0, 0, 84), { fill: lin(sky) }) +
    glint(-30, -34, 12) +
    p.stroke(oval(0, 0, 88), '#e8b050', 15) +
    p.stroke('M0 -84V84M-84 0H84', '#e8b050', 7);
  const gear = (r: number, metal: string) =>
    each(5, (i) => turn(i * 36, 0, 0, p.flat(box(-r, -r * 0.14, 2 * r, r * 0.28, 3), darker(metal, 0.15)))) +
    p.shaded(oval(0, 0, r * 0.82), metal) +
    p.flat(
      ring(0, 0, 5, r * 0.46)
        .map(([x, y]) => oval(x, y, r * 0.16))
        .join('') + oval(0, 0, r * 0.12),
      darker(metal, 0.6),
    );
  const lamp =
    p.stroke('M0 -600V-40', '#281830', 4) +
    p.beam(0, 380, 150, 0.55) +
    p.lamp(oval(0, 2, 16), 0, 4, 120) +
    p.shaded('M-54 0Q-46 -46 0 -48Q46 -46 54 0z', '#209c78');
  return [
    p.row(0, 76, 1, plank),
    p.put(0.16, 0.3, 1, window),
    p.put(0.87, 0.47, 1, gear(70, '#e8a838'), at(-92, 56, 1, gear(46, '#b8c0d8')), at(60, -92, 1, gear(46, '#e07c48'))),
    p.put(0.16, 0.59, 0.9, shelf(p, 'books', 'test-tube', 'hourglass-done')),
    p.shaded(p.strip(0.78, 0.83), '#e0a058'),
    p.shaded(p.strip(0.83), '#70401c'),
    p.row(0.85, 220, 1, () => p.shaded(box(-96, 0, 192, 70, 8), '#985828') + p.flat(oval(0, 30, 8), '#ffd060')),
    p.put(0.82, 0.795, 1, p.prop('alembic', 100)),
    p.put(0.16, 0.795, 1, p.prop('toolbox', 92)),
    p.put(0.81, 0.24, 1, lamp),
    p.motes(30, light),
  ];
});
