import { button, column, full, list, scene, sprite, text, to } from '../../../engine/scenes/source.ts';
import { tool } from '../../../framework/look/popups.ts';

// It ends with a whole row.
const rows = list('placeItem', { size: full, margin: [0, 0, 0, 18], gap: 8, columns: 2, rowLength: 58, upright: { columns: 1 } });
const line = (id: string) => text('', 'caption', { id, size: [620, 22], fontSize: 18, align: 'left' });

export default [
  scene(
    'DeveloperPanel/scenePanel@.object',
    tool({ size: [820, 600], upright: { size: [600, 918] }, title: '', icon: 'settings', close: 'closeBtn' }, rows),
  ),
  scene(
    'DeveloperPanel/sceneItem.object',
    button(
      'itemBtn',
      { size: [364, 52], upright: { size: [520, 52] } },
      sprite('ui/field', { size: full }),
      sprite('ui/icon-check', {
        id: 'check',
        at: 'right',
        x: -10,
        size: [34, 34],
        states: { none: to({ alpha: 0 }), off: to({ alpha: 0.15 }), on: to({ alpha: 1 }) },
      }),
      text('', 'caption', { id: 'itemTxt', size: full, margin: [16, 4, 54, 6], fontSize: 21, align: 'left' }),
    ),
  ),
  scene(
    'DeveloperPanel/sceneLines.object',
    column(
      { at: 'top left', x: 8, y: 60, size: [620, 'own'] },
      ['frameRate', 'memory', 'display', 'deferredResults', 'leaks', 'passes'].map(line),
    ),
  ),
];
