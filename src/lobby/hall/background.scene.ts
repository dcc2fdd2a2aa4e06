import { container, forever, par, scene, type SourceNode, sprite, to, wait } from '../../engine/scenes/source.ts';
import { glint } from '../../framework/look/parts.ts';

/** Spread evenly without a pattern, from -1 to 1. */
const spread = (i: number, step: number) => 2 * ((i * step) % 1) - 1;

const animation = (name: string, count: number, make: (i: number, x: number, y: number) => SourceNode) =>
  scene(
    `Lobby/BackgroundAnimation/scene${name}.object`,
    container(
      {},
      Array.from({ length: count }, (_, i) => make(i, 720 * spread(i + 1, 0.618), spread(i + 1, 0.755))),
    ),
  );

/** A light that comes, drifts by so many units, and goes. */
const drifting = (tint: string, size: number, by: number, ms: number) => (i: number, x: number, y: number) =>
  sprite('fx/halo', {
    x,
    y: 400 * y,
    size: [size + (i % 3) * 8, size + (i % 3) * 8],
    tint,
    alpha: 0,
    states: {
      drift: [
        wait((i * 977) % ms),
        forever(par(to({ y: [-by / 2, by / 2] }, ms, 'linear'), [to({ alpha: [0, 1] }, ms / 4), wait(ms / 2), to({ alpha: 0 }, ms / 4)])),
      ],
    },
    state: 'drift',
  });

export default [
  animation('Stars', 10, (i, x, y) => glint(22 + (i % 3) * 8, { x, y: (i % 2 ? -276 : 236) + 10 * y }, 3400 + i * 530)),
  animation('Snow', 36, drifting('#ffffff', 14, 420, 9000)),
  animation('Lanterns', 16, drifting('#ffb648', 34, -300, 12_000)),
];
