import { button, column, container, full, holder, type Look, scene, type SourceNode, sprite, text } from '../../../engine/scenes/source.ts';
import { arena } from '../../../framework/look/arena.ts';
import { captionButton } from '../../../framework/look/buttons.ts';
import { showingOnly } from '../../../framework/look/controls.ts';
import { mask } from '../../../framework/look/mask.ts';
import { floating, halo, progressBar } from '../../../framework/look/parts.ts';
import { card, golden, well } from '../../../framework/look/theme.ts';
import { missionList } from '../../../framework/look/tiles.ts';
import { logo, orders } from './theme.ts';

const paper = { ...orders, light: '#8c2c58', dark: '#380a34' };

const ground = [
  card(paper),
  holder('backgroundHolder', { margin: 6 }),
  card({ ...golden, light: '#ffc62e' }, { id: 'missionReady', edge: 'gold', alpha: 0.55 }),
];

const bar = (look: Look): SourceNode =>
  progressBar('missionProgress', { ...look, colour: 'gold', caption: text('', 'label-small', { id: 'missionProgressTxt' }) });

/** In the hall: all of it is a button. */
const small = button(
  'checkItBtn',
  { size: [292, 106], upright: { size: [326, 106] } },
  ground,
  halo(120, orders.glow, { at: 'left', x: -14, alpha: 0.5 }),
  holder('prizeHolder', { at: 'left', x: 10, y: -9, size: [72, 66] }),
  container(
    { margin: [88, 8, 14, 6] },
    text('', 'label', { id: 'titleTxt', at: 'top', size: ['100%', 27], align: 'left', fontSize: 21 }),
    text('', 'body', {
      id: 'descriptionTxt',
      at: 'top',
      y: 27,
      size: ['100%', 43],
      align: 'left',
      wrap: true,
      fontSize: 22,
    }),
    container({ id: 'progressHolder', at: 'bottom', size: ['100%', 20], margin: [10, 0, 0, 0] }, bar({ size: full })),
  ),
  text('', 'label-small', { id: 'timerTxt', at: 'bottom left', x: 9, y: -7, size: [74, 24] }),
);

const standard = container(
  { id: 'standardView' },
  ground,
  halo(200, orders.glow, { at: 'left', x: -20, alpha: 0.5 }),
  holder('prizeHolder', { at: 'left', x: 14, size: [112, 112], upright: { size: [136, 136] } }),
  container(
    { margin: [142, 12, 194, 14], upright: { margin: [166, 16, 18, 20] } },
    text('', 'label', { id: 'titleTxt', at: 'top', size: ['100%', 34], align: 'left', fontSize: 29, upright: { margin: [0, 0, 130, 0] } }),
    text('', 'body', {
      id: 'descriptionTxt',
      at: 'top',
      y: 36,
      size: ['100%', 54],
      align: 'left',
      wrap: true,
      fontSize: 22,
      upright: { y: 40, size: ['100%', 58] },
    }),
    container({ id: 'progressHolder', at: 'bottom', size: ['100%', 28], upright: { margin: [0, 0, 166, 16] } }, bar({ size: full })),
  ),
  text('', 'label-small', { id: 'timerTxt', at: 'top right', x: -16, y: 16, size: [162, 30], fontSize: 23, upright: { size: [130, 30] } }),
  captionButton('checkItBtn', 'missions_checkIt', {
    colour: 'blue',
    at: 'bottom right',
    x: -16,
    y: -18,
    size: [162, 68],
    upright: { size: [150, 64] },
  }),
);
const large = container({ size: ['100%', 150], upright: { size: ['100%', 204] } }, standard, holder('ownView'));

/** Fills the room that few missions leave. */
const lookout = (id: string, picture: number, look: Look): SourceNode =>
  container(
    { id, ...look },
    halo(picture * 1.7, orders.glow, { at: 'top', y: picture * -0.35, alpha: 0.4 }),
    sprite('MissionsCenter/Panel/lookout', { at: 'top', size: [picture, picture], ...floating(5) }),
    text('missions_soon', 'label', { at: 'bottom', size: ['94%', 62], wrap: true, fontSize: 22 }),
  );

/** As high as the hall, upright as wide. */
const panel = container(
  { size: [320, 484], upright: { size: [688, 188] } },
  card(orders, { edge: 'gold' }),
  container(
    { at: 'top', size: ['100%', 62], margin: [14, 6, 14, 0] },
    sprite(logo, { at: 'left', x: -4, y: -2, size: [68, 68] }),
    text('missions_title', 'title', { size: full, margin: [66, 4, 4, 4], fontSize: 36, upright: { margin: [70, 4, 240, 4] } }),
  ),
  column({ id: 'panelItems', at: 'top', y: 70, size: ['own', 'own'], gap: 6, upright: { flow: 'right' } }),
  container(
    {
      id: 'moreMissions',
      at: 'bottom',
      y: -78,
      size: [292, 0],
      states: showingOnly({ one: ['lookoutLarge'], two: ['lookoutSmall'], three: [] }),
      state: 'three',
    },
    lookout('lookoutLarge', 150, { at: 'bottom', size: [292, 214] }),
    lookout('lookoutSmall', 44, { at: 'bottom', size: [292, 108] }),
  ),
  captionButton('seeAllBtn', 'missions_seeAll', {
    colour: 'blue',
    at: 'bottom',
    y: -12,
    size: [220, 56],
    upright: { at: 'top right', x: -14, y: 9, size: [200, 54] },
  }),
);

export default [
  scene('MissionsCenter/Panel/scenePanel@.object', panel),
  scene('MissionsCenter/Panel/sceneItem.object', small),
  scene('MissionsCenter/Onboarding/sceneMask@.object', mask('maskNode')),
  scene('MissionsCenter/Missions/sceneItem.object', large),
  scene(
    'MissionsCenter/Missions/sceneMissions@.object',
    arena(
      {
        theme: orders,
        title: 'missions_title',
        hero: 'MissionsCenter/Missions/hero',
        timer: false,
        info: false,
        side: card(
          { ...orders, light: '#e8722c' },
          { size: ['100%', 136], edge: 'gold' },
          text('missions_line', 'label', { size: full, margin: 14, wrap: true, fontSize: 27 }),
        ),
      },
      well({ size: full }, lookout('lookout', 92, { at: 'bottom', y: -16, size: [440, 162] }), missionList(0)),
    ),
  ),
];
