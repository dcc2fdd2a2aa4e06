import { button, clip, column, container, full, looks, scene, sprite, text, tiles } from '../../engine/scenes/source.ts';
import { captionButton } from '../../framework/look/buttons.ts';
import { floating, halo, rays } from '../../framework/look/parts.ts';
import { card, themes } from '../../framework/look/theme.ts';

/** What stands side by side in the hall, across the way in which it scrolls. */
const line = scene(
  'Lobby/sceneLine.object',
  container({ id: 'line', flow: 'down', gap: 16, size: ['own', '100%'], upright: { flow: 'right', gap: 12, size: ['100%', 'own'] } }),
);
/** Four machines beside a large one, on an upright screen. */
const block = scene('Lobby/sceneBlock.object', container({ id: 'block', flow: 'down', columns: 2, gap: 12, size: ['own', 'own'] }));

const ground = looks(
  { id: 'roomLook' },
  {
    FAVORITES: card(themes.candy, { edge: 'gold' }),
    CLASSIC: card(themes.ruby, { edge: 'gold' }),
    GLIMCLUB: card(themes.royal, { edge: 'gold' }),
  },
);

/** At the beginning of a room. */
const title = scene(
  'Lobby/sceneRoomTitle.object',
  container(
    { size: [176, 484], upright: { size: [688, 100] } },
    ground,
    clip(
      { margin: 7, upright: { gone: true } },
      tiles('kit/pattern', { size: full, alpha: 0.08 }),
      rays(760, '#fff0b8', { alpha: 0.5, y: -90 }),
      halo(330, '#ffe9a0', { alpha: 0.8, y: -90 }),
    ),
    container(
      { size: [168, 168], y: -90, upright: { size: [76, 76], x: -280, y: 0 } },
      sprite('ui/star', { id: 'roomIcon', size: full, ...floating(4) }),
    ),
    text('', 'title', { id: 'titleTxt', y: 36, size: [148, 56], fontSize: 40, upright: { x: -70, y: 0, size: [300, 56] } }),
    captionButton('allGamesBtn', 'lobby_all_games', {
      colour: 'blue',
      at: 'bottom',
      y: -20,
      size: [148, 56],
      upright: { at: 'right', x: -20, y: 0, size: [200, 56] },
    }),
  ),
);

/** The other rooms share one narrow line. */
const doors = scene(
  'Lobby/sceneRoomDoors.object',
  column({ id: 'doors', size: [142, 484], gap: 16, upright: { flow: 'right', gap: 12, size: [688, 76] } }),
);
const door = scene(
  'Lobby/sceneRoomDoor.object',
  button(
    'doorBtn',
    { size: full },
    ground,
    rays(138, '#fff0b8', { alpha: 0.55, y: -24, upright: { gone: true } }),
    halo(138, '#ffe9a0', { alpha: 0.6, y: -24, upright: { gone: true } }),
    sprite('ui/star', { id: 'roomIcon', size: [116, 116], y: -24, upright: { size: [52, 52], x: -74, y: 0 } }),
    text('', 'tile', { id: 'titleTxt', y: 62, size: [108, 30], fontSize: 22, upright: { x: 28, y: 0, size: [140, 34] } }),
  ),
);

/** Between two pages of the club. */
const separator = scene(
  'Lobby/scenePageSeparator.object',
  container(
    { size: ['own', 'own'], minSize: [1, 1] },
    container(
      { id: 'newLabel', size: [66, 66] },
      sprite('ui/burst-green', { size: full }),
      text('lobby_new', 'label-burst', { size: [46, 40] }),
    ),
  ),
);

const navigationDot = scene(
  'Lobby/sceneNavigationDot.object',
  button('dotBtn', { size: [20, 20] }, looks({ id: 'dot', size: [14, 14] }, { off: sprite('lobby/dot'), on: sprite('lobby/dot-on') })),
);

export default [line, block, title, doors, door, separator, navigationDot];
