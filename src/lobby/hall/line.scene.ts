import { container, full, scene, sprite, text } from '../../engine/scenes/source.ts';
import { halo } from '../../framework/look/parts.ts';

/** What stands side by side in the hall, across the way in which it scrolls. */
const line = scene(
  'Lobby/sceneLine.object',
  container({ id: 'line', flow: 'down', gap: 16, size: ['own', '100%'], upright: { flow: 'right', gap: 12, size: ['100%', 'own'] } }),
);
/** Four machines beside a large one, on an upright screen. */
const block = scene('Lobby/sceneBlock.object', container({ id: 'block', flow: 'down', columns: 2, gap: 12, size: ['own', 'own'] }));

/** At the beginning of a room. */
const title = scene(
  'Lobby/sceneRoomTitle.object',
  container(
    { size: [176, 484], upright: { size: [688, 84] } },
    sprite('ui/panel-purple', { size: full }),
    halo(240, '#ffd67a', { alpha: 0.5, y: -50, upright: { gone: true } }),
    sprite('ui/star', { size: [108, 108], y: -50, upright: { size: [60, 60], x: -220, y: 0 } }),
    text('', 'title', { id: 'titleTxt', y: 40, size: [150, 50], fontSize: 40, upright: { y: 0, size: [360, 56] } }),
  ),
);

export default [line, block, title];
