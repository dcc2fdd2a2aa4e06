import { darker, lighter } from '../colours.ts';
import { box, oval } from '../shapes.ts';
import { each } from '../svg.ts';
import { painted } from './painter.ts';
import { festive } from './things.ts';

const walls = ['#d8684c', '#f4c47c', '#7ca8d8', '#e89cac', '#a8c084', '#c498d8', '#f0dcc0'];

/** A street between tall houses: shops under awnings, lamps, and taxis on the crossing. */
export const avenue = painted((p) => {
  const pane = (x: number, y: number) =>
    p.flat(box(x - 11, y - 17, 22, 34, 2), '#fff4e4') +
    (p.theme.night > 0.25 && p.chance() > 0.4
      ? p.lamp(box(x - 8, y - 14, 16, 28), x, y, 22)
      : p.shaded(box(x - 8, y - 14, 16, 28), '#4c8cc8'));
  const house = (i: number) => {
    const wall = walls[(i * 3 + p.theme.seed) % walls.length]!;
    const [floors, cloth] = [4 + ((i * 5) % 4), festive[(i * 2) % 5]!];
    const high = floors * 56 + 92;
    return (
      (i % 3 === 1
        ? p.rounded(box(-30, -high - 74, 60, 52), '#a06840') +
          p.shaded(`M-36 ${-high - 72}L0 ${-high - 104}L36 ${-high - 72}z`, '#70402c') +
          p.stroke(`M-24 ${-high - 24}v22M24 ${-high - 24}v22`, '#503048', 5)
        : '') +
      p.shaded(box(-76, -high, 152, high + 4), wall) +
      p.shaded(box(-83, -high - 12, 166, 17, 3), lighter(wall, 0.35)) +
      each(floors * 4, (w) => pane((w % 4) * 34 - 51, 42 - high + Math.floor(w / 4) * 56)) +
      p.shaded(box(-70, -66, 140, 68), darker(wall, 0.45)) +
      p.lamp(box(-60, -50, 74, 42, 3), -22, -28, 60) +
      p.shaded(box(26, -54, 34, 56, 3), cloth) +
      each(7, (stripe) =>
        p.shaded(`M${stripe * 21 - 74} -82h21l${(stripe - 3) * 1.6} 26a11 9 0 0 1 -22 0z`, stripe % 2 ? '#fffaf0' : cloth),
      )
    );
  };
  const lights =
    p.stroke('M0 0V-196', '#3c3450', 9) +
    p.shaded(box(-17, -262, 34, 80, 9), '#3c3450') +
    ['#ff4a3c', '#ffc42e', '#4ad860'].map((lamp, i) => p.lamp(oval(0, i * 24 - 246, 9), 0, i * 24 - 246, 30, lamp)).join('');
  const streetLamp = p.stroke('M0 0V-236Q0 -268 36 -266', '#3c3450', 8) + p.lamp('M22 -266H58L52 -250H28z', 40, -254, 100);
  return [
    p.heavens(0.5, 0.2, 50, 3),
    p.row(0.7, 74, 1, () => p.shaded(box(-34, -170 - p.chance() * 230, 68, 480), '#8c94c4', 0.75), 0.5),
    p.row(0.79, 160, 1, house),
    p.shaded(p.strip(0.785, 0.815), '#d8ccd4'),
    p.shaded(p.strip(0.815), '#5c5874'),
    p.row(0.865, 150, 1, () => p.flat(box(-40, 0, 80, 7), '#ffe070')),
    p.put(
      0.5,
      0.82,
      1,
      each(15, (i) => p.flat(`M${(i - 7) * 46} 0h24L${(i - 7) * 96 + 46} 140h-52z`, '#fffaf0', 0, 0.85)),
    ),
    p.put(0.23, 0.81, 1, streetLamp),
    p.put(0.77, 0.81, 1, lights),
    p.put(0.14, 0.86, 1, p.prop('taxi', 128)),
    p.put(0.86, 0.855, 1, p.prop('taxi', 116)),
  ];
});
