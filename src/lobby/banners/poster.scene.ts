import { button, column, container, full, list, looks, row, scene, sprite, text } from '../../engine/scenes/source.ts';
import { captionButton } from '../../framework/look/buttons.ts';
import { field, floating, glint } from '../../framework/look/parts.ts';

/** At the left end of the hall, over the machines that glide by beneath it. On smaller screens it lies in the hall. */
const banner = scene(
  'Lobby/sceneBanner@.object',
  container(
    { at: 'left', x: 24, size: [268, 484], narrow: { at: 'middle', x: 0 }, upright: { at: 'middle', x: 0, size: [688, 264] } },
    sprite('lobby/banner', { size: full, upright: { gone: true } }),
    sprite('lobby/banner-upright', { size: full, gone: true, upright: { gone: false } }),
    list('posters', { flow: 'right', snap: 'edge', margin: 12, size: full }),
    row({ id: 'dots', at: 'bottom', y: 22, gap: 8, upright: { at: 'bottom right', x: -20, y: -18 } }),
  ),
);

const dot = scene(
  'Lobby/sceneBannerDot.object',
  looks({ id: 'dot', size: [14, 14] }, { off: sprite('lobby/dot', { size: full }), on: sprite('lobby/dot-on', { size: full }) }),
);

/** Upright, the words stand beside the picture. */
const [picture, words] = [-176, 150];

const machine = container(
  {},
  column(
    { at: 'top', y: 8, size: [220, 'own'], upright: { x: words, y: 8, scale: 1.14 } },
    text('', 'title', { id: 'titleTxt', size: ['100%', 38], fontSize: 34 }),
    text('', 'amount', { id: 'lineTxt', size: ['100%', 50], fontSize: 48 }),
  ),
  container(
    { at: 'top', y: 96, size: [236, 206], upright: { x: picture, y: 0 } },
    sprite('machines/secret', { id: 'game', size: full, ...floating(5) }),
    glint(58, { at: 'top right', x: -20, y: 10 }, 3200),
  ),
  text('', 'tile', {
    id: 'nameTxt',
    at: 'top',
    y: 290,
    size: [220, 56],
    fontSize: 30,
    wrap: true,
    upright: { x: picture, y: 186, size: [300, 44] },
  }),
);

const poster = scene(
  'Lobby/scenePoster.object',
  button(
    'posterBtn',
    { size: [244, 460], upright: { size: [664, 240] } },
    looks({ id: 'look', size: full }, { GAME: machine, IMAGE: container({ id: 'image', size: full }) }),
    field(
      { id: 'timer', hidden: true, at: 'bottom', y: -84, size: [140, 32], upright: { x: words, y: -92 } },
      row({ gap: 6, x: -4 }, sprite('ui/clock', { size: [26, 26] }), text('', 'label-small', { id: 'timerTxt', size: [90, 26] })),
    ),
    captionButton('playBtn', 'lobby_play_now', { at: 'bottom', y: -12, size: [208, 64], upright: { x: words, y: -18, size: [250, 64] } }),
  ),
);

export default [banner, dot, poster];
