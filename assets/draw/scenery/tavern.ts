import { mix } from '../colours.ts';
import { halo } from '../light.ts';
import { box, oval } from '../shapes.ts';
import { at, each } from '../svg.ts';
import { paintedRoom } from './painter.ts';
import { shelf } from './things.ts';

/** A counter behind half curtains: paper lanterns, a screen of wood, and steam over the pots. */
export const tavern = paintedRoom((p) => {
  const { panel, accent } = p.theme;
  const lattice =
    p.shaded(box(-96, -300, 192, 304, 4), '#fff6e4') +
    each(5, (i) => p.stroke(`M${i * 44 - 88} -300V0`, '#84442c', 5)) +
    each(6, (i) => p.stroke(`M-96 ${-i * 58 - 4}H96`, '#84442c', 5));
  const curtain = (i: number) =>
    p.shaded(
      `M-74 0H74V${118 + (i % 2) * 8}Q36 ${130 + (i % 2) * 8} 0 ${116 + (i % 2) * 8}T-74 ${122 + (i % 2) * 8}z`,
      mix(panel[0], '#20285c', 0.25),
    ) +
    (i % 2
      ? p.flat(oval(0, 60, 32), '#fffaf0') + p.flat(oval(0, 60, 22), accent)
      : p.stroke('M-44 74q22 -34 44 0t44 0M-44 52q22 -34 44 0t44 0', '#fffaf0', 6));
  const lantern = (natural: string) =>
    p.stroke('M0 -300V-60', '#40201c', 3) +
    halo(0, 0, 120, natural, 0.7) +
    p.rounded('M-30 -56Q-62 0 -30 56H30Q62 0 30 -56z', natural) +
    each(5, (i) => p.stroke(`M${-38 - (2 - Math.abs(i - 2)) * 4} ${i * 22 - 44}H${38 + (2 - Math.abs(i - 2)) * 4}`, '#a02c1c', 2)) +
    p.flat(box(-24, -66, 48, 12, 3) + box(-24, 54, 48, 12, 3), '#40201c');
  const steam = each(3, (i) => p.stroke(`M${i * 34 - 34} -78q-18 -26 0 -52t0 -54`, '#ffffff', 9)).replace(
    /stroke="/g,
    'opacity="0.3" stroke="',
  );
  const pot = steam + p.rounded('M-62 -58H62V-16Q62 4 40 4H-40Q-62 4 -62 -16z', '#8c94b0') + p.shaded(box(-70, -70, 140, 16, 8), '#c0c8e0');
  return [
    p.shaded(p.strip(0, 0.8), mix('#e8b478', panel[0], 0.2)),
    p.row(0, 300, 1, () => p.rounded(box(-13, 0, 26, 1100), '#783c24')),
    p.put(0.15, 0.66, 1, lattice),
    p.put(0.85, 0.36, 1, shelf(p, 'sake', 'steaming-bowl', 'teapot')),
    p.put(0.85, 0.53, 1, shelf(p, 'bento-box', 'teacup-without-handle', 'sake')),
    p.row(0.1, 150, 1, curtain),
    p.shaded(p.strip(0.075, 0.11), '#783c24'),
    p.shaded(p.strip(0.74, 0.79), '#f0b870'),
    p.shaded(p.strip(0.79), '#904c2c'),
    p.row(0.79, 60, 1, () => p.stroke('M0 0V300', '#5c2c1c', 4)),
    p.put(0.15, 0.755, 1, pot),
    p.put(0.82, 0.76, 1, p.prop('sushi', 96), at(84, 0, 1, p.prop('chopsticks', 64))),
    p.pair(0.235, 0.38, 0.95, lantern('#ff6a3c')),
    p.pair(0.07, 0.42, 1.1, lantern('#ffb84a')),
  ];
});
