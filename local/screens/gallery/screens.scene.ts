import { button, column, container, full, list, row, scene, scrollBar, sprite, text } from '../../../src/engine/scenes/source.ts';
import { captionButton, roundButton } from '../../../src/framework/look/buttons.ts';
import { field, withIcon } from '../../../src/framework/look/parts.ts';
import { message } from '../../../src/framework/look/popups.ts';

const page = scene(
  'Gallery/sceneScreens.object',
  container(
    {},
    sprite('ui/panel-purple', { size: full, margin: -20 }),
    field(
      { at: 'top', y: 20, size: [420, 52], upright: { at: 'top left', x: 24, y: 20, size: [420, 52] } },
      withIcon('ui/coin', 48, text('0', 'amount', { id: 'purseTxt', size: [320, 44], fontSize: 34 }), { at: 'middle' }),
    ),
    field({ at: 'top right', x: -24, y: 20, size: [200, 52] }, text('', 'label', { id: 'timeTxt', size: full })),
    row(
      { size: full, margin: [24, 96, 24, 110], gap: 24 },
      list('menu', { size: ['50%', '100%'], columns: 2, gap: 12 }),
      list('friends', { size: ['50%', '100%'], gap: 8 }),
      scrollBar('friends', 'ui/progress-gold', { size: [16, '100%'], track: 'ui/progress-track' }),
    ),
    button('chestBtn', { at: 'bottom', y: -8, size: [110, 96] }, sprite('ui/chest', { size: [96, 96] })),
    roundButton('topInfo', 'info', { at: 'top left', x: 24, y: 16 }),
    roundButton('leftInfo', 'info', { at: 'bottom left', x: 24, y: -24 }),
    roundButton('rightInfo', 'info', { at: 'bottom right', x: -24, y: -24 }),
  ),
);

const entry = scene(
  'Gallery/sceneTry.object',
  captionButton('runBtn', '', { textId: 'nameTxt', size: ['100%', 72], colour: 'blue', fontSize: 22 }),
);

const friend = scene(
  'Gallery/sceneFriend.object',
  container(
    { size: ['100%', 84] },
    sprite('ui/panel-blue', { size: full }),
    sprite('ui/avatar', { at: 'left', x: 16, size: [60, 60] }),
    column(
      { size: full, margin: [96, 8, 150, 8] },
      text('', 'label', { id: 'nameTxt', size: ['100%', 30], align: 'left' }),
      text('', 'amount', { id: 'coinsTxt', size: ['100%', 30], align: 'left', fontSize: 24 }),
    ),
    captionButton('greetBtn', 'GREET', { at: 'right', x: -16, size: [120, 56], fontSize: 22 }),
  ),
);

const tip = scene(
  'Gallery/sceneTip.object',
  container(
    { size: [300, 96] },
    sprite('ui/panel-gold', { id: 'arrow', at: 'bottom', y: 14, size: [40, 40], angle: 45 }),
    sprite('ui/panel-gold', { size: full }),
    text('', 'caption-dark', { id: 'tipTxt', size: full, margin: 16, wrap: true }),
  ),
);

const deeper = scene(
  'Gallery/sceneDeeper.object',
  message({ size: [520, 320], title: '', close: 'closeBtn' }, captionButton('moreBtn', 'ONE MORE', { size: [280, 84] })),
);

export default [page, entry, friend, tip, deeper];
