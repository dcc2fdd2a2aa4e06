import { container, holder, list, scene, sprite } from '../engine/scenes/source.ts';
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
    list('games', {
      flow: 'right',
      gap: 16,
      padding: 28,
      margin: [0, 88, 0, 126],
      safe: true,
      upright: { flow: 'down', gap: 10, margin: [0, 134, 0, 120] },
    }),
    holder('banner', { at: 'left', x: 28, size: [262, 484], margin: [0, 92, 0, 132], upright: { gone: true } }),
    holder('bottomBar', { at: 'bottom', size: ['100%', 116] }),
    holder('topPanel', { at: 'top', size: ['100%', 70], upright: { size: ['100%', 118] } }),
  ),
);
