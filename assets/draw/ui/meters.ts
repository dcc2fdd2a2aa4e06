import { type Colour, FRAME, INK, lighter, tones } from '../colours.ts';
import { bevel, glow, shadow } from '../light.ts';
import { box, oval, star } from '../shapes.ts';
import { solid } from '../solid.ts';
import { ink, lin, line, path, rad, round2 as n, type Svg, within } from '../svg.ts';

export const progressTrack = (width: number, height: number): Svg => {
  const d = box(0, 0, width, height, height / 2);
  return path(d, { fill: lin(['#0a0322', '#2c1660']), stroke: INK, 'stroke-width': 4 }) + line(d, '#fff', 1.4, { opacity: 0.3 });
};
export const progressFill = (width: number, height: number, colour: Colour): Svg =>
  path(box(0, 0, width, height, height / 2), { fill: lin(tones(colour)) }) +
  path(box(height * 0.3, height * 0.1, width - height * 0.6, height * 0.32, height / 5), { fill: '#fff', opacity: 0.5 });

export const toggleTrack = (isOn: boolean): Svg =>
  path(box(0, 0, 104, 46, 23), { fill: lin(isOn ? ['#0f7a24', '#3ec42a'] : ['#1a0b3e', '#3a2870']), stroke: INK, 'stroke-width': 4 });
export const knob = (size: number): Svg => {
  const r = size / 2;
  return ink(oval(r, r + 1, r)) + path(oval(r, r, r * 0.86), { fill: lin(['#ffffff', '#e0d4f8', '#b4a0dc']), filter: bevel(2, '#5a3a9a') });
};

export const tab = (width: number, height: number, isOn: boolean): Svg =>
  ink(box(0, 0, width, height, 16), 5) +
  path(box(0, 0, width, height, 16), { fill: lin(isOn ? ['#ffe98a', '#ffb81f', '#e07c08'] : ['#6a3cc0', '#3b1a86']) }) +
  path(box(4, 3, width - 8, height * 0.32, 12), { fill: '#fff', opacity: isOn ? 0.45 : 0.14 });

/** Small pill that carries a number, or a word. */
export const badge = (width: number, height: number, colour: Colour = 'red'): Svg =>
  path(box(0, 0, width, height, height / 2), { fill: '#fff', filter: shadow(2, 2, 0.5) }) +
  path(box(2.5, 2.5, width - 5, height - 5, height / 2), { fill: lin(tones(colour)) });

/** Burst that carries a short selling word. */
export const burst = (size: number, colour: Colour): Svg => {
  const r = size / 2;
  return (
    solid([{ d: star(r, r, 14, r, r * 0.84), c: tones(colour), soft: r * 0.07 }], { line: r * 0.16 }) +
    line(oval(r, r, r * 0.72), '#fff', 1.6, { opacity: 0.6, 'stroke-dasharray': '4 4', 'stroke-linecap': 'butt' })
  );
};

export const goldStar = (cx: number, cy: number, r: number, isFull = true): Svg =>
  solid(
    [
      {
        d: star(cx, cy, 5, r, r * 0.5),
        c: isFull ? ['#fff9c0', '#ffcb2e', '#e07c08'] : ['#5a4a86', '#3b2c68', '#251a4a'],
        soft: r * 0.08,
        high: isFull ? 0.8 : 0.2,
      },
    ],
    {
      line: r * 0.22,
      drop: r > 16,
    },
  ) +
  (isFull
    ? path(oval(cx - r * 0.14, cy - r * 0.34, r * 0.12, r * 0.26), {
        fill: '#fff',
        opacity: 0.75,
        transform: `rotate(24 ${n(cx - r * 0.14)} ${n(cy - r * 0.34)})`,
      })
    : '');

/** Lit cell behind a winning symbol. */
export const winCell = (width: number, height: number): Svg =>
  path(box(0, 0, width, height, 14), {
    fill: rad(['#fff6c0', '#ffc23a', '#e0681e']),
    stroke: '#fff',
    'stroke-width': 4,
    filter: glow('#ffd84a', 7),
  });

const hair = '#3a1a4a';
/** A player's face in a gold ring. */
export function avatar(size: number): Svg {
  const r = size / 2;
  const inside = oval(r, r, r * 0.84);
  return (
    ink(oval(r, r, r), 0, { filter: shadow(3, 3, 0.5) }) +
    path(oval(r, r, r - 2), { fill: lin(FRAME) }) +
    path(inside, { fill: lin(['#7ad7ff', '#2a6ae0']) }) +
    within(
      inside,
      path(oval(r, r * 1.95, r * 0.72, r * 0.6), { fill: lin(['#ff8ac0', '#b02a80']) }),
      path(oval(r, r * 0.98, r * 0.54, r * 0.56), { fill: hair }),
      path(oval(r, r * 1.08, r * 0.38, r * 0.44), { fill: lin(['#ffe0c4', '#f0b08a']) }),
      path(
        `M${n(r * 0.54)} ${n(r)}C${n(r * 0.6)} ${n(r * 0.4)} ${n(r * 1.4)} ${n(r * 0.4)} ${n(r * 1.46)} ${n(r)}C${n(r * 1.2)} ${n(r * 0.7)} ${n(r * 0.9)} ${n(r * 0.74)} ${n(r * 0.54)} ${n(r)}z`,
        { fill: lighter(hair, 0.08) },
      ),
      path(oval(r * 0.85, r * 1.1, r * 0.05) + oval(r * 1.15, r * 1.1, r * 0.05), { fill: INK }),
      line(`M${n(r * 0.87)} ${n(r * 1.27)}q${n(r * 0.13)} ${n(r * 0.12)} ${n(r * 0.26)} 0`, '#a03a4a', r * 0.06),
    )
  );
}
