/*
 * Paints pyramids against a low sun as joined SVG strings, going from stars and rays through
 * clouds and pyramids to dunes and palms. The sun and pyramids scale with the shorter side of the
 * picture, so a wide one does not swell them. Nothing here draws random numbers itself; the seed
 * goes to the stars and dunes, with offsets that keep the dunes from repeating.
 */
import { darker, lighter, mix } from '../colours.ts';
import { halo, rays } from '../light.ts';
import { oval, poly } from '../shapes.ts';
import { group, lin, path, rad, type Svg } from '../svg.ts';
import type { Theme } from '../theme.ts';
import { cloud, hills, stars } from './land.ts';

/** Pyramids and palms before a setting sun. */
export function desert({ sky, far, mid, near, light, night, calm }: Theme, width: number, height: number, seed: number): Svg {
  const [sunX, sunY, size] = [width * 0.5, height * 0.5, Math.min(width, height)];
  // A second triangle from the same apex darkens the right side: with a height of 100 the face
  // spans -95 to 95 at the base and the shade 20 to 95. Its opacity is scaled by the pyramid's, so
  // fainter ones keep the same contrast. All stand at 0.7 of the height, where the first dune is
  // painted after them.
  const pyramid = (x: number, high: number, opacity: number) => {
    const y = height * 0.7;
    return (
      path(
        poly([
          [x, y - high],
          [x + high * 0.95, y],
          [x - high * 0.95, y],
        ]),
        { fill: lin([lighter(far, 0.35), far]), opacity },
      ) +
      path(
        poly([
          [x, y - high],
          [x + high * 0.95, y],
          [x + high * 0.2, y],
        ]),
        { fill: near, opacity: 0.38 * opacity },
      )
    );
  };
  // Six copies of one leaf turn about (29, -150), the middle of the trunk's top. A negative
  // horizontal scale mirrors the whole palm.
  const palm = (x: number, y: number, scale: number, mirrored = false) =>
    group(
      { transform: `translate(${x} ${y}) scale(${mirrored ? -scale : scale} ${scale})` },
      path('M-6 40V0C-2 -60 8 -110 24 -150L34 -148C22 -106 12 -58 12 0V40z', { fill: near }),
      ...[-178, -150, -112, -70, -32, -2].map((degrees) =>
        group(
          { transform: `translate(29 -150) rotate(${degrees})` },
          path('M0 0C26 -20 62 -16 88 10C60 0 28 4 0 0z', { fill: mix(near, '#1a7a5c', 0.45) }),
        ),
      ),
    );
  // Stars reach full strength once night is 0.5. A calm theme leaves out the palms but keeps the
  // last dune, which is painted over their feet.
  return (
    stars(width, height * 0.3, 80, seed, Math.min(1, 2 * night)) +
    rays(sunX, sunY, width * 0.7, 18, light, 0.32) +
    halo(sunX, sunY, size * 0.6, light, 0.9) +
    path(oval(sunX, sunY, size * 0.13), { fill: rad(['#ffffff', '#fff3b0', '#ffd25a'], [0.5, 0.5, 0.6]) }) +
    cloud(width * 0.2, height * 0.24, 1.4, lighter(sky[2], 0.4), 0.35) +
    cloud(width * 0.82, height * 0.18, 1.7, lighter(sky[2], 0.4), 0.3) +
    pyramid(width * 0.16, size * 0.27, 0.95) +
    pyramid(width * 0.3, size * 0.16, 0.85) +
    pyramid(width * 0.86, size * 0.32, 1) +
    path(hills(width, height, height * 0.7, 16, seed + 1), { fill: lin([lighter(far, 0.25), mid]) }) +
    path(hills(width, height, height * 0.8, 26, seed + 2, 4), { fill: lin([lighter(mid, 0.18), near]) }) +
    (calm
      ? ''
      : palm(width * 0.05, height * 0.92, 1.7) + palm(width * 0.11, height * 0.96, 1.2) + palm(width * 0.96, height * 0.93, 1.7, true)) +
    path(hills(width, height, height * 0.94, 20, seed + 5, 5), { fill: lin([mid, darker(near, 0.25)]) })
  );
}
