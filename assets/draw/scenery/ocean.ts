/*
 * Draws an underwater picture straight in the units of width and height, without the painter's
 * scaling. The pieces are joined from back to front: light, far hills, fish, front sand, weeds,
 * coral, bubbles. Beams, weeds and bubbles draw from one shared generator made from the seed, so
 * changing how many numbers one of them takes alters those that follow.
 */
import { darker, lighter, mix } from '../colours.ts';
import { halo } from '../light.ts';
import { random } from '../random.ts';
import { oval, poly } from '../shapes.ts';
import { at, each, lin, line, path, round2 as n, type Svg } from '../svg.ts';
import type { Theme } from '../theme.ts';
import { hills } from './land.ts';

const branches =
  'M-8 0C-10 -40 -50 -50 -46 -92M-6 -36C-4 -70 -14 -100 0 -128M4 -30C12 -56 46 -60 44 -104M-28 -62C-34 -76 -62 -78 -66 -96M24 -66C34 -80 58 -76 66 -92';
/**
 * The same branches are drawn twice, 24 wide in the dark tone and 16 wide above it. The shift by
 * -2 leaves 2 units of dark rim at the upper left and 6 at the lower right, which gives the coral
 * its shadow.
 */
const coral = (x: number, y: number, scale: number, colour: string): Svg =>
  at(x, y, scale, line(branches, darker(colour, 0.35), 24), line(branches, colour, 16, { transform: 'translate(-2 -2)' }));
const fish = (x: number, y: number, scale: number, colour: string): Svg =>
  at(
    x,
    y,
    scale,
    path('M-30 0C-14 -20 16 -18 32 0C16 18 -14 20 -30 0L-50 -15L-46 0L-50 15z', { fill: lin([lighter(colour, 0.45), colour]) }),
    path(oval(17, -3, 3.6), { fill: '#fff' }),
    path(oval(18, -3, 2), { fill: '#112233' }),
  );

/** A reef in beams of light. */
export function ocean({ far, mid, near, light, accent }: Theme, width: number, height: number, seed: number): Svg {
  const chance = random(seed);
  // Indices 0 to 8 spread the beams from the left edge to the right. A beam leans left and widens:
  // 24 at the top becomes 24 * 2.6 + 110, about 172, at the bottom. It has faded out at three
  // quarters of its height.
  const beam = (i: number) => {
    const x = width * (i / 8) + chance() * 50;
    const wide = 24 + chance() * 60;
    return path(
      poly([
        [x, -10],
        [x + wide, -10],
        [x + wide * 2.6 - 210, height],
        [x - 320, height],
      ]),
      {
        fill: lin([
          [light, 0, 0.34],
          [light, 0.75, 0],
        ]),
      },
    );
  };
  const weed = (i: number) => {
    // The first eight weeds stand in the left quarter and the others in the right, which keeps the
    // middle clear.
    const x = i < 8 ? chance() * width * 0.25 : width - chance() * width * 0.25;
    const high = height * (0.14 + chance() * 0.26);
    const colour = mix('#18a878', mid, chance() * 0.6);
    const sway = 14 + chance() * 10;
    // `up` turns a part of the weed's height into a y: 0 is the lower edge of the picture and 1
    // the tip.
    const [up, tip] = [(part: number) => n(height - high * part), n(height - high)];
    // One curve climbs to the tip and the other returns to a point `sway` further right, so the
    // weed is broad at its foot and pointed above.
    const d = `M${n(x)} ${n(height)}C${n(x - sway * 2)} ${up(0.35)} ${n(x + sway * 2)} ${up(0.65)} ${n(x)} ${tip}C${n(x + sway * 3)} ${up(0.6)} ${n(x)} ${up(0.3)} ${n(x + sway)} ${n(height)}z`;
    return path(d, { fill: lin([lighter(colour, 0.3), colour]) });
  };
  const bubble = () => {
    // The cube keeps most bubbles small: a draw of 0.5 gives a radius of 5.25, though 21 is the
    // upper limit.
    const [x, y, r] = [chance() * width, chance() * height, 3 + chance() ** 3 * 18];
    return (
      path(oval(x, y, r), { fill: light, 'fill-opacity': 0.1, stroke: '#fff', 'stroke-width': 1.4, 'stroke-opacity': 0.5 }) +
      path(oval(x - r * 0.35, y - r * 0.35, r * 0.22), { fill: '#fff', opacity: 0.8 })
    );
  };
  return (
    halo(width * 0.5, 0, width * 0.6, '#ffffff', 0.7, height * 0.6) +
    each(9, beam) +
    path(hills(width, height, height * 0.7, 40, seed), { fill: far, opacity: 0.55 }) +
    path(hills(width, height, height * 0.8, 34, seed + 2), { fill: lin([mid, near]), opacity: 0.85 }) +
    fish(width * 0.13, height * 0.3, 1, accent) +
    fish(width * 0.2, height * 0.36, 0.7, accent) +
    fish(width * 0.85, height * 0.24, 0.9, '#ffd24a') +
    fish(width * 0.92, height * 0.3, 0.6, '#ffd24a') +
    fish(width * 0.78, height * 0.33, 0.6, '#ffd24a') +
    path(hills(width, height, height * 0.9, 20, seed + 3), { fill: lin([mix(near, '#e8c890', 0.4), near]) }) +
    each(16, weed) +
    coral(width * 0.06, height, 1.5, accent) +
    coral(width * 0.95, height, 1.7, '#ff9ac8') +
    coral(width * 0.2, height, 0.9, '#ffc04a') +
    coral(width * 0.82, height, 0.9, '#b070ff') +
    each(46, bubble)
  );
}
