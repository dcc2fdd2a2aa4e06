import { glint, halo, rays } from '../../../../assets/draw/light.ts';
import { box, oval, ring } from '../../../../assets/draw/shapes.ts';
import { solid } from '../../../../assets/draw/solid.ts';
import { each, lin, line, path, type Svg, turn } from '../../../../assets/draw/svg.ts';
import { METAL } from '../../../../assets/draw/treasure.ts';

/** A ring of stones round a black diamond, on a field of 256. */
export const blackRing = (): Svg => {
  const stones = ring(128, 128, 12, 100);
  return (
    solid([{ d: `${oval(128, 128, 116)}${oval(128, 128, 84)}`, c: METAL, soft: 5 }], { line: 8 }) +
    stones
      .map(([x, y], i) =>
        solid([{ d: oval(x, y, 9), c: i % 2 ? ['#ffffff', '#b8e8ff', '#5a9ce0'] : ['#ffc0d8', '#f0407c', '#8c0c44'], soft: 2 }], {
          line: 3,
          drop: false,
        }),
      )
      .join('') +
    path(oval(128, 128, 82), { fill: lin(['#2c1838', '#0c0614']) }) +
    solid(
      [
        { d: 'M84 92H172L198 122L128 190L58 122z', c: ['#8c80b8', '#3c2c60', '#140a28'], soft: 5 },
        { d: 'M84 92L104 122L128 92L152 122L172 92L198 122H58z', c: ['#f0e8ff', '#9c8cd0', '#54448c'], soft: 2, seam: 3 },
        { d: 'M104 122H152L128 190z', c: ['#6c5ca0', '#2c1c4c', '#140a28'], soft: 2, seam: 3 },
      ],
      { line: 8 },
    ) +
    glint(186, 88, 26)
  );
};

/** Black velvet with golden fans, as in the hall of a grand hotel. */
export const velvetWall = (width: number, height: number): Svg => {
  const step = 104;
  const fan = (x: number, y: number) =>
    each(4, (i) =>
      line(`M${x - 46 + i * 10} ${y}A${46 - i * 10} ${46 - i * 10} 0 0 1 ${x + 46 - i * 10} ${y}`, '#e8b04c', 2, { opacity: 0.3 }),
    );
  return (
    path(box(0, 0, width, height), { fill: lin(['#4a1434', '#1c0818', '#08040c']) }) +
    each(Math.ceil(height / 52) + 1, (row) => each(Math.ceil(width / step) + 1, (i) => fan(i * step + (row % 2) * 52, row * 52))) +
    rays(width / 2, 0, height, 16, '#ffd890', 0.1) +
    turn(0, 0, 0, halo(width / 2, 0, width * 0.45, '#ffcf70', 0.25))
  );
};
