import { button, container, full, list, looks, row, scene, sprite, text } from '../engine/scenes/source.ts';
import { captionButton } from '../framework/look/buttons.ts';
import { field, glint, rays } from '../framework/look/parts.ts';

/** At the left end of the hall, over the machines that glide by beneath it. On smaller screens it lies in the hall. */
const banner = scene(
  'Lobby/sceneBanner@.object',
  container(
    { at: 'left', x: 28, size: [262, 484], narrow: { at: 'middle', x: 0 }, upright: { at: 'middle', x: 0, size: [696, 250] } },
    sprite('lobby/banner', { size: full }),
    list('posters', { flow: 'right', snap: 'edge', margin: [10, 10, 10, 10], size: full }),
    row({ id: 'dots', at: 'bottom', y: 22, gap: 8, upright: { y: -8 } }),
  ),
);

const dot = scene(
  'Lobby/sceneBannerDot.object',
  looks({ id: 'dot', size: [14, 14] }, { off: sprite('lobby/dot', { size: full }), on: sprite('lobby/dot-on', { size: full }) }),
);

/** Upright, the words stand beside the picture. */
const beside = 100;

const poster = scene(
  'Lobby/scenePoster.object',
  button(
    'posterBtn',
    { size: [242, 464], upright: { size: [676, 230] } },
    looks(
      { id: 'look', size: full },
      {
        GAME: container(
          {},
          text('', 'title', {
            id: 'titleTxt',
            at: 'top',
            y: 10,
            size: [214, 42],
            fontSize: 36,
            upright: { x: beside, y: 16, size: [420, 46] },
          }),
          text('', 'amount', {
            id: 'lineTxt',
            at: 'top',
            y: 48,
            size: [214, 50],
            fontSize: 46,
            upright: { x: beside, y: 60, size: [420, 56] },
          }),
          container(
            { at: 'top', y: 116, size: [178, 248], upright: { at: 'left', x: 34, y: 0, scale: 0.86 } },
            rays(360, '#fff0b0', { alpha: 0.4 }),
            sprite('lobby/tile', { id: 'game', size: full }),
            text('', 'tile', { id: 'nameTxt', at: 'bottom', y: -16, size: [156, 58], wrap: true, align: 'bottom' }),
          ),
          glint(58, { at: 'top', x: 74, y: 118, upright: { gone: true } }),
        ),
        IMAGE: container({ id: 'image', size: full }),
      },
    ),
    field(
      { id: 'timer', hidden: true, at: 'top', y: 100, size: [128, 30], upright: { at: 'top left', x: 48, y: 4 } },
      text('', 'label-small', { id: 'timerTxt' }),
    ),
    captionButton('playBtn', 'lobby_play_now', { at: 'bottom', y: -18, size: [196, 64], upright: { x: beside, y: -30 } }),
  ),
);

export default [banner, dot, poster];
