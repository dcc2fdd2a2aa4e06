/*
 * Draws a room from floor level as layers of SVG text, later ones covering earlier ones. Wall,
 * panelling and floor are cut by parts of the height, while blossom, hole and leg are built around
 * 0, 0 and then placed. The painter gets a theme whose night is already halved.
 */
import { lighter, mix } from '../colours.ts';
import { halo } from '../light.ts';
import { box, oval } from '../shapes.ts';
import { at, each } from '../svg.ts';
import { paintedRoom } from './painter.ts';

/** The kitchen floor as a mouse sees it: a lit door in the skirting board, giant cheese, and the legs of a table. */
export const mousehole = paintedRoom((p) => {
  const paper = mix('#a8d0d8', p.theme.panel[0], 0.45);
  const blossom = (i: number) =>
    p.stroke('M0 30V110M0 84Q26 76 36 52M0 100Q-26 90 -34 66', '#58a070', 5) +
    each(5, (petal) => `<g transform="rotate(${petal * 72})">${p.shaded(oval(0, -20, 13, 19), i % 2 ? '#fff0f0' : '#ffd0a8')}</g>`) +
    p.flat(oval(0, 0, 10), '#ffb83a');
  // The frame's arch is 92 wide to each side and the glowing opening 74, so 18 units of frame stay
  // visible. The door leaf comes late, to cover the right edge.
  const hole =
    halo(0, -70, 210, '#ffc24a', 0.9) +
    p.shaded('M-92 4V-96a92 98 0 0 1 184 0V4z', '#ffe8c0') +
    p.lamp('M-74 4V-94a74 80 0 0 1 148 0V4z', 0, -70, 150, '#ffb83a') +
    p.flat('M-74 4V-20Q-20 -34 74 -16V4z', '#c06820', 0, 0.5) +
    at(-30, -6, 1, p.prop('candle', 62)) +
    at(28, -2, 1, p.prop('cheese-wedge', 56)) +
    p.shaded('M92 4V-100L136 -84V14z', '#b05c34') +
    p.flat(oval(126, -40, 5), '#ffe070');
  const leg = p.rounded('M-44 0L-58 -1400H58L44 0z', '#b06838') + p.rounded(box(-62, -120, 124, 34, 12), '#e0985c');
  // Odd rows shift by 75, half of the 150 between blossoms. The panelling from 0.46 down must
  // follow, as it cuts off the last row at 0.48.
  return [
    p.shaded(p.strip(0, 0.5), paper),
    each(4, (i) => p.row(0.06 + i * 0.14, 150, 0.8, () => at((i % 2) * 75, 0, 1, blossom(i)))),
    p.shaded(p.strip(0.46, 0.79), lighter(mix('#fff0dc', p.theme.panel[0], 0.2), 0.1)),
    p.shaded(p.strip(0.44, 0.475), '#fffaf0'),
    p.shaded(p.strip(0.505, 0.515), '#d8b898'),
    p.shaded(p.strip(0.79), '#c88850'),
    p.put(
      0.5,
      0.79,
      1,
      each(15, (i) => p.stroke(`M${(i - 7) * 150} 0L${(i - 7) * 330} 300`, '#784424', 4)),
    ),
    p.put(0.15, 0.795, 1.05, hole),
    p.put(0.97, 0.9, 1, leg),
    p.put(0.84, 0.85, 1, halo(0, -80, 160, '#ffe070', 0.5), p.prop('cheese-wedge', 230)),
    p.put(0.25, 0.86, 1, p.prop('mouse-trap', 90)),
    p.strew(26, 0.82, 0.97, () => p.shaded(oval(0, 0, 7, 5), '#ffd050')),
  ];
});
