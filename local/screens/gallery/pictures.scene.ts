import {
  column,
  container,
  fill,
  forever,
  type Form,
  frames,
  full,
  holder,
  mesh,
  row,
  sprite,
  tiles,
  to,
} from '../../../src/engine/scenes/source.ts';
import { card, page } from './card.ts';
import { playing } from './steps.ts';

const framed = (stretch: 'fit' | 'pan', width: number, height: number) =>
  container({ size: [width, height] }, fill('#1a0838'), sprite('ui/chest', { size: full, stretch }));

/** A flag in the wind, at four moments of a wave. */
const waves = [0, 1, 2, 3].map((moment): Form => (x, y) => [x, y + Math.sin(x * 9 - (moment * Math.PI) / 2) * 0.2 * x]);
const heaps = ['ui/coins-3', 'ui/coins-4', 'ui/coins-5', 'ui/coins-6'];

export default page(
  'Pictures',
  card(
    'STRETCHED',
    column(
      { gap: 14, fit: 1 },
      row(
        { gap: 14 },
        [60, 100, 170].map((width) => sprite('ui/button-green', { size: [width, 72] })),
      ),
      row(
        { gap: 14 },
        [24, 44, 72, 100].map((height) => sprite('ui/button-gold', { size: [76, height] })),
      ),
    ),
  ),
  card(
    'FITTED, AND FILLING THE BOX',
    column(
      { gap: 12, fit: 1 },
      (['fit', 'pan'] as const).map((stretch) => row({ gap: 12 }, framed(stretch, 180, 100), framed(stretch, 60, 100))),
    ),
  ),
  card('TILES', tiles('ui/star', playing(forever(to({ offsetX: [0, 6000], offsetY: [0, 3000] }, 120_000, 'linear'))))),
  card('FRAMES', frames(heaps, { fit: 0.9, ...playing(forever(to({ frame: [0, heaps.length] }, 2000, 'linear'))) })),
  card(
    'MESH',
    mesh('ui/ribbon-gold', [24, 1], waves, { size: ['90%', 90], ...playing(forever(to({ frame: [0, waves.length] }, 1200, 'linear'))) }),
  ),
  card('SWARM', holder('swarm')),
);
