import {
  button,
  column,
  container,
  fill,
  full,
  holder,
  list,
  progress,
  scene,
  scrollBar,
  type SourceNode,
  sprite,
  text,
} from '../../../engine/scenes/source.ts';
import { closeButton } from '../../../framework/look/buttons.ts';
import { fadingList, floating, glint, halo, landscape, rays } from '../../../framework/look/parts.ts';
import { pageArriving, tool } from '../../../framework/look/popups.ts';
import { scrollBarScenes } from '../../../framework/look/scroll-bar.ts';
import { card, golden, themes, well } from '../../../framework/look/theme.ts';

const folder = 'GlimCardsVer2/AlbumMenu';
const ink = '#5a2a12';

/** A line of the contents, written into the book. */
const line = (name: 'tutorial' | 'rules' | 'history' | 'archive', ...more: SourceNode[]): SourceNode =>
  button(
    `${name}Btn`,
    { size: [440, 88], upright: { size: [560, 104] } },
    fill(ink, { at: 'bottom', size: ['100%', 3], alpha: 0.3 }),
    sprite(`${folder}/${name}`, { at: 'left', x: 6, size: [72, 72] }),
    text(`menu_${name}`, 'caption-dark', { size: full, margin: [96, 2, 84, 6], align: 'left', fontSize: 36 }),
    ...more,
  );

const menu = scene(
  `${folder}/sceneGCAlbumMenu@.object`,
  container(
    { states: pageArriving('albumTitle', 'contents') },
    fill('#1a0a3a', { size: full }),
    container({ alpha: 0.5 }, landscape('ui/harbour')),
    container(
      { safe: true, margin: [60, 30, 60, 24], upright: { margin: [14, 90, 14, 40] } },
      sprite('GlimCards/Album/book', { size: full }),
      container(
        { margin: [40, 34, 40, 34] },
        container(
          {
            id: 'albumTitle',
            at: 'left',
            size: ['46%', '100%'],
            narrow: { size: ['42%', '100%'] },
            upright: { size: full, margin: [0, 0, 0, 520] }, // all that the contents leave
          },
          rays(620, '#ffb43c', { alpha: 0.4 }),
          container(
            { size: [300, 380], fit: 0.86, y: -26, upright: { size: [450, 570], y: -30 }, ...floating(5, 4200) },
            holder('albumTitlePage', { size: full }, sprite('GlimCards/Album/outside', { size: full })),
            glint(90, { at: 'top right', x: -14, y: 24 }, 3200),
            text('', 'title', { id: 'albumNameTxt', at: 'bottom', y: 72, size: [440, 60], fontSize: 48 }),
          ),
        ),
        column(
          {
            id: 'contents',
            at: 'right',
            x: -10,
            size: [440, 'own'],
            gap: 12,
            narrow: { x: 10, scale: 0.92 },
            upright: { at: 'bottom', x: 0, y: -16, size: [560, 'own'], gap: 18 },
          },
          line('tutorial'),
          container(
            { size: ['100%', 'own'] },
            sprite('kit/ground-light', {
              id: 'rulesTopShadow',
              at: 'top',
              y: -13,
              size: ['100%', 10],
              tint: ink,
              alpha: 0.2,
              upright: { y: -19 },
            }),
            line('rules'),
          ),
          line(
            'history',
            text('', 'caption-dark', { id: 'historyCountTxt', at: 'right', x: -12, size: [70, '100%'], align: 'right', fontSize: 30 }),
          ),
          line('archive'),
        ),
      ),
      closeButton('closeBtn', { x: 10, y: -10 }),
    ),
  ),
);

const history = scene(
  `${folder}/History/sceneCardsHistory@.object`,
  tool(
    { size: [1000, 640], title: 'menu_history', icon: 'repeat', close: 'closeBtn', upright: { size: [680, 1080] } },
    text('gallery_noHistory', 'body', { id: 'emptyTxt', size: ['70%', 'own'], wrap: true, fontSize: 30, hidden: true }),
    fadingList('entries', { size: full, margin: [0, 0, 20, 0], gap: 8, rowLength: 116 }),
    scrollBar('entries', 'ui/progress-gold', { id: 'historyBar', at: 'right', size: [8, '96%'], track: 'ui/progress-track' }),
  ),
);
const entry = scene(
  `${folder}/History/sceneHistoryItem.object`,
  container(
    {},
    well({ size: full }),
    holder('cardPlace', { at: 'left', x: 14, size: [84, 102] }),
    column(
      { at: 'left', x: 116, size: [440, 'own'], gap: 2, upright: { size: [280, 'own'] } },
      text('', 'label', { id: 'cardTxt', size: ['100%', 38], align: 'left', fontSize: 28 }),
      text('', 'caption', { id: 'setTxt', size: ['100%', 28], align: 'left', fontSize: 22 }),
    ),
    column(
      { at: 'right', x: -18, size: [320, 'own'], gap: 2, upright: { size: [200, 'own'] } },
      text('', 'caption', { id: 'sourceTxt', size: ['100%', 30], align: 'right', fontSize: 22 }),
      text('', 'label-small', { id: 'dateTxt', size: ['100%', 30], align: 'right', fontSize: 22 }),
    ),
  ),
);

const archive = scene(
  `${folder}/Archive/sceneArchive@.object`,
  tool(
    { size: [1000, 640], title: 'menu_archive', icon: 'home', close: 'closeBtn', upright: { size: [680, 1080] } },
    list('archivedAlbums', {
      size: full,
      margin: [0, 0, 0, 18],
      flow: 'right',
      gap: 16,
      rowLength: 300,
      centersFew: true,
      growsFew: 1.6,
      upright: { flow: 'down', margin: [20, 0, 20, 0] },
    }),
    scrollBar('archivedAlbums', 'ui/progress-gold', {
      id: 'archiveBar',
      at: 'bottom',
      size: ['96%', 8],
      track: 'ui/progress-track',
      upright: { at: 'right', size: [8, '96%'] },
    }),
  ),
);
/** As a book in a shelf; on an upright screen what it says stands beside it. */
const archived = scene(
  `${folder}/Archive/sceneArchiveItem.object`,
  button(
    'archiveBtn',
    { size: full },
    card({ ...themes.royal, dark: '#14205c' }, { edge: 'gold' }),
    container(
      { at: 'top', y: 20, size: ['86%', '70%'], upright: { at: 'left', x: 24, y: 0, size: ['46%', '86%'] } },
      halo(420, golden.light, { alpha: 0.4 }),
      holder('archiveCover', { size: full }),
      sprite('ui/trophy', { id: 'archiveFull', at: 'bottom right', x: -4, y: 4, size: [84, 84] }),
    ),
    column(
      { at: 'bottom', y: -20, size: [248, 'own'], gap: 10, upright: { at: 'right', x: -24, y: 0, size: [244, 'own'], gap: 18 } },
      text('', 'label', { id: 'archiveNameTxt', size: ['100%', 'own'], wrap: true, fontSize: 30 }),
      container(
        { size: ['100%', 42] },
        sprite('ui/progress-track', { size: full }),
        progress('archiveProgress', 'ui/progress-green', { size: full, margin: 3 }),
        text('', 'label-small', { id: 'archiveCountTxt', size: full, fontSize: 23 }),
      ),
    ),
  ),
);

export default [menu, history, entry, archive, archived, ...scrollBarScenes(`${folder}/History`), ...scrollBarScenes(`${folder}/Archive`)];
