import { container, full, holder, list, row, scene, sprite } from '../engine/scenes/source.ts';
import { halo } from '../framework/look/parts.ts';

/** The hall of machines between the two bars. Machines run on to the right, upright they run down. */
export default scene(
  'Lobby/scene@.object',
  container(
    {},
    container(
      { id: 'background', tint: '#a898c8' },
      sprite('ui/harbour', { fit: 'cover', upright: { gone: true } }),
      sprite('ui/harbour-upright', { fit: 'cover', gone: true, upright: { gone: false } }),
    ),
    halo(1240, '#b06aff', { alpha: 0.45, y: -30 }),
    row(
      { size: full, margin: [0, 70, 0, 104], upright: { margin: [0, 118, 0, 84] } },
      container({ id: 'bannerRoom', size: [290, '100%'], hidden: true, narrow: { gone: true }, upright: { gone: true } }),
      list('games', { flow: 'right', gap: 16, padding: 24, size: full, upright: { flow: 'down', gap: 10 } }),
    ),
    holder('banner', { margin: [0, 70, 0, 104], narrow: { gone: true }, upright: { gone: true } }),
    holder('bottomBar', { at: 'bottom', size: ['100%', 116] }),
    holder('topPanel', { at: 'top', size: ['100%', 70], upright: { size: ['100%', 118] } }),
  ),
);
