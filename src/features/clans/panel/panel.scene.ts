import { button, column, container, full, holder, list, looks, scene, sprite, text } from '../../../engine/scenes/source.ts';
import { captionButton, mark } from '../../../framework/look/buttons.ts';
import { badge, floating, halo } from '../../../framework/look/parts.ts';
import { card } from '../../../framework/look/theme.ts';
import { banner } from './theme.ts';

const entries = container(
  { id: 'layoutAligner', narrow: { margin: [10, 0, 0, 0] }, upright: { margin: [0, 0, 23, 0] } },
  list('layoutHolder', { size: full, gap: 6, upright: { flow: 'right' } }),
  holder('spotlight', { margin: 7, upright: { margin: [7, 14, 7, 14] } }), // round them, and nothing of what stands beside them
);

const entry = button(
  'entryBtn',
  { size: [116, 74], narrow: { size: [116, 80] }, upright: { size: [91, 94] } }, // as many as fit are whole
  card(banner, { edge: 'gold' }),
  halo(96, banner.glow, { y: -12, alpha: 0.5 }),
  looks(
    { id: 'entryLook', at: 'top', y: 5, size: [42, 42], narrow: { size: [48, 48] }, upright: { y: 8, size: [54, 54] } },
    {
      clan: sprite('ui/shield', { size: full, stretch: 'fit' }),
      wall: sprite('Clans/Navigation/WALL', { size: full, stretch: 'fit' }),
      dash: sprite('Clans/Navigation/REGATTA', { size: full, stretch: 'fit' }),
      rewards: holder('entryChest', {}, sprite('Clans/Chests/wood', { size: full, stretch: 'fit' })),
      together: sprite('Clans/Navigation/MYCLAN', { size: full, stretch: 'fit' }),
      help: sprite('Clans/Navigation/TUTORIAL', { size: full, stretch: 'fit' }),
    },
  ),
  text('', 'label-small', { id: 'entryTxt', at: 'bottom', y: -4, size: ['92%', 24], fontSize: 20 }),
  badge('redDotHolder', '1', { at: 'top right', x: 4, y: -4, hidden: true, upright: { x: 1 } }),
  container(
    { id: 'entryDone', at: 'top right', x: 4, y: -4, size: [36, 36] },
    sprite('kit/medal-green', { size: full }),
    mark('check', 24),
  ),
);

const noClan = card(
  banner,
  { size: [112, 260], edge: 'gold', narrow: { at: 'top', size: [112, 128] }, upright: { size: ['100%', 128], margin: [0, 0, 12, 0] } },
  column(
    { size: full, margin: 8, gap: 8, upright: { gap: 4 } },
    // On tablets and upright, there may be room for one tile only.
    container(
      { size: [92, 84], narrow: { gone: true }, upright: { gone: true }, ...floating(4) },
      sprite('ui/shield', { size: full, stretch: 'fit' }),
    ),
    text('clan_panel_join_text', 'label-small', {
      size: [94, 84],
      wrap: true,
      narrow: { size: [94, 56] },
      upright: { size: ['100%', 56] },
    }),
    captionButton('callToActionBtn', 'clan_panel_join', {
      size: [94, 54],
      fontSize: 22,
      narrow: { size: [94, 48] },
      upright: { size: [104, 48] },
    }),
  ),
);

export default [
  scene('Clans/MSP/sceneClansWidgets@.object', entries),
  scene('Clans/Tab/sceneEntry.object', entry),
  scene('Clans/MSP/sceneNoClansWidget.object', noClan),
];
