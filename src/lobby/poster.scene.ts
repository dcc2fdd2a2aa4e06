import { button, container, full, list, looks, row, scene, sprite, text } from '../engine/scenes/source.ts';
import { captionButton } from '../framework/look/buttons.ts';
import { field, glint, rays } from '../framework/look/parts.ts';

/** At the left end of the hall, over the machines that glide by beneath it. */
const banner = scene(
  'Lobby/sceneBanner@.object',
  container(
    { at: 'left', x: 28, size: [262, 484] },
    sprite('lobby/banner', { size: full }),
    list('posters', { flow: 'right', snap: 'edge', margin: [10, 10, 10, 10], size: full }),
    row({ id: 'dots', at: 'bottom', y: 22, gap: 8, size: ['own', 'own'] }),
  ),
);

const dot = scene(
  'Lobby/sceneBannerDot.object',
  looks({ id: 'dot', size: [14, 14] }, { off: sprite('lobby/dot', { size: full }), on: sprite('lobby/dot-on', { size: full }) }),
);

const poster = scene(
  'Lobby/scenePoster.object',
  button(
    'posterBtn',
    { size: [242, 464] },
    looks(
      { id: 'look', size: full },
      {
        GAME: container(
          {},
          text('', 'title', { id: 'titleTxt', at: 'top', y: 10, size: [214, 42], fontSize: 36 }),
          text('', 'amount', { id: 'lineTxt', at: 'top', y: 48, size: [214, 50], fontSize: 46 }),
          container(
            { at: 'top', y: 116, size: [178, 248] },
            rays(360, '#fff0b0', { alpha: 0.4 }),
            sprite('lobby/tile', { id: 'game', size: full }),
            text('', 'tile', { id: 'nameTxt', at: 'bottom', y: -16, size: [156, 58], wrap: true, align: 'bottom' }),
          ),
          glint(58, { at: 'top', x: 74, y: 118 }),
        ),
        IMAGE: container({ id: 'image', size: full }),
      },
    ),
    field({ id: 'timer', hidden: true, at: 'top', y: 100, size: [128, 30] }, text('', 'label-small', { id: 'timerTxt' })),
    captionButton('playBtn', 'lobby_play_now', { at: 'bottom', y: -18, size: [196, 64] }),
  ),
);

export default [banner, dot, poster];
