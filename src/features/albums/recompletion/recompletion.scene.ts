import {
  column,
  container,
  fill,
  full,
  fullAt,
  holder,
  list,
  on,
  par,
  row,
  scene,
  sound,
  sprite,
  text,
  to,
  visible,
  wait,
} from '../../../engine/scenes/source.ts';
import { captionButton, closeButton, roundButton } from '../../../framework/look/buttons.ts';
import { timerChip } from '../../../framework/look/controls.ts';
import { confetti, risingSparks } from '../../../framework/look/particles.ts';
import { floating, glint, halo, rays, sideBar, withIcon } from '../../../framework/look/parts.ts';
import { onStage, pageArriving, present } from '../../../framework/look/popups.ts';
import { card, golden, themes, well } from '../../../framework/look/theme.ts';

/** The album with the number of its round on the corner. */
const cover = (size: number) =>
  container(
    { id: 'book', size: [size * 0.79, size], ...floating(5, 3600) },
    halo(size * 1.7, '#fff0b0', { alpha: 0.7 }),
    holder('coverHolder', { size: full }),
    container(
      { id: 'roundBadge', at: 'bottom right', x: size * 0.17, y: size * 0.09, size: [size * 0.31, size * 0.31], angle: 8 },
      sprite('album_recompletion/round', { size: full }),
      text('', 'title', { id: 'roundTxt', size: full, margin: size * 0.05, fontSize: Math.round(size * 0.2) }),
    ),
    glint(size * 0.24, { at: 'top right', x: -8, y: 20 }, 2400),
  );
const spares = container(
  { id: 'spares', size: ['100%', 96] },
  card(golden, { edge: 'gold' }),
  text('', 'label', { id: 'sparesTxt', at: 'top', y: 8, size: ['92%', 32], fontSize: 24 }),
  container(
    { at: 'bottom', y: -8, size: ['92%', 50] },
    withIcon('ui/coin', 46, text('', 'label', { id: 'coinsTxt', fontSize: 40 }), { fit: 1 }),
  ),
);

const intro = present(
  { size: [860, 470], tall: [620, 900], title: 'recompletion_title', ground: 'purple', close: 'closeBtn' },
  container({ at: 'left', size: ['42%', '100%'], upright: { at: 'top', size: ['100%', '52%'] } }, cover(350)),
  column(
    { at: 'right', x: -14, size: ['49%', 'own'], gap: 18, upright: { at: 'bottom', x: 0, y: -10, size: ['88%', 'own'] } },
    text('', 'body', { id: 'introTxt', size: ['100%', 'own'], wrap: true, fontSize: 25 }),
    spares,
    captionButton('beginBtn', 'recompletion_begin', { size: [280, 80] }),
  ),
);

