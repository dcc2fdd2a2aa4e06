import { container, full, holder, list, row, scene, slider, sprite } from '../../engine/scenes/source.ts';
import { roundButton } from '../../framework/look/buttons.ts';
import { halo } from '../../framework/look/parts.ts';

/** The hall of machines between the two bars. Machines run on to the right, upright they run down. */
export default scene(
  'Lobby/scene@.object',
  container(
    {},
    container(
      { id: 'background' },
      sprite('ui/harbour', { fit: 'cover', upright: { gone: true } }),
      sprite('ui/harbour-upright', { fit: 'cover', gone: true, upright: { gone: false } }),
    ),
    halo(1240, '#b06aff', { alpha: 0.45, y: -30 }),
    row(
      { size: full, margin: [0, 70, 0, 112], upright: { margin: [0, 118, 0, 0] } },
      container({ id: 'bannerRoom', safe: true, size: [236, 0], hidden: true, narrow: { gone: true }, upright: { gone: true } }),
      list('games', { flow: 'right', gap: 16, padding: 24, size: full, upright: { flow: 'down', gap: 12, margin: [0, 0, 0, 176] } }),
    ),
    holder('banner', { safe: true, margin: [-24, 46, 0, 88], narrow: { gone: true }, upright: { gone: true } }),
    holder('bottomBar', { at: 'bottom', size: ['100%', 116] }),
    row(
      {
        id: 'scrollBar',
        hidden: true,
        at: 'bottom right',
        safe: true,
        y: -76,
        gap: 8,
        narrow: { y: -76, scale: 0.7 },
        upright: { gone: true },
      },
      roundButton('leftArrowScroll', 'arrow-left', { size: 36 }),
      slider(
        'scroll_bar',
        { size: [120, 16] },
        sprite('ui/progress-gold', { size: [44, 14] }),
        sprite('ui/progress-track', { size: full }),
      ),
      roundButton('rightArrowScroll', 'arrow-right', { size: 36 }),
    ),
    holder('topPanel', { at: 'top', size: ['100%', 70], upright: { size: ['100%', 118] } }),
  ),
);
