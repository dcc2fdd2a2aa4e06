import { darker } from './colours.ts';
import { lastColour } from './letters.ts';
import { bevel, shadow } from './light.ts';
import { group, ink, lin, path, rad, type Stop, type Svg } from './svg.ts';

export interface Piece {
  readonly d: string;
  /** Its tones, light to dark. */
  readonly c: readonly Stop[];
  /** Lit like a ball, from this middle and with this radius. */
  readonly round?: true | readonly [number, number, number];
  /** Direction of the tones. */
  readonly dir?: readonly [number, number, number, number];
  readonly transform?: string;
  /** How soft the edge is. */
  readonly soft?: number;
  /** Width of the dark line between this piece and the ones beneath. */
  readonly seam?: number;
  /** Strength of the light on the upper edge. */
  readonly high?: number;
  /** White reflections on it. */
  readonly gloss?: readonly string[];
}

/** A thing made of pieces: one dark silhouette round all of them, then each piece with its own light. */
export function solid(pieces: readonly Piece[], { line = 12, soft = 5, drop = true } = {}): Svg {
  const face = ({ d, c, round, dir, seam, gloss = [], ...piece }: Piece) =>
    group(
      { transform: piece.transform },
      seam ? ink(d, seam) : '',
      path(d, {
        fill: round ? rad(c, round === true ? [0.36, 0.28, 0.85] : round) : lin(c, dir),
        filter: bevel(piece.soft ?? soft, darker(lastColour(c), 0.35), piece.high ?? 0.7),
      }),
      ...gloss.map((spot) =>
        path(spot, {
          fill: lin([
            ['#fff', 0, 0.9],
            ['#fff', 1, 0.12],
          ]),
        }),
      ),
    );
  return group(
    { filter: drop ? shadow(5, 4, 0.45) : undefined },
    ...pieces.map(({ d, transform }) => ink(d, line, { transform })),
    ...pieces.map(face),
  );
}