const begins = [
  sound('big-win'),
  par(
    on('roundBadge', to({ scale: [3, 1] }, 420, 'spring')),
    on('light', to({ visible: true }), to({ alpha: [0, 1] }, 300)),
    on('book', wait(120), to({ angle: -4 }, 90), to({ angle: 0 }, 260, 'spring')),
  ),
  visible('party'),
];
const newRound = container(
  { id: 'newRound', states: [onStage('head', 'book'), { waits: to({ alpha: 1 }), begins }] },
  fill('#3a0830', { size: full }),
  sprite('kit/ground-light', { size: ['130%', '130%'], tint: '#e0487c' }),
  rays(1900, '#ffd0a0', { alpha: 0.4 }),
  container({ id: 'light', hidden: true }, halo(1000, '#fff3b0'), risingSparks()),
  container(
    { safe: true, upright: { margin: [0, 120, 0, 110] } },
    column(
      {
        id: 'head',
        x: 250,
        y: -180,
        size: [620, 'own'],
        gap: 0,
        narrow: { x: 216, size: [460, 'own'] },
        upright: { at: 'top', x: 0, y: 24, size: [680, 'own'] },
      },
      text('recompletion_round', 'title', { size: ['100%', 92], fontSize: 76 }),
      text('', 'amount', { id: 'introTxt', size: ['100%', 48], fontSize: 36 }),
    ),
    container(
      { upright: { margin: [0, 176, 0, 324] } },
      container(
        {
          x: -300,
          size: [220, 264],
          scale: 2,
          narrow: { x: -260, scale: 1.7 },
          upright: { x: -16, size: [240, 290], scale: 2.5, fit: 1 / 2.5 }, // as large as there is room
        },
        cover(258),
      ),
    ),
    container(
      { x: 250, y: 14, size: [460, 96], scale: 1.2, narrow: { x: 216, scale: 1 }, upright: { at: 'bottom', x: 0, y: -176, scale: 1.35 } },
      spares,
    ),
    captionButton('okBtn', 'recompletion_great', {
      x: 250,
      y: 170,
      size: [320, 88],
      scale: 1.2,
      narrow: { x: 216 },
      upright: { at: 'bottom', x: 0, y: -20, scale: 1.35 },
    }),
    container({ id: 'party', hidden: true }, confetti()),
  ),
);

const conversion = container(
  { states: pageArriving('head', 'table') },
  fill(themes.ocean.dark, { size: full }),
  sprite('kit/ground-light', { size: ['130%', '130%'], tint: themes.ocean.light }),
  container(
    { safe: true, upright: { margin: [0, 30, 0, 20] } },
    row(
      { id: 'head', at: 'top', y: 14, size: ['94%', 104], gap: 16, upright: { size: ['96%', 120] } },
      sprite('album_recompletion/hand', { size: [126, 104], stretch: 'fit' }),
      column(
        { size: ['100%', 'own'], gap: 2 },
        text('conversion_title', 'title', { size: ['100%', 58], align: 'left', fontSize: 48 }),
        text('', 'caption', { id: 'hintTxt', size: ['100%', 'own'], wrap: true, align: 'left', fontSize: 27 }),
      ),
      timerChip({ size: [240, 50], y: -10, upright: { gone: true } }),
      roundButton('infoBtn', 'info', { colour: 'blue', size: 60, y: -10, upright: { y: -48 } }),
      container({ size: [64, 10], upright: { size: [78, 10] } }),
    ),
    well(
      { id: 'table', margin: [24, 128, 24, 118], narrow: { margin: [24, 136, 24, 116] }, upright: { margin: [14, 146, 14, 250] } },
      list('cardsList', {
        ...fullAt(0.92), // two rows
        margin: [14, 10, 14, 10],
        columns: 6,
        gap: 14,
        padding: 18,
        rowLength: 206,
        narrow: { columns: 5, ...fullAt(0.9) },
        upright: { columns: 3, ...fullAt(1.12) },
      }),
      sideBar('cardsList'),
    ),
    row(
      { at: 'bottom', y: -18, size: ['own', 88], gap: 22, upright: { flow: 'down', y: -24, size: ['own', 210] } },
      container(
        { id: 'worth', size: [360, 80] },
        sprite('ui/field', { size: full }),
        withIcon('ui/coin', 58, text('', 'amount', { id: 'coinsTxt', fontSize: 46 }), { fit: 0.92 }),
      ),
      row(
        { size: ['own', 88], gap: 18 },
        captionButton('allBtn', 'conversion_all', { colour: 'blue', size: [170, 80] }),
        captionButton('tradeBtn', 'conversion_trade', { size: [290, 88] }),
      ),
    ),
  ),
  closeButton('closeBtn', { x: -24, y: 24, safe: true }),
);

export default [
  scene('AlbumRecompletion/Intro/sceneRecompletion@.object', intro),
  scene('AlbumRecompletion/Restart/sceneNewRound@.object', newRound),
  scene('AlbumRecompletion/Conversion/sceneConversion@.object', conversion),
];
