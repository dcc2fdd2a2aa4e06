import { blur, halo } from '../../../../assets/draw/light.ts';
import { random } from '../../../../assets/draw/random.ts';
import { box, oval, poly } from '../../../../assets/draw/shapes.ts';
import { each, group, lin, path, rad, type Svg, within } from '../../../../assets/draw/svg.ts';
import { drawing, type Drawings } from '../../../../assets/package.ts';

const people = ['#5c2c94', '#7a2c80', '#3e3494', '#6c2a64'];

/** Inside a circus tent: its canvas runs together over the ring, and people sit behind the barrier at `edge`. */
function bigTop(width: number, height: number, edge: number): Svg {
  const middle = width / 2;
  const seats = edge - 200;
  const stripes = 22;
  const apart = (width * 2.4) / stripes;
  const chance = random(381);
  const canvas = each(stripes, (i) => {
    const x = middle + (i - stripes / 2) * apart;
    return path(
      poly([
        [middle, -260],
        [x, seats + 30],
        [x + apart, seats + 30],
      ]),
      { fill: lin(i % 2 ? ['#3c1084', '#8a3cdc'] : ['#7a1058', '#f0508c']) },
    );
  });
  const lamps = (sag: number, top: number) =>
    each(Math.ceil(width / 64) + 1, (i) => {
      const [x, y] = [i * 64, top + sag * Math.sin((Math.PI * ((i * 64) % 512)) / 512)];
      return halo(x, y, 40, '#ffd86a', 0.7) + path(oval(x, y, 8), { fill: '#fff6c8' });
    });
  const crowd = each(3, (line) =>
    each(Math.ceil(width / 54) + 1, (i) => {
      const [x, y] = [i * 54 + (line % 2) * 27 + chance() * 12, seats + 50 + line * 52 + chance() * 10];
      const cloth = people[Math.floor(chance() * people.length)]!;
      return path(`M${x - 25} ${y + 62}Q${x - 25} ${y + 16} ${x} ${y + 16}T${x + 25} ${y + 62}z${oval(x, y, 16)}`, { fill: cloth });
    }),
  );
  const barrier = each(Math.ceil(width / 90), (i) =>
    path(box(i * 90, edge - 34, 90, 62), { fill: lin(i % 2 ? ['#fff4e0', '#e0a8b8'] : ['#ff6478', '#b0143c']) }),
  );
  const floor = height - edge;
  const sawdust = box(0, edge, width, floor);
  const rings = each(4, (i) => {
    const wide = middle * (1.5 - i * 0.34);
    return path(oval(middle, edge + floor * 0.54, wide, Math.min(wide * 0.9, floor * (0.62 - i * 0.14))), {
      fill: i % 2 ? '#e88a4a' : '#ffb86a',
      opacity: 0.5,
    });
  });
  const paper = each(70, () => {
    const [x, y] = [chance() * width, edge + 50 + chance() * floor];
    return path(oval(x, y, 7, 4), { fill: ['#ff7ab8', '#8ae0ff', '#fff08a', '#b88aff'][Math.floor(chance() * 4)], opacity: 0.8 });
  });
  return (
    path(box(0, 0, width, height), { fill: '#2c0c5c' }) +
    canvas +
    lamps(46, seats - 60) +
    path(box(0, seats + 20, width, 240), { fill: lin(['#2c0c5c', '#4a1880']) }) +
    group({ filter: blur(3, 0.1) }, crowd) +
    within(sawdust, path(sawdust, { fill: lin(['#c8603c', '#f09850', '#c0583c']) }), rings, paper) +
    barrier +
    path(box(0, edge - 42, width, 14, 7) + box(0, edge + 22, width, 12, 6), { fill: lin(['#fff3a0', '#f0a020']) }) +
    path(box(0, edge + 34, width, 50), {
      fill: lin([
        ['#2a0640', 0, 0.45],
        ['#2a0640', 1, 0],
      ]),
    }) +
    path(box(0, 0, width, height), {
      fill: rad(
        [
          ['#1c0638', 0.5, 0],
          ['#1c0638', 1, 0.6],
        ],
        [0.5, 0.5, 0.75],
      ),
    })
  );
}

export const insideBigTop: Drawings = {
  world: drawing(1600, 720, () => bigTop(1600, 720, 400), { over: 0, maxScale: 1 }),
  'world-upright': drawing(720, 1600, () => bigTop(720, 1600, 560), { over: 0, maxScale: 1 }),
};
