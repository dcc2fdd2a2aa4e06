/*
 * Stacks a valley, two towers and a stone wall, then hangs the decoration on the wall. The wall's
 * strip must come after towers and battlements, because it hides their lower ends. Banners,
 * torches and arms go through `show`, so a calm theme drops them and keeps the building.
 */
import { darker } from '../colours.ts';
import { halo } from '../light.ts';
import { box, oval } from '../shapes.ts';
import { each } from '../svg.ts';
import { painted } from './painter.ts';

/** On the wall of a fortress: battlements over a wild valley, torches, banners, and arms against the stone. */
export const rampart = painted((p) => {
  const { accent } = p.theme;
  const stone = '#9c94b0';
  // It returns a function so that `row` picks a new tone for each block. Odd courses shift by 44,
  // half of the 88 between blocks, and the width of 84 leaves joints of 4 where the dark wall
  // shows.
  const block = (i: number) => () => p.shaded(box((i % 2) * 44 - 42, 0, 84, 36, 5), p.pick([stone, '#a8a0bc', '#8c84a4']));
  // The wide halo has a fixed strength, while the small one inside `lamp` grows with the night.
  const torch =
    p.stroke('M0 0V-96', '#6c3c24', 13) +
    p.shaded('M-19 -92H19L12 -70H-12z', '#50485c') +
    halo(0, -124, 150, '#ff9a3a', 0.85) +
    p.lamp('M0 -176Q34 -130 16 -96H-16Q-34 -120 -14 -138Q-4 -150 0 -176z', 0, -124, 40, '#ffb02e');
  const banner =
    p.stroke('M-58 -300H58', '#e0a84c', 9) +
    p.shaded('M-46 -296H46V-96L0 -60L-46 -96z', accent) +
    p.stroke('M-34 -288V-102L0 -76L34 -102V-288', '#ffd878', 4) +
    p.flat('M0 -242l16 32l34 6l-25 24l6 34l-31 -16l-31 16l6 -34l-25 -24l34 -6z', '#ffd878');
  // The remainder scatters dark stones without chance and keeps them on the tower: the largest
  // offset is 121, so that stone ends at 81, inside the edge at 84. The body reaches 170 below 0,
  // behind the wall.
  const tower =
    p.rounded(box(-84, -470, 168, 640), stone) +
    each(22, (i) => p.flat(box(((i * 53) % 130) - 74, -450 + i * 24, 34, 15, 3), darker(stone, 0.4), 0, 0.35)) +
    each(4, (i) => p.shaded(box(i * 56 - 106, -516, 38, 52, 3), '#b4acc8')) +
    p.shaded(box(-104, -474, 208, 26, 4), '#b4acc8') +
    p.lamp('M-12 -370v-40a12 16 0 0 1 24 0v40z', 0, -390, 70);
  const crag = p.shaded('M-190 20L-120 -110L-84 -90L-20 -230L24 -170L60 -196L170 20z', '#7c6c98', 0.6);
  return [
    p.heavens(0.32, 0.2, 56, 6),
    p.row(0.7, 280, 1, () => crag, 0.8),
    p.mist(0.7, 0.5),
    p.ridge(0.73, 26, '#4c6850', 0.35),
    p.put(0.09, 0.78, 1, tower),
    p.put(0.92, 0.78, 1.05, tower),
    p.row(0.76, 112, 1, () => p.shaded(box(-32, -64, 64, 70, 4), '#b4acc8') + p.flat(box(-32, -64, 64, 10, 4), '#d8d0e4')),
    p.shaded(p.strip(0.755), darker(stone, 0.35)),
    each(7, (i) => p.row(0.76 + i * 0.055, 88, 1, block(i))),
    p.show(0.2, 0.72, 0.9, banner),
    p.show(0.8, 0.72, 0.9, banner),
    p.show(0.255, 0.83, 1, torch),
    p.show(0.745, 0.83, 1, torch),
    p.show(0.14, 0.87, 1, p.prop('shield', 100)),
    p.show(0.87, 0.87, 1, p.rounded(oval(0, -22, 24) + oval(44, -22, 24) + oval(22, -60, 24), '#585068')),
  ];
});
