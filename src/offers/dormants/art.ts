/*
 * Draws one sunrise in two formats for the popup and the lobby window, and a piece of luggage for
 * the popup. Everything in the sunrise is placed by the width, the height and the sun's x, so both
 * formats share the code.
 */
import { halo, rays } from '../../../assets/draw/light.ts';
import { noto } from '../../../assets/draw/noto.ts';
import { box, oval } from '../../../assets/draw/shapes.ts';
import { each, lin, line, path, type Svg } from '../../../assets/draw/svg.ts';
import { art, drawing, symbolDrawing } from '../../../assets/package.ts';

/** The sun comes out of the sea, `x` from the left. */
const sunrise = (width: number, height: number, x: number) => (): Svg => {
  const sea = height * 0.66;
  // Each wave is a chain of curves 100 wide. A width of 1000 takes 10 + 1 of them, the extra one
  // making up for the start at -40.
  const wave = (i: number) => {
    const y = sea + 16 + i * 26;
    return line(`M${-40 + (i % 2) * 50} ${y}${`q25 -12 50 0t50 0`.repeat(Math.ceil(width / 100) + 1)}`, '#fff0d0', 4, { opacity: 0.28 });
  };
  // Painted from back to front: the sea comes after the sun and hides its lower half, then the
  // light on the water and the waves go on top.
  return (
    path(box(0, 0, width, height), { fill: lin(['#5a2a9c', '#e04c8c', '#ff9a5c', '#ffd88a']) }) +
    rays(x, sea, width, 22, '#fff4c0', 0.55) +
    halo(x, sea, 240, '#fffbe0', 1) +
    path(oval(x, sea, 92), { fill: lin(['#fffdf0', '#ffe27a']) }) +
    each(4, (i) =>
      path(
        oval(width * (0.2 + i * 0.25), height * (0.14 + (i % 2) * 0.12), 70, 13) +
          oval(width * (0.24 + i * 0.25), height * (0.12 + (i % 2) * 0.12), 40, 16),
        { fill: '#ffe4e0', opacity: 0.5 },
      ),
    ) +
    path(box(0, sea, width, height - sea), { fill: lin(['#f0708c', '#9a2c84', '#481468']) }) +
    path(`M${x - 60} ${sea}H${x + 60}L${x + 110} ${height}H${x - 110}z`, { fill: '#ffe8a8', opacity: 0.35 }) +
    each(7, wave)
  );
};

export default [
  art('DormantUser/WelcomePopup', {
    pictures: {
      sunrise: drawing(1000, 560, sunrise(1000, 560, 230), { maxScale: 1 }),
      luggage: symbolDrawing(170, () => noto('luggage')),
    },
  }),
  art('DormantUser/LobbyPreview', { pictures: { sunrise: drawing(420, 484, sunrise(420, 484, 210), { maxScale: 1 }) } }),
];
