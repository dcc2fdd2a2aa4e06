/*
 * Draws the sky with its sun and clouds, then three hills from far to near, each with its own seed
 * and painted over the one before. The mill stands behind the second hill and the trees behind the
 * third, so the land hides their feet where it rises. Blossoms and large sunflowers finish the
 * foreground. Positions are parts of the width and height, while unit sets the size of the mill,
 * trees, flowers and sun.
 */
import { darker, lighter, mix } from '../colours.ts';
import { halo, rays } from '../light.ts';
import { random } from '../random.ts';
import { box, oval, poly } from '../shapes.ts';
import { at, each, group, lin, line, path, rad, type Svg } from '../svg.ts';
import type { Theme } from '../theme.ts';
import { cloud, hills } from './land.ts';

/**
 * The origin is the centre of the flower head, not the foot: the stalk runs 150 downwards. Placing
 * one therefore means choosing where the face goes. The disc comes last to cover the petal roots.
 */
const sunflower = (x: number, y: number, scale: number): Svg =>
  at(
    x,
    y,
    scale,
    line('M0 0C-4 40 6 80 0 150', '#1f7a34', 10),
    path('M0 84C30 60 58 66 66 78C46 98 20 100 0 92zM0 116C-30 92 -58 98 -66 110C-46 130 -20 132 0 124z', {
      fill: lin(['#8ade4a', '#2a8a3a']),
    }),
    ...Array.from({ length: 14 }, (_, i) =>
      group(
        { transform: `rotate(${(i * 360) / 14})` },
        path('M0 -20C-14 -34 -10 -58 0 -66C10 -58 14 -34 0 -20z', {
          fill: lin(['#fff08a', '#ffb01e']),
          stroke: '#c8780a',
          'stroke-width': 2,
        }),
      ),
    ),
    path(oval(0, 0, 27), { fill: rad(['#b06a2a', '#5a2a0c']) }),
  );
/**
 * The origin lies at the trunk, with the crown above it from about -34 upwards. Fruit spots are
 * fixed within the crown, so a new outline needs new spots.
 */
const tree = (x: number, y: number, scale: number, crown: string, fruit: string): Svg =>
  at(
    x,
    y,
    scale,
    path(box(-9, -40, 18, 60, 6), { fill: lin(['#a8683a', '#5a3014']) }),
    path('M-62 -62C-78 -98 -44 -128 -22 -122C-10 -150 36 -146 44 -116C76 -116 82 -74 58 -58C44 -34 -46 -34 -62 -62z', {
      fill: lin([lighter(crown, 0.4), crown, darker(crown, 0.2)]),
    }),
    ...[
      [-36, -78],
      [-4, -102],
      [30, -82],
      [4, -62],
      [48, -70],
      [-22, -58],
    ].map(([fx, fy]) => path(oval(fx!, fy!, 8), { fill: rad([lighter(fruit, 0.5), fruit], [0.35, 0.3, 0.7]) })),
  );

/** Hills in the morning sun, with an orchard, a mill and sunflowers. */
export function meadow({ sky, far, mid, near, light, accent }: Theme, width: number, height: number, seed: number): Svg {
  const chance = random(seed);
  // Equals 1 at 1280 by 720. A narrow picture is limited by its width: 720 by 1280 gives 576 / 720
  // = 0.8, so the trees do not crowd it.
  const unit = Math.min(width * 0.8, height) / 720;
  // Moving to the hub at -92 before rotating makes the four blades turn about the hub and not
  // about the foot.
  const mill = (x: number, y: number, scale: number) =>
    at(
      x,
      y,
      scale,
      path(
        poly([
          [-26, 0],
          [-18, -96],
          [18, -96],
          [26, 0],
        ]),
        { fill: lin(['#fffaf0', '#e8c8a0'], [0, 0, 1, 0]) },
      ),
      path('M-24 -94L0 -122L24 -94z', { fill: accent }),
      path(box(-8, -26, 16, 26, 7), { fill: '#7a3a18' }),
      ...[20, 110, 200, 290].map((degrees) =>
        group(
          { transform: `translate(0 -92) rotate(${degrees})` },
          path(box(-3, -72, 6, 72, 2), { fill: '#8a5a34' }),
          path(box(3, -70, 17, 54, 3), { fill: '#fff', opacity: 0.9 }),
        ),
      ),
    );
  const blossom = () => {
    const [x, y] = [chance() * width, height * (0.82 + chance() * 0.18)];
    // The factor 4 must match the number of colours: a chance of 0.6 gives 2, the pink. A larger
    // factor could pick past the end and leave no fill.
    return path(oval(x, y, 3.5 + chance() * 3.5), { fill: ['#fff', '#ffe45a', '#ff8ac0', accent][Math.floor(chance() * 4)] });
  };
  // Halo, rays and disc share one centre at 0.22, 0.2, so the sun moves only if all three change.
  return (
    halo(width * 0.22, height * 0.2, height * 0.5, light, 0.95) +
    rays(width * 0.22, height * 0.2, Math.max(width, height) * 0.7, 22, light, 0.35) +
    path(oval(width * 0.22, height * 0.2, 58 * unit), { fill: rad(['#ffffff', '#fff6b0', '#ffd84a'], [0.45, 0.4, 0.7]) }) +
    cloud(width * 0.48, height * 0.14, 1.4, '#fff', 0.9) +
    cloud(width * 0.74, height * 0.22, 1.1, '#fff', 0.8) +
    cloud(width * 0.93, height * 0.1, 1.6, '#fff', 0.9) +
    path(hills(width, height, height * 0.6, 40, seed), { fill: lin([mix(far, sky[2], 0.45), far]) }) +
    mill(width * 0.68, height * 0.585, 1.15 * unit) +
    path(hills(width, height, height * 0.7, 34, seed + 1), { fill: lin([lighter(mid, 0.25), mid]) }) +
    tree(width * 0.08, height * 0.76, 1.5 * unit, near, '#f0303a') +
    tree(width * 0.19, height * 0.71, 0.95 * unit, near, '#ffb01e') +
    tree(width * 0.9, height * 0.77, 1.4 * unit, near, '#ff8a1e') +
    path(hills(width, height, height * 0.82, 24, seed + 2), { fill: lin([lighter(near, 0.3), near]) }) +
    each(130, blossom) +
    sunflower(width * 0.03, height * 0.86, 1.15 * unit) +
    sunflower(width * 0.1, height * 0.92, 0.85 * unit) +
    sunflower(width * 0.97, height * 0.87, 1.1 * unit) +
    sunflower(width * 0.9, height * 0.93, 0.8 * unit)
  );
}
