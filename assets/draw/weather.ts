/** What falls, glows or drifts between the player and a world, whatever stands there. */
import { lighter, mix } from './colours.ts';
import { halo } from './light.ts';
import { random } from './random.ts';
import { box, oval, type Point } from './shapes.ts';
import { each, lin, line, path, round2 as n, type Svg } from './svg.ts';
import type { Light } from './theme.ts';

type Draw = (light: Light, width: number, height: number, chance: () => number) => Svg;

const veil = (colour: string, width: number, top: number, bottom: number, strength: number): Svg =>
  path(box(0, top, width, bottom - top), {
    fill: lin([
      [colour, 0, 0],
      [colour, 0.5, strength],
      [colour, 1, 0],
    ]),
  });

const rain: Draw = ({ light, sky }, width, height, chance) =>
  veil(lighter(sky[3], 0.2), width, height * 0.5, height * 0.95, 0.3) +
  each(Math.round(width / 6), () => {
    const [x, y, long] = [chance() * width * 1.1, chance() * height, 26 + chance() * 46];
    return line(`M${n(x)} ${n(y)}l${n(-long * 0.24)} ${n(long)}`, lighter(light, 0.5), 1.4 + chance() * 1.6, {
      opacity: 0.3 + chance() * 0.4,
    });
  });

const weathers = {
  rain,
  lightning: ({ glow, sky }, width, height, chance) => {
    const bolt = (x: number, y: number, size: number, lean: number) => {
      const way: Point[] = [[x, y]];
      for (const down of [0.3, 0.22, 0.42, 0.2, 0.5, 0.34]) {
        const [px, py] = way.at(-1)!;
        way.push([px + size * (lean * 0.2 + (chance() - 0.5) * 0.62), py + size * down]);
      }
      const along = (points: readonly Point[]) => `M${points.map((point) => point.map(n).join(' ')).join('L')}`;
      const [fx, fy] = way[3]!;
      const d = along(way) + along([way[3]!, [fx - size * lean * 0.9, fy + size * 0.3], [fx - size * lean * 0.8, fy + size * 0.6]]);
      return (
        halo(x, y + size * 0.7, size * 1.7, glow, 0.5) +
        line(d, glow, size * 0.11, { opacity: 0.35 }) +
        line(d, '#ffffff', size * 0.034) +
        line(along(way.slice(0, 4)), '#ffffff', size * 0.055)
      );
    };
    const size = Math.min(width, height) * 0.2;
    return (
      veil(lighter(sky[2], 0.3), width, -height * 0.2, height * 0.34, 0.35) +
      bolt(width * 0.2, height * 0.07, size, -0.5) +
      bolt(width * 0.79, height * 0.05, size * 1.15, 0.5)
    );
  },
  snow: (_, width, height, chance) =>
    each(Math.round(width / 8), () =>
      path(oval(chance() * width, chance() * height, 1.5 + chance() ** 3 * 6), { fill: '#ffffff', opacity: 0.5 + chance() * 0.45 }),
    ),
  mist: ({ sky }, width, height) => {
    const fog = lighter(mix(sky[2], sky[3], 0.6), 0.25);
    return [0.36, 0.54, 0.7].map((y, i) => veil(fog, width, height * y, height * (y + 0.24), 0.42 + i * 0.1)).join('');
  },
  fireflies: ({ light }, width, height, chance) =>
    each(56, () => {
      const [x, y, size] = [chance() * width, height * (0.3 + chance() * 0.6), 2 + chance() * 3];
      return halo(x, y, size * 6, light, 0.8) + path(oval(x, y, size), { fill: lighter(light, 0.6) });
    }),
  aurora: ({ glow, accent }, width, height, chance) =>
    each(44, (i) => {
      const x = (width * i) / 43;
      const [y, long] = [height * (0.1 + 0.07 * Math.sin(i * 0.34)), height * (0.2 + chance() * 0.16)];
      const colour = mix(glow, accent, 0.25 + 0.25 * Math.sin(i * 0.5));
      return path(box(x - width / 50, y, width / 25, long), {
        fill: lin([
          [colour, 0, 0],
          [colour, 0.6, 0.3],
          [colour, 1, 0],
        ]),
      });
    }),
} as const satisfies Record<string, Draw>;
export type Weather = keyof typeof weathers;

export const weatherOf = (light: Light, width: number, height: number, seed: number): Svg =>
  light.weather ? weathers[light.weather](light, width, height, random(seed + 77)) : '';
