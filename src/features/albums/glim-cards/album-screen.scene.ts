import {
  button,
  column,
  container,
  full,
  holder,
  list,
  looks,
  on,
  progress,
  row,
  scene,
  sprite,
  text,
  to,
} from '../../../engine/scenes/source.ts';
import { captionButton, closeButton, roundButton } from '../../../framework/look/buttons.ts';
import { timerChip } from '../../../framework/look/controls.ts';
import { badge, halo, landscape, progressBar, rays, withIcon } from '../../../framework/look/parts.ts';
import { pageArriving } from '../../../framework/look/popups.ts';
import { card, golden, themes } from '../../../framework/look/theme.ts';

/** Beside the open page are the sets; on an upright screen they are above it. */
const album = (path: string, tint: string) =>
  scene(
    path,
    container(
      { id: 'album', states: pageArriving('placeSetsContainer', 'book') },
      landscape('ui/harbour'),
      sprite('GlimCards/Card/ground', { size: ['120%', '120%'], tint, alpha: 0.62 }),
      container(
        { safe: true },
        container(
          {
            id: 'placeSetsContainer',
            at: 'left',
            size: [296, '100%'],
            margin: [14, 14, 0, 14],
            upright: { at: 'top', size: ['100%', 150], margin: [10, 96, 10, 0] },
          },
          list('placeSetsItem', { size: full, gap: 8, padding: 4, upright: { flow: 'right' } }),
        ),
        container(
          { id: 'book', margin: [314, 22, 24, 20], upright: { margin: [12, 262, 12, 24] } },
          sprite('GlimCards/Album/book', { size: full }),
          container(
            { margin: [34, 30, 34, 26] },
            row(
              { at: 'top', size: ['100%', 56], gap: 12, margin: [0, 0, 44, 0], upright: { margin: [0, 0, 0, 0] } },
              roundButton('previousBtn', 'arrow-left', { colour: 'blue', size: 46 }),
              text('', 'title', { id: 'titleTxt', size: ['100%', 52], align: 'left', fontSize: 38 }),
              roundButton('nextBtn', 'arrow-right', { colour: 'blue', size: 46 }),
              progressBar('bGAlbumProgressBar', { size: [190, 34], caption: text('', 'label-small', { id: 'progressTxt' }) }),
              container(
                { size: [230, 48], upright: { gone: true } },
                sprite('ui/field', { size: full }),
                withIcon('ui/coin', 40, text('', 'amount', { id: 'rewardTxt', fontSize: 26 }), { fit: 0.94 }),
              ),
            ),
            container(
              { margin: [0, 64, 0, 74] },
              column({ id: 'cardsHolder', columns: 5, gap: 12, size: ['own', 'own'], fit: 1, upright: { columns: 3 } }),
            ),
            timerChip({ at: 'bottom left', size: [230, 48] }),
            container(
              { at: 'bottom right', size: [280, 66] },
              captionButton('packsBtn', 'album_openPacks', { size: [280, 66] }),
              badge('packsBadge', '1', { at: 'top right', x: 6, y: -8, hidden: true }),
            ),
          ),
        ),
        closeButton('closeBtn', { x: -10, y: 8 }),
      ),
    ),
  );

const setItem = scene(
  'GlimCardsVer2/Album/SetItem/sceneGCAlbumSetItem.object',
  button(
    'setBtn',
    { size: [280, 106], minSize: [250, 106] },
    looks(
      { id: 'chosen', size: full },
      { off: card({ ...themes.house, dark: '#341280', light: '#7a3cc8' }), on: card(golden, { edge: 'gold' }) },
    ),
    halo(110, '#fff3b0', { at: 'left', x: -4, alpha: 0.5 }),
    holder('logoHolder', { at: 'left', x: 14, size: [76, 76] }),
    column(
      { size: full, margin: [98, 12, 14, 12], gap: 4 },
      text('', 'label', { id: 'nameTxt', size: ['100%', 36], align: 'left', fontSize: 25 }),
      container(
        {
          id: 'setProgress',
          size: ['100%', 28],
          states: { collecting: on('doneBar', to({ visible: false })), done: on('doneBar', to({ visible: true })) },
        },
        sprite('ui/progress-track', { size: full }),
        progress('progressBar', 'ui/progress-green', { size: full, margin: 3 }),
        sprite('ui/progress-gold', { id: 'doneBar', size: full, margin: 3, hidden: true }),
        text('', 'label-small', { id: 'countTxt', size: full }),
      ),
    ),
    badge('newBadge', '!', { at: 'top right', x: 4, y: -2, hidden: true }, 'green'),
  ),
);

const info = scene(
  'GlimCardsVer2/CardBigInfo/Regular/sceneGCBigCardInfo.object',
  container(
    { states: pageArriving('cardPlace', 'facts') },
    rays(1500, '#8ac8ff', { alpha: 0.3, x: -170, upright: { x: 0, y: -140 } }),
    container(
      { safe: true },
      container(
        { id: 'cardPlace', size: [330, 403], x: -210, scale: 1.25, upright: { x: 0, y: -200, scale: 1.3 } },
        holder('cardItemHolder', { size: full }),
      ),
      column(
        { id: 'facts', x: 250, size: [420, 'own'], gap: 18, upright: { x: 0, y: 290, size: [600, 'own'] } },
        text('', 'title', { id: 'nameTxt', size: ['100%', 60], fontSize: 46 }),
        text('', 'body', { id: 'informationTxt', size: ['100%', 'own'], wrap: true, fontSize: 25 }),
        text('', 'label', { id: 'numberTxt', size: ['100%', 40], fontSize: 28 }),
        captionButton('sendBtn', 'card_send', { size: [280, 76] }),
      ),
      roundButton('arrowBtnBackCard', 'arrow-left', { at: 'left', x: 26, size: 72 }),
      roundButton('arrowBtnNextCard', 'arrow-right', { at: 'right', x: -26, size: 72 }),
      closeButton('closeBtn', { x: -24, y: 24 }),
    ),
  ),
);

export default [
  album('GlimCardsVer2/AlbumGenericV2/sceneGCAlbum@.object', '#1a0a5a'),
  album('GlimCardsVer2/Album/sceneGCAlbum@.object', '#5a1a08'),
  setItem,
  info,
];
