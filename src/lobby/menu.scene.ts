import { button, column, container, full, par, row, scene, sprite, text, to } from '../engine/scenes/source.ts';
import { badge, field } from '../framework/look/parts.ts';

/** Hangs down from the upper bar. */
const menu = scene(
  'TopPanel/sceneMenu.object',
  container(
    { safe: true },
    button('outsideBtn', { size: full }),
    container(
      {
        at: 'top right',
        x: 8,
        y: 52,
        size: ['own', 'own'],
        pivot: 'top right',
        upright: { y: 100 },
        states: { come: par(to({ scale: [0.6, 1] }, 240, 'spring'), to({ alpha: [0, 1] }, 120)) },
        state: 'come',
      },
      sprite('ui/panel-purple', { size: full }),
      column({ id: 'items', gap: 8, margin: 18 }),
    ),
  ),
);

const item = scene(
  'TopPanel/sceneMenuItem.object',
  button(
    'itemBtn',
    { size: [250, 64] },
    field({ size: full }, container({}), 'inset'),
    row(
      { at: 'left', x: 14, gap: 14, size: ['own', '100%'] },
      sprite('ui/icon-menu', { id: 'icon', size: [34, 34] }),
      text('', 'label-small', { id: 'captionTxt' }),
    ),
    badge('badge', '1', { at: 'right', x: -12 }),
  ),
);

export default [menu, item];
