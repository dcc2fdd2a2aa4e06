/*
 * Paints a crowd in the dark, then the lamps, and last the ring with its ropes, posts and stools.
 * Rows of fans come nearer by growing in scale from 0.8 to 1.25 while their distance falls from
 * 0.7 to 0.1. Ropes are drawn before the posts, which therefore cover them at the corners.
 */
import { mix } from '../colours.ts';
import { halo } from '../light.ts';
import { box, oval } from '../shapes.ts';
import { at } from '../svg.ts';
import { painted } from './painter.ts';
import { festive } from './things.ts';

/** A boxing ring under its lamps: ropes and padded corners, and a dark hall full of people. */
export const ring = painted((p) => {
  const { panel, accent, light } = p.theme;
  // The outer call fixes the distance and the inner one runs once per place in the row, so each
  // fan gets its own clothes and skin tone.
  const fan = (distance: number) => () =>
    p.flat(`M-19 20Q-19 -8 0 -8T19 20z`, p.pick(festive), distance) +
    p.flat(oval(0, -20, 11), p.pick(['#ffd0a8', '#d8986c', '#8c5838']), distance);
  // The beam comes first, so that the housing covers its narrow upper end.
  const lamp =
    p.beam(-30, 560, 250, 0.5) +
    p.stroke('M-60 -90V-20M60 -90V-20', '#181020', 5) +
    p.shaded(box(-96, -26, 192, 32, 8), '#383048') +
    p.lamp(box(-84, 2, 168, 10, 5), 0, 8, 160);
  const post = (colour: string) =>
    p.rounded(box(-15, -270, 30, 330, 6), '#d0d4e8') +
    p.shaded(box(-27, -244, 54, 158, 14), colour) +
    p.stroke('M-18 -192H18M-18 -138H18', '#fffaf0', 5);
  // `p.stroke` takes no opacity, so it is slipped into the finished text of the highlight. This
  // relies on that text containing `stroke-width`; without it the white line would stay opaque.
  const rope = (y: number, colour: string) =>
    p.stroke(`M-1400 ${y}H1400`, colour, 13) +
    p.stroke(`M-1400 ${y - 3}H1400`, '#ffffff', 3).replace('stroke-width', 'stroke-opacity="0.5" stroke-width');
  const stool = p.stroke('M-22 0L-14 -50M22 0L14 -50', '#8c5c3c', 8) + p.shaded(box(-34, -62, 68, 16, 8), accent);
  return [
    p.flat(p.strip(0), mix('#180c24', panel[1], 0.45)),
    p.row(0.42, 46, 0.8, fan(0.7), 0.5),
    p.row(0.5, 50, 0.95, fan(0.5), 0.5),
    p.row(0.58, 54, 1.1, fan(0.3), 0.5),
    p.row(0.66, 60, 1.25, fan(0.1), 0.5),
    p.put(0.17, 0.14, 1, lamp),
    p.put(0.5, 0.1, 1.1, lamp),
    p.put(0.83, 0.14, 1, lamp),
    p.shaded(p.strip(0.74, 0.765), '#ffffff'),
    p.shaded(p.strip(0.765), mix('#c8d8f0', panel[0], 0.25)),
    p.put(0.5, 0.9, 1, p.flat(oval(0, 0, 300, 70), accent, 0, 0.5)),
    p.put(0.5, 0.76, 1, rope(-196, '#f0303c'), rope(-136, '#ffffff'), rope(-76, '#2c78e8')),
    p.put(0.13, 0.79, 1.05, halo(0, -160, 150, light, 0.4), post('#f0303c')),
    p.put(0.87, 0.79, 1.05, halo(0, -160, 150, light, 0.4), post('#2c78e8')),
    p.put(0.2, 0.85, 1, stool, at(52, 0, 1, p.prop('bucket', 54))),
    p.put(0.8, 0.85, 1, stool),
    p.strew(40, 0.1, 0.7, () => halo(0, 0, 13, '#ffffff', 0.9)),
  ];
});
