import { lighter } from '../colours.ts';
import { box } from '../shapes.ts';
import { at, each } from '../svg.ts';
import { painted } from './painter.ts';
import { festive } from './things.ts';

/** The lists before the castle: striped pavilions, long pennants, and a stand hung with shields. */
export const tourney = painted((p) => {
  const { accent } = p.theme;
  const keep = (x: number, high: number) =>
    at(
      x,
      0,
      1,
      p.rounded(box(-34, -high, 68, high + 10), '#c8c0d8', 0.5),
      each(3, (i) => p.shaded(box(i * 26 - 36, -high - 18, 18, 22), '#c8c0d8', 0.5)),
      p.stroke(`M0 ${-high - 16}v-56`, '#786890', 4, 0.4),
      p.shaded(`M0 ${-high - 72}l46 12l-46 12z`, accent, 0.3),
    );
  const pavilion = (colour: string) =>
    each(8, (i) => {
      const cloth = i % 2 ? '#fffaf0' : colour;
      return (
        p.shaded(`M${i * 27 - 108} 4L${i * 24 - 96} -110H${i * 24 - 71.5}L${i * 27 - 80.5} 4z`, cloth) +
        p.shaded(`M0 -220Q${i * 9 - 36} -150 ${i * 29 - 116} -112v20q14 12 29 0v-20Q${i * 9 - 27} -150 0 -220z`, cloth)
      );
    }) +
    p.flat('M0 -96Q-8 -30 -30 4H30Q8 -30 0 -96z', '#48203c') +
    p.stroke('M0 -216V-276', '#7c4c28', 5) +
    p.shaded('M0 -276Q34 -292 62 -272Q34 -262 0 -252z', '#ffc42e');
  const pole = (i: number) =>
    p.stroke('M0 0V-330', '#8c5830', 8) +
    p.shaded(`M4 -326Q60 -346 100 -318T190 -322L150 -296L188 -268Q130 -262 96 -272T4 -276z`, festive[i % 5]!) +
    p.shaded('M-9 -330L0 -350L9 -330z', '#ffd050');
  const shield = (i: number) =>
    p.shaded('M-22 -34H22V-6Q20 16 0 26Q-20 16 -22 -6z', festive[(i + 1) % 5]!) +
    p.flat('M0 -34H22V-6Q20 16 0 26z', '#fffaf0') +
    p.stroke('M-22 -34H22V-6Q20 16 0 26Q-20 16 -22 -6z', '#ffd050', 4);
  return [
    p.heavens(0.5, 0.18, 50, 5),
    p.ridge(0.64, 24, '#78b860', 0.6),
    p.put(
      0.5,
      0.66,
      1.1,
      keep(-190, 180),
      keep(-110, 270),
      keep(110, 270),
      keep(190, 180),
      p.shaded(box(-200, -130, 400, 140), lighter('#c8c0d8', 0.1), 0.5),
    ),
    p.ridge(0.7, 12, '#60b048', 0.25),
    p.row(0.73, 250, 0.62, (i) => pavilion(festive[(i * 2) % 5]!), 0.3),
    p.ridge(0.77, 6, '#54a83c'),
    p.put(0.15, 0.8, 1.12, pavilion(accent)),
    p.put(0.86, 0.8, 1.12, pavilion('#2c78d8')),
    p.show(0.235, 0.82, 1, pole(0)),
    p.show(0.765, 0.82, -1, pole(3)),
    p.shaded(p.strip(0.83), '#e0b878'),
    p.row(
      0.87,
      120,
      1,
      (i) =>
        p.shaded(box(-62, -44, 124, 13, 3) + box(-62, -14, 124, 13, 3), '#fff4e4') +
        p.shaded(box(-7, -62, 14, 84, 3), '#c08050') +
        at(60, -22, 0.95, shield(i)),
    ),
  ];
});
