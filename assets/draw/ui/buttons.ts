import { type Colour, COLOURS, darker, FRAME, type Metal } from '../colours.ts';
import { bevel, halo, shadow } from '../light.ts';
import { box, oval, ring } from '../shapes.ts';
import { ink, lin, line, path, rad, type Svg } from '../svg.ts';

/** Buttons are one picture for each state; the scene shows the one that fits. */
export const buttonStates = { '': 'rest', '-pressed': 'pressed', '-disabled': 'disabled' } as const;
type State = (typeof buttonStates)[keyof typeof buttonStates];

const tonesOf = (colour: Colour, state: State) => COLOURS[state === 'disabled' ? 'grey' : colour];

export function button(width: number, height: number, colour: Colour, state: State = 'rest'): Svg {
  const [light, full, dark, deep] = tonesOf(colour, state);
  const corner = height * 0.34;
  const lip = Math.max(4, height * 0.1);
  const isDown = state === 'pressed';
  const y = isDown ? lip * 0.75 : 0;
  const face = height - lip;
  const dim = isDown ? 0.16 : 0;
  const body = box(0, y, width, height - y, corner);
  return (
    ink(body, 6, { filter: shadow(4, 4, isDown ? 0.3 : 0.5) }) +
    path(body, { fill: deep }) +
    path(box(0, y, width, face, corner), { fill: lin([darker(light, dim), [darker(full, dim), 0.42], darker(dark, dim)]) }) +
    line(box(2, y + 2, width - 4, face - 4, corner - 2), '#fff', 2.4, { opacity: 0.42 }) +
    path(box(7, y + 5, width - 14, face * 0.4, corner * 0.75), {
      fill: lin([
        ['#fff', 0, state === 'disabled' ? 0.3 : 0.62],
        ['#fff', 1, 0.08],
      ]),
    })
  );
}

/** Round button in a metal ring, for a white mark. */
export function round(size: number, colour: Colour, state: State = 'rest', frame: Metal = FRAME): Svg {
  const [light, full, dark, deep] = tonesOf(colour, state);
  const r = size / 2;
  const y = state === 'pressed' ? r * 1.06 : r;
  const dim = state === 'pressed' ? 0.16 : 0;
  return (
    ink(oval(r, r, r), 0, { filter: shadow(4, 4, 0.5) }) +
    path(oval(r, r, r - 2), { fill: lin(frame) }) +
    ink(oval(r, r, r * 0.86)) +
    path(oval(r, y, r * 0.81), {
      fill: rad([darker(light, dim), darker(full, dim), darker(dark, dim)], [0.5, 0.2, 0.85]),
      filter: bevel(r * 0.06, deep),
    }) +
    path(oval(r, y - r * 0.36, r * 0.58, r * 0.34), {
      fill: lin([
        ['#fff', 0, 0.6],
        ['#fff', 1, 0.05],
      ]),
    })
  );
}

/** The largest button of a machine, ringed with bulbs. */
export function spin(size: number, colour: Colour, state: State = 'rest'): Svg {
  const [light, full, dark, deep] = tonesOf(colour, state);
  const r = size / 2;
  const face = r * 0.84 * (state === 'pressed' ? 0.97 : 1);
  return (
    halo(r, r, r * 1.4, light, 0.55) +
    ink(oval(r, r, r), 6, { filter: shadow(6, 6, 0.6) }) +
    path(oval(r, r, r), { fill: lin(FRAME), filter: bevel(4, '#7a3200') }) +
    path(
      ring(r, r, 20, r * 0.925)
        .map(([x, y]) => oval(x, y, r * 0.032))
        .join(''),
      { fill: '#fffde0' },
    ) +
    ink(oval(r, r, r * 0.86)) +
    path(oval(r, r * 1.03, face), { fill: deep }) +
    path(oval(r, r * 0.98, face * 0.98), { fill: rad([light, [full, 0.5], dark], [0.5, 0.2, 0.85]), filter: bevel(r * 0.05, deep) }) +
    path(oval(r, r * 0.58, r * 0.6, r * 0.32), {
      fill: lin([
        ['#fff', 0, 0.7],
        ['#fff', 1, 0.04],
      ]),
    })
  );
}
