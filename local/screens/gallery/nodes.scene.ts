import { clip, column, container, forever, full, holder, par, row, scene, sprite, to } from '../../../src/engine/scenes/source.ts';
import { card } from './card.ts';

const chest = (look = {}) => sprite('ui/chest', { size: [84, 76], ...look });
const slide = (way: number) => forever(to({ x: [-way, way] }, 1600, 'linear'), to({ x: -way }, 1600, 'linear'));

export default scene(
  'Gallery/sceneNodes.object',
  container(
    {},
    sprite('ui/panel-blue', { size: full, margin: -20 }),
    column(
      { size: full, safe: true, columns: 3, gap: 16, upright: { size: full, safe: true, columns: 2, gap: 12 } },
      card(
        'STRETCHED',
        column(
          { gap: 14 },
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
        'CUT OFF',
        clip(
          { size: ['80%', '70%'] },
          sprite('ui/panel-teal', { size: full }),
          clip({ size: ['60%', '60%'] }, sprite('ui/panel-pink', { size: full }), chest({ states: { go: slide(140) }, state: 'go' })),
          chest({ at: 'bottom', y: 30, states: { go: slide(200) }, state: 'go' }),
        ),
      ),
      card(
        'LIGHT',
        clip(
          { size: full },
          sprite('fx/rays', { blend: 'add', states: { turn: forever(to({ angle: [0, 360] }, 30_000, 'linear')) }, state: 'turn' }),
          sprite('ui/coin', {
            size: [110, 110],
            states: { turn: forever(to({ scaleX: [1, -1] }, 900), to({ scaleX: 1 }, 900)) },
            state: 'turn',
          }),
        ),
      ),
      card(
        'COLOURS',
        column(
          { gap: 16 },
          row(
            { gap: 16 },
            chest({ tint: '#ff6040' }),
            chest({ alpha: 0.4 }),
            chest({
              states: { blink: forever(par(to({ tint: ['#ffffff', '#40a0ff'] }, 800)), to({ tint: '#ffffff' }, 800)) },
              state: 'blink',
            }),
          ),
          row({ id: 'effects', gap: 16 }, chest(), chest(), chest(), chest()),
        ),
      ),
      card(
        'MASKED',
        sprite('ui/star', { id: 'star', size: [200, 190] }),
        sprite('fx/halo', { id: 'shine', size: [120, 400], blend: 'add' }),
      ),
      card('BENT', holder('flag', { size: ['80%', 90] })),
    ),
  ),
);
