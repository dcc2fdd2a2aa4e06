import { box, oval } from '../shapes.ts';
import { at, each, lin, path } from '../svg.ts';
import { paintedRoom } from './painter.ts';
import { barrel } from './things.ts';

/** Inside a barn: sun between the planks, a loft full of hay, milk cans, and the meadow beyond an open door. */
export const barn = paintedRoom((p) => {
  const { sky, light } = p.theme;
  const plank = () =>
    p.shaded(box(-33, 0, 66, 1100), p.pick(['#b8683c', '#a85c34', '#c47844'])) +
    p.lamp(box(31, 60 + p.chance() * 120, 4, 160 + p.chance() * 200, 2), 0, 0, 0);
  const door =
    p.shaded('M-130 4V-236L0 -306L130 -236V4z', '#fff4e4') +
    path('M-112 4V-226L0 -286L112 -226V4z', { fill: lin(sky) }) +
    p.shaded('M-112 4V-66Q-40 -104 20 -72T112 -84V4z', '#68c048') +
    p.shaded(oval(60, -104, 26) + oval(40, -88, 18) + oval(80, -88, 18), '#3c9c44') +
    p.stroke('M-112 -34H112M-112 -12H112M-70 -48V4M0 -48V4M70 -48V4', '#fffaf0', 6);
  const bale =
    p.shaded(box(-62, -62, 124, 66, 10), '#f0bc44') +
    p.stroke('M-24 -62V4M24 -62V4', '#b87420', 5) +
    each(9, (i) => p.stroke(`M${i * 13 - 54} -50l8 44`, '#ffe080', 2));
  const can =
    p.rounded('M-30 4V-58Q-30 -78 -16 -84V-98H16V-84Q30 -78 30 -58V4z', '#c8d4ec') +
    p.shaded(box(-22, -108, 44, 13, 5), '#eef4ff') +
    p.stroke('M-30 -40H30', '#8898c0', 4);
  const lantern =
    p.stroke('M0 -170V-34', '#40241c', 4) +
    p.lamp(box(-17, -34, 34, 46, 9), 0, -10, 130) +
    p.shaded('M-24 -34L0 -54L24 -34zM-24 12h48v9h-48z', '#604038');
  return [
    p.row(0, 68, 1, plank),
    each(5, (i) => p.put(0.12 + i * 0.19, 0, 1, p.beam(-170, 640, 50, 0.3))),
    p.put(0.15, 0.78, 1.05, door),
    p.shaded(p.strip(0.28, 0.325), '#7c4024'),
    p.row(0.285, 128, 0.92, () => bale, 0.2),
    p.row(0.285, 250, 0.8, () => p.stroke('M0 0L60 90M250 0L190 90', '#7c4024', 16)),
    p.shaded(p.strip(0.28, 0.32), '#8c4c2c'),
    p.shaded(p.strip(0.78), '#d8a05c'),
    p.strew(110, 0.79, 1, () => p.stroke('M-16 0l30 -5', '#ffe080', 3)),
    p.put(0.86, 0.8, 1, at(0, -62, 1, bale), at(-66, 0, 1, bale), at(62, 0, 1, bale)),
    p.put(0.24, 0.84, 1.05, can, at(-58, 8, 0.9, can)),
    p.put(0.95, 0.87, 1, barrel(p)),
    p.put(0.79, 0.47, 1, lantern),
    p.motes(50, light),
  ];
});
