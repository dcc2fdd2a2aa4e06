import { button, column, container, full, par, row, scene, sound, sprite, text, to } from '../../engine/scenes/source.ts';
import { mark } from '../../framework/look/buttons.ts';
import { badge } from '../../framework/look/parts.ts';

/** Hangs down from the upper bar. */
const menu = scene(
  'TopPanel/sceneMenu.object',
  container(
    {},
    button('outsideBtn', { size: full }),
    container(
      {
        id: 'panel',
        at: 'top right',
        safe: true,
        x: 0,
        y: 60,
        size: ['own', 'own'],
        pivot: 'top right',
        upright: { y: 120 }, // below the sign of a sale
        states: {
          show: [sound('popup-open', 0.6), par(to({ scale: [0.6, 1] }, 240, 'spring'), to({ alpha: [0, 1] }, 120))],
          hide: par(to({ scale: 0.85 }, 120, 'in'), to({ alpha: 0 }, 120, 'in')),
        },
        fit: 0.88,
      },
      sprite('ui/popup-blue', { size: full }),
      column({ gap: 8, margin: 22 }, row({ id: 'fixedButtons', gap: 16 }), column({ id: 'items', gap: 8 })),
    ),
  ),
);

const newLabel = badge('newLabel', 'lobby_new', { at: 'top right', x: 4, y: -4, size: [56, 26] }, 'green');

const item = scene(
  'TopPanel/sceneMenuItem.object',
  button(
    'itemBtn',
    { size: [508, 72] }, // as wide as the buttons above
    sprite('ui/inset', { size: full, alpha: 0.5 }),
    row(
      { at: 'left', x: 10, gap: 14, size: ['own', '100%'] },
      container({ size: [56, 56] }, sprite('ui/round-purple', { size: full }), mark('menu', 30, { id: 'icon' })),
      text('', 'label', { id: 'captionTxt', size: [408, 42], align: 'left', fontSize: 31 }),
    ),
    badge('badge', '1', { at: 'top left', x: 44, y: 2 }),
    newLabel,
  ),
);

const fixedButton = scene(
  'TopPanel/sceneMenuButton.object',
  button(
    'itemBtn',
    { size: ['own', 92] }, // short captions leave their room to long ones
    container({ size: [72, 92] }),
    container({ at: 'top', size: [64, 64] }, sprite('ui/round-purple', { size: full }), mark('menu', 34, { id: 'icon' })),
    text('', 'label-small', { id: 'captionTxt', at: 'bottom', y: 2, size: ['own', 28], fontSize: 25 }),
    badge('badge', '1', { at: 'top right', x: -4, y: -4 }),
    newLabel,
  ),
);

export default [menu, item, fixedButton];
