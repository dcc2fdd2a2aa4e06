/*
 * Describes the gallery's scenes as data: the page with its shelf and albums, the views of widgets
 * and features, the ribbon, the lists of prizes and history, and the book of a single album.
 * Running code finds a scene by its path and the nodes in it by their ids, as features-panel.ts
 * does, so both must change on both sides at once. Larger scenes leave holders, rows and lists
 * into which smaller ones are built. Values under `narrow` and `upright` replace the basic ones on
 * such screens. The array at the end hands all of it on.
 */
import {
  button,
  column,
  container,
  fill,
  full,
  holder,
  list,
  on,
  par,
  row,
  scene,
  scrollBar,
  sound,
  type SourceNode,
  sprite,
  text,
  to,
  visible,
} from '../../../engine/scenes/source.ts';
import { page } from '../../../framework/look/arena.ts';
import { captionButton, closeButton, roundButton } from '../../../framework/look/buttons.ts';
import { showingOnly, tab } from '../../../framework/look/controls.ts';
import { badge, fadingList, floating, halo, landscape, progressBar, rays, spinner } from '../../../framework/look/parts.ts';
import { pageArriving, present } from '../../../framework/look/popups.ts';
import { scrollBarScenes } from '../../../framework/look/scroll-bar.ts';
import { card, golden, themes, well } from '../../../framework/look/theme.ts';
import { tick } from '../../../framework/look/tiles.ts';

/**
 * One set of colours for the toggles, the feature cards and the ribbon's buttons for history and
 * prizes, so that these stay alike.
 */
const leather = { light: '#c8502c', dark: '#5a1420', accent: '#ffbe1c', glow: '#ffe0a0' } as const;

/**
 * A frame whose holders get their content later. The distances from the top depend on each other:
 * the ribbon is 80 high, so the albums begin at 84; the row of features covers 94 to 174, so their
 * page begins at 176. Upright, the ribbon's 180 leads to 186, and the row's end at 268 to 280.
 * `pageArriving` is given the ids `ribbonPlace` and `albums`, which therefore have to exist here.
 * `galleryFade` is invisible until its state `lifts` takes it from 0.85 down to 0, as a darkness
 * that clears.
 */
const popup = scene(
  'Heroes/Gallery/MainPopup/sceneGalleryPopup@.object',
  page(
    { ...themes.ruby, dark: '#3a1420', light: '#a05a2c' },
    { id: 'gallery', states: pageArriving('ribbonPlace', 'albums') },
    [
      landscape('GlimCards/Gallery/attic'),
      fill('#1a0608', {
        id: 'galleryFade',
        size: full,
        alpha: 0,
        states: { off: to({ alpha: 0 }), lifts: to({ alpha: [0.85, 0] }, 1600) },
      }),
    ],
    container(
      { safe: 'sides' },
      holder('albums', { size: full, margin: [0, 84, 0, 0], upright: { margin: [0, 186, 0, 0] } }),
      spinner({ id: 'albumsLoading' }),
      holder('featuresPlace', { at: 'top left', x: 26, y: 94, size: [350, 80], upright: { x: 18, y: 188 } }),
      holder('featuresPage', { size: full, margin: [40, 176, 40, 20], upright: { margin: [24, 280, 24, 40] } }),
      row({ id: 'toggleHolder', at: 'top right', x: -26, y: 94, size: ['own', 'own'], gap: 10, upright: { x: -28, y: 192, scale: 0.88 } }),
      holder('ribbonPlace', { at: 'top', size: ['100%', 80], upright: { size: ['100%', 180] } }),
      closeButton('closeBtn', { x: -12, y: 10, upright: { x: -12, y: 22 } }),
    ),
  ),
);

/** The albums stand on a board, and the one in the middle in the light. */
const content = scene(
  'Heroes/Gallery/MainPopup/sceneGalleryContent@.object',
  container(
    {},
    sprite('fx/fade', { at: 'bottom', size: ['100%', 256], tint: '#1a0608', gone: true, upright: { gone: false } }), // the shelf's shadow
    sprite('GlimCards/Gallery/shelf', { at: 'bottom', y: -74, size: ['106%', 56], upright: { y: -250, size: ['106%', 76] } }),
    rays(900, '#ffd890', { y: -40, alpha: 0.35 }),
    container({ id: 'swipeZone' }),
    container(
      { margin: [0, 0, 0, 102], upright: { margin: [0, 84, 0, 290] } },
      // As large as the screen's height allows.
      holder('albumsHolder', {
        at: 'bottom',
        size: ['100%', 460],
        pivot: 'bottom',
        fit: 1,
        narrow: { scale: 0.86 },
        upright: { size: [400, 460], scale: 1.75, fit: 1 / 1.75 },
      }),
    ),
    roundButton('leftBtn', 'arrow-left', { colour: 'blue', at: 'bottom left', x: 24, y: -80, size: 72, upright: { at: 'left', y: 0 } }),
    roundButton('rightBtn', 'arrow-right', {
      colour: 'blue',
      at: 'bottom right',
      x: -24,
      y: -80,
      size: 72,
      upright: { at: 'right', y: 0 },
    }),
    container(
      { at: 'bottom', y: -10, size: ['100%', 62], upright: { y: 0, size: ['100%', 230] } },
      container(
        {
          id: 'countdownClanAlbum',
          at: 'left',
          x: 28,
          size: [290, 54],
          narrow: { x: 16, size: [236, 54] },
          upright: { at: 'top', x: 0, size: [360, 62] },
          states: {
            ShowCountdownClanAlbum: on('timerPlace', to({ visible: true, alpha: [0, 1] }, 200)),
            HideCountdownClanAlbum: visible('timerPlace', false),
          },
        },
        container(
          { id: 'timerPlace', hidden: true },
          sprite('ui/field', { size: full }),
          sprite('ui/clock', { at: 'left', x: -4, size: [64, 64] }),
          text('', 'label', { id: 'timer_txt', size: full, margin: [66, 2, 18, 4], fontSize: 28 }),
        ),
      ),
      container(
        { id: 'prize', size: [420, 54], narrow: { size: [370, 54] }, upright: { size: [560, 70], y: -6 } },
        card(golden, { edge: 'gold' }),
        row(
          { size: ['own', '100%'], gap: 10, fit: 0.94, upright: { scale: 1.25 } },
          text('album_prize', 'label', { fontSize: 23 }),
          sprite('ui/coins-4', { size: [52, 42], stretch: 'fit' }),
          text('', 'label', { id: 'prizeTxt', fontSize: 32 }),
        ),
      ),
      roundButton('tutorialBtn', 'help', {
        colour: 'blue',
        at: 'right',
        x: -28,
        size: 56,
        upright: { at: 'bottom right', y: -14, scale: 1.2 },
      }),
      button(
        'archiveBtn',
        { at: 'right', x: -98, size: [56, 56], hidden: true, upright: { at: 'bottom left', x: 28, y: -14, scale: 1.2 } },
        sprite('ui/round-blue', { size: full }),
        sprite('GlimCards/Gallery/archive', { size: ['66%', '66%'] }),
      ),
    ),
  ),
);

/**
 * The height of 460 is that of `albumsHolder`, and both have their pivot at the bottom, so albums
 * stand on the shelf when they are scaled. The button takes the lower 380, which leaves 80 for the
 * head: 42 for the name, a gap of 4 and 34 for the progress. `Show` and `Hide` act on the bar
 * inside `albumProgress`, not on the box itself, so the name doesn't move when there is no
 * progress to show. The marks for upcoming, new and full albums start hidden, and the code has to
 * turn on those that apply.
 */
const albumItem = scene(
  'Heroes/Gallery/MainPopup/sceneGalleryAlbumItem.object',
  container(
    { size: [300, 460], pivot: 'bottom' },
    halo(520, '#ffe9a0', { id: 'light', y: -40, alpha: 0.6 }),
    button(
      'albumBtn',
      { at: 'bottom', size: [300, 380] },
      holder('backgroundHolder', { size: full }, sprite('GlimCards/Album/outside', { size: full })),
    ),
    container(
      { id: 'upcoming', size: [270, 56], y: 30, hidden: true },
      sprite('ui/ribbon-blue', { size: full }),
      text('gallery_soon', 'label', { size: full, margin: [34, 4, 34, 8], fontSize: 25 }),
    ),
    container(
      { id: 'newAlbum', at: 'bottom left', x: -18, y: -58, size: [112, 112], angle: -12, hidden: true, ...floating(3, 2600) },
      sprite('ui/burst-green', { size: full }),
      text('card_new', 'label-burst', { size: full, margin: 18 }),
    ),
    row({ id: 'indicationPlace', at: 'top left', x: 8, y: 78, size: ['own', 'own'], gap: -6 }),
    container(
      { id: 'full', at: 'top right', x: 22, y: 62, size: [86, 86], hidden: true, ...floating(4) },
      sprite('ui/burst-gold', { size: full }),
      sprite('ui/trophy', { size: [50, 50] }),
    ),
    captionButton('btn_recompletion', 'album_again', { colour: 'gold', at: 'bottom', y: -14, size: [250, 62], fontSize: 25 }),
    column(
      { id: 'albumHead', at: 'top', y: -8, size: [340, 'own'], gap: 4 },
      text('', 'title', { id: 'albumNameTxt', size: ['100%', 42], fontSize: 34 }),
      container(
        {
          id: 'albumProgress',
          size: [240, 34],
          states: { Show: visible('progressPlace'), Hide: visible('progressPlace', false) },
        },
        progressBar('progressBar', {
          id: 'progressPlace',
          size: full,
          hidden: true,
          caption: text('', 'label-small', { id: 'albumProgressTxt' }),
        }),
      ),
    ),
  ),
);

/**
 * The row grows from the left with its items. Four of them at 78 with three gaps of 10 take 342,
 * which fits the 350 of `featuresPlace`; a fifth would need 430. The size of the items, that place
 * and `mostInRow` in features-panel.ts therefore belong together.
 */
const featuresPanel = scene(
  'Heroes/Gallery/Widgets/sceneFeaturesPanel.object',
  container({ size: full }, row({ id: 'albumWidgets', at: 'left', size: ['own', 'own'], gap: 10 })),
);
/**
 * The badge starts hidden, so no count is seen before the code has set one. It sticks out by 8 at
 * the top and the right, beyond the button's 78.
 */
const widgetItem = scene(
  'Heroes/Gallery/Widgets/sceneWidgetItem.object',
  button(
    'albumWidgetBtn',
    { size: [78, 78] },
    sprite('ui/round-purple', { size: full }),
    holder('iconTabHolder', { size: [56, 56] }),
    badge('albumWidgetBadge', '1', { at: 'top right', x: 8, y: -8, hidden: true }),
  ),
);
/**
 * Stands in the same row as the ordinary widget items, so it has their size of 78 and their ids
 * for button and badge. The picture's holder has another id, `contentHolder`, which the packs'
 * tutorial uses for its highlight and its finger. At 84 it is higher than the button, and tilted,
 * so the pack reaches over the edge. The path is a key and is spelt in just this way in
 * features-panel.ts too.
 */
const packContent = scene(
  'GlimCardsVer2/Pack/GalleryPack/sceneGallleryPackContent.object',
  button(
    'albumWidgetBtn',
    { size: [78, 78] },
    halo(120, '#fff3b0', { alpha: 0.7 }),
    holder('contentHolder', { size: [70, 84], angle: -7, ...floating(3) }),
    badge('albumWidgetBadge', '1', { at: 'top right', x: 8, y: -8, hidden: true }),
  ),
);
/** It hops until the player has seen to it. */
const indication = scene(
  'Heroes/Gallery/Widgets/sceneIndication.object',
  container(
    {
      id: 'indication',
      size: [86, 86],
      states: { appear: [par(to({ scale: [0, 1] }, 300, 'spring'), to({ alpha: [0, 1] }, 100))] },
      state: 'appear',
    },
    sprite('ui/burst-gold', { size: full }),
    holder('indicationHolder', { size: [54, 54], ...floating(5, 900) }),
  ),
);

/**
 * The name goes into both the path and the button's id: `Albums` gives `sceneAlbumsToggle.object`
 * and `showAlbumsBtn`, the very names that features-panel.ts looks up. Whatever is passed as
 * `more` comes after the tab and so lies on top of it; the features' toggle uses this for its
 * mark.
 */
const toggle = (name: 'Albums' | 'Features', caption: string, ...more: SourceNode[]) =>
  scene(
    `Heroes/Gallery/Toggle/scene${name}Toggle.object`,
    container({ size: [150, 66], upright: { size: [140, 68] } }, tab(leather, { id: `show${name}Btn`, caption }), more),
  );
/**
 * The list is itself the root of the scene, and features-panel.ts fills it with one `featureItem`
 * for each feature. Seven features make three rows, or four on an upright screen with its two
 * columns.
 */
const featuresPage = scene(
  'Heroes/Gallery/Widgets/sceneFeaturesPage.object',
  list('albumFeatures', { size: full, columns: 3, gap: 16, rowLength: 190, growsFew: 1.75, upright: { columns: 2 } }),
);
/**
 * The badge is a sibling of the button and comes after it, so it lies over the card's corner. The
 * button keeps 10 free at the top and the right, where the badge sits. The caption is 40 high and
 * raised by 10, so it takes the lowest 50; the icon's bottom margin of 56 keeps the picture 6
 * above it.
 */
const featureItem = scene(
  'Heroes/Gallery/Widgets/sceneFeatureItem.object',
  container(
    {},
    button(
      'albumFeatureBtn',
      { size: full, margin: [4, 10, 10, 4] },
      card(leather, { edge: 'gold' }),
      halo(240, '#fff3b0', { y: -18, alpha: 0.5 }),
      holder('featureIcon', { size: full, margin: [26, 16, 26, 56] }),
      text('', 'label', { id: 'featureTxt', at: 'bottom', y: -10, size: ['92%', 40], fontSize: 29 }),
    ),
    badge('featureBadge', '1', { at: 'top right', hidden: true, scale: 1.2 }),
  ),
);

/**
 * The picture begins at 8 and is 50 wide, so it ends at 58, and the caption starts at 62. Of the
 * basic width of 190 that leaves 118 for the words, after the margin of 10 on the right; a longer
 * translation has to do with that.
 */
const round = (id: string, picture: string, caption: string) =>
  button(
    id,
    { size: [190, 64], upright: { size: [176, 76] } },
    card(leather, { edge: 'gold' }),
    sprite(picture, { at: 'left', x: 8, size: [50, 50], stretch: 'fit' }),
    text(caption, 'label', { size: full, margin: [62, 2, 10, 4], fontSize: 24 }),
  );

/**
 * `ShowAppearanceRibbon` starts the ribbon 90 higher, which is more than the 80 of its place on a
 * wide screen, and lets it drop in with a sound. `ShowStaticRibbon` sets the same end values at
 * once, so both leave it at y 0 and fully visible. The buttons stop 96 short of the right edge,
 * where the page has its close button. Upright, the title ends at 78 and the row of buttons starts
 * at 180 - 20 - 76 = 84, so they stand one above the other. In `logo_timer` two texts share one
 * place, and each state shows one of them; the timer is the one visible at first.
 */
const ribbon = scene(
  'GlimCards/CollectionRibbon/sceneGlimCardsRibbon.object',
  container(
    {
      id: 'ribbon_menu',
      states: {
        ShowAppearanceRibbon: [sound('GlimCards/Card/flip'), par(to({ y: [-90, 0] }, 320, 'spring'), to({ alpha: [0, 1] }, 120))],
        ShowStaticRibbon: to({ y: 0, alpha: 1 }),
      },
    },
    container(
      { id: 'ribbonGround', size: full },
      sprite('GlimCards/Gallery/ribbon', { size: ['106%', '100%'], margin: [0, 8, 0, 0] }),
      text('gallery_title', 'title', {
        at: 'left',
        x: 28,
        size: [300, 60],
        align: 'left',
        fontSize: 46,
        narrow: { x: 20, size: [250, 60] },
        upright: { at: 'top left', y: 14, size: [420, 64] },
      }),
    ),
    row(
      {
        size: ['own', '100%'],
        gap: 16,
        at: 'right',
        x: -96,
        narrow: { scale: 0.8, gap: 12 },
        upright: { at: 'bottom', size: ['own', 76], x: 0, y: -20, gap: 16 },
      },
      button(
        'logoBtn',
        { size: [230, 66], upright: { size: [214, 76] } },
        card(golden, { edge: 'gold' }),
        sprite('ui/wheel', { at: 'left', x: 6, size: [58, 58] }),
        container(
          {
            id: 'logo_timer',
            margin: [70, 0, 12, 0],
            states: showingOnly({ ShowTimer: ['craftTimerTxt'], ShowWheelOfStars: ['craftTxt'] }),
          },
          text('', 'label', { id: 'craftTimerTxt', size: full, fontSize: 25 }),
          text('gallery_craft', 'label', { id: 'craftTxt', size: full, fontSize: 25, hidden: true }),
        ),
      ),
      container(
        { size: ['own', 'own'] },
        round('historyBtn', 'GlimCards/Gallery/history', 'gallery_history'),
        badge('historyBadge', '1', { at: 'top right', x: 6, y: -8, hidden: true }),
      ),
      round('prizesBtn', 'ui/chest', 'gallery_prizes'),
    ),
  ),
);

/**
 * The head with the album's name and whole prize stays in place while the list scrolls beneath it.
 * It ends at 12 + 120 = 132, and the list begins at 142, the same distance of 10 as between the
 * items. The list's right margin of 18 leaves room for the scroll bar, which finds its list by the
 * id `prizes`; a new id must be given to both.
 */
const prizes = scene(
  'GlimCards/Prizes/scenePrizes@.object',
  present(
    { size: [900, 620], tall: [660, 1000], title: 'gallery_prizes', ground: 'purple', close: 'closeBtn' },
    container(
      { at: 'top', y: 12, size: ['100%', 120] }, // clear of the ribbon's ends
      card(golden, { edge: 'gold' }),
      holder('coverHolder', { at: 'left', x: 26, size: [76, 96] }, sprite('GlimCards/Album/outside', { size: full })),
      text('', 'title', { id: 'albumTxt', at: 'top', x: 50, y: 10, size: ['70%', 44], fontSize: 36 }),
      row(
        { at: 'bottom', x: 50, y: -10, size: ['own', 52], gap: 10 },
        sprite('ui/coins-5', { size: [64, 50], stretch: 'fit' }),
        text('', 'label', { id: 'albumPrizeTxt', fontSize: 44 }),
      ),
    ),
    fadingList('prizes', { size: full, margin: [0, 142, 18, 0], columns: 2, gap: 10, rowLength: 92, upright: { columns: 1 } }),
    scrollBar('prizes', 'ui/progress-gold', { id: 'prizesBar', at: 'right', y: 62, size: [6, '70%'], track: 'ui/progress-track' }),
  ),
);

/**
 * `extraIcon` and the tick `paid` share the spot on the right, so there is room for one of them at
 * a time. The tick starts hidden, and comes last so that it lies on top. Both texts begin at 94,
 * which is 12 past the picture's end at 82.
 */
const prizeItem = scene(
  'GlimCards/Prizes/scenePrizeItem.object',
  container(
    {},
    well({ size: full }),
    holder('setPicture', { at: 'left', x: 12, size: [70, 70] }),
    text('', 'label', { id: 'setTxt', at: 'top', size: ['100%', 40], margin: [94, 8, 64, 0], align: 'left', fontSize: 25 }),
    text('', 'amount', { id: 'setPrizeTxt', at: 'bottom', size: ['100%', 42], margin: [94, 0, 64, 8], align: 'left', fontSize: 30 }),
    holder('extraIcon', { at: 'right', x: -12, size: [54, 54] }),
    tick(44, { id: 'paid', at: 'right', x: -12, hidden: true }),
  ),
);

/**
 * `emptyTxt` lies in the same area as the list and starts hidden, so the code has to show it when
 * there are no entries. Five entries make three rows of two columns, or five rows on an upright
 * screen.
 */
const history = scene(
  'GlimCards/History/sceneCardsHistory@.object',
  present(
    { size: [960, 620], tall: [660, 1000], title: 'gallery_historyTitle', ground: 'teal', close: 'closeBtn' },
    text('gallery_noHistory', 'body', { id: 'emptyTxt', size: ['70%', 'own'], wrap: true, fontSize: 30, hidden: true }),
    fadingList('entries', { size: full, margin: [0, 4, 18, 0], columns: 2, gap: 10, rowLength: 138, upright: { columns: 1 } }),
    scrollBar('entries', 'ui/progress-gold', { id: 'historyBar', at: 'right', size: [6, '90%'], track: 'ui/progress-track' }),
  ),
);

/**
 * The four lines of text need 36 + 3 × 26, and 6 for the gaps: 120 of the 138 that the history's
 * list gives a row. A fifth line of 26 would bring that to 148 and no longer fit. The card ends at
 * 96, and the texts begin at 110.
 */
const entry = scene(
  'GlimCards/History/sceneHistoryItem.object',
  container(
    {},
    well({ size: full }),
    holder('cardPlace', { at: 'left', x: 12, size: [84, 104] }),
    column(
      { at: 'right', size: ['100%', 'own'], margin: [110, 0, 14, 0], gap: 2 },
      text('', 'label', { id: 'cardTxt', size: ['100%', 36], align: 'left', fontSize: 26 }),
      text('', 'caption', { id: 'setTxt', size: ['100%', 26], align: 'left' }),
      text('', 'caption', { id: 'sourceTxt', size: ['100%', 26], align: 'left' }),
      text('', 'caption', { id: 'dateTxt', size: ['100%', 26], align: 'left' }),
    ),
  ),
);

/**
 * An album opened as a book, in the colours and before the attic of the gallery's page. From top
 * to bottom, the head takes 80, `ribbonPlace` runs from 84 to 156, and the book starts at 164.
 * Upright, the same parts end at 176 and 284, and the book starts at 286. Whoever makes the head
 * or the ribbon higher has to move all that follows, in both layouts. The list of sets scrolls
 * within the book's margins, and its bar is tied to it by the id `scrollContainer`.
 */
const oldAlbum = scene(
  'GlimCards/Album/sceneGlimCardsAlbum@.object',
  page(
    { ...themes.ruby, dark: '#3a1420', light: '#a05a2c' },
    { id: 'album', states: pageArriving('albumHead', 'book') },
    landscape('GlimCards/Gallery/attic'),
    container(
      { safe: 'sides' },
      container(
        { id: 'book', margin: [40, 164, 40, 16], upright: { margin: [12, 286, 12, 20] } },
        sprite('GlimCards/Album/book', { size: full }),
        list('scrollContainer', {
          size: full,
          margin: [36, 30, 48, 30],
          columns: 3,
          gap: 14,
          rowLength: 192,
          growsFew: 1.6,
          centersFew: true,
          narrow: { columns: 2, margin: [36, 30, 48, 46] }, // two whole rows
          upright: { columns: 1 },
        }),
        scrollBar('scrollContainer', 'ui/progress-gold', {
          id: 'scrollBarContainer',
          at: 'right',
          x: -30,
          size: [8, '82%'],
          track: 'ui/progress-track',
        }),
      ),
      container(
        { id: 'albumHead', at: 'top', size: ['100%', 80], upright: { size: ['100%', 176] } },
        sprite('GlimCards/Gallery/ribbon', { size: ['106%', '100%'], margin: [0, 8, 0, 0] }),
        text('', 'title', {
          id: 'titleTxt',
          at: 'left',
          x: 28,
          size: [340, 60],
          align: 'left',
          fontSize: 46,
          narrow: { x: 20, size: [300, 60] },
          upright: { at: 'top left', y: 12, size: [560, 60] },
        }),
        row(
          { at: 'right', x: -100, size: ['own', 54], gap: 20, upright: { at: 'bottom left', x: 28, y: -34 } },
          progressBar('albumProgress', { size: [230, 42], caption: text('', 'label', { id: 'albumCountTxt', fontSize: 25 }) }),
          container(
            { size: ['own', 54] },
            card(golden, { edge: 'gold' }),
            row(
              { size: ['own', '100%'], gap: 10, margin: [18, 0, 20, 0] },
              sprite('ui/coins-4', { size: [52, 42], stretch: 'fit' }),
              text('', 'label', { id: 'albumPrizeTxt', fontSize: 32 }),
            ),
          ),
        ),
      ),
      holder('ribbonPlace', { at: 'top', y: 84, size: ['100%', 72], upright: { y: 176, size: ['100%', 108] } }),
      closeButton('closeBtn', { x: -12, y: 10, upright: { x: -12, y: 22 } }),
    ),
  ),
);

/** How much more a set pays, for as long as it isn't full. */
const benefitBadge = scene(
  'GlimCards/Set/sceneBenefitPercentBadge.object',
  container(
    { size: [84, 84], angle: -10 },
    sprite('ui/burst-green', { size: full }),
    text('', 'label-burst', { id: 'PercentTxt', size: full, margin: 12 }),
  ),
);

/** Each kind of set has a colour of its own, and branded ones wear the badge of their guest. */
const setItem = (name: string, colours: Parameters<typeof card>[0]) =>
  scene(
    `GlimCards/Set/scene${name}.object`,
    container(
      { size: ['100%', '100%'] },
      button(
        'setBtn',
        { size: full, margin: 4 },
        card(colours, { edge: 'gold' }),
        halo(230, '#fff3b0', { at: 'left', x: -26, alpha: 0.45 }),
        holder(
          'logoHolder',
          { at: 'left', x: 14, size: [130, 130] },
          sprite('ui/cards', { size: ['84%', '84%'], stretch: 'fit', alpha: 0.8 }),
        ),
        column(
          { size: full, margin: [152, 20, 18, 18], upright: { margin: [146, 20, 12, 18] }, gap: 10 },
          text('', 'label', { id: 'nameTxt', size: ['100%', 42], align: 'left', fontSize: 29 }),
          progressBar('progressBar', { size: ['100%', 36], caption: text('', 'label-small', { id: 'countTxt', fontSize: 23 }) }),
          row(
            { size: ['100%', 44], gap: 8 },
            sprite('ui/coin', { size: [42, 42] }),
            text('', 'amount', { id: 'prizeTxt', size: ['100%', 40], align: 'left', fontSize: 28 }),
          ),
        ),
      ),
      holder('badgeHolder', { at: 'bottom left', x: 8, y: -6, size: [56, 56] }),
      holder('benefitBadge', { at: 'top left', x: -4, y: -6, size: [84, 84] }),
      tick(46, { id: 'done', at: 'top right', x: 2, y: -4, hidden: true }),
      badge('newBadge', '!', { at: 'top right', x: 2, y: -2, hidden: true }, 'green'),
    ),
  );

/**
 * A scene has to be listed here to leave the module; the constants above aren't exported by
 * themselves. The four set items share one layout and the same ids and differ in path and colours,
 * so code that fills one can fill the others. The mark on the features' toggle is scaled to 0.6,
 * which brings an indication of 86 down to about 52. The folders of album, prizes and history each
 * get scroll bar scenes of their own.
 */
export default [
  oldAlbum,
  benefitBadge,
  setItem('RegularSetItem', themes.house),
  setItem('BrandedSetItem', themes.ocean),
  setItem('ClanSetItem', themes.royal),
  setItem('PuzzleSetItem', themes.jungle),
  ...scrollBarScenes('GlimCards/Album'),
  popup,
  content,
  albumItem,
  featuresPanel,
  widgetItem,
  packContent,
  indication,
  toggle('Albums', 'gallery_albums'),
  toggle('Features', 'gallery_features', row({ id: 'toggleIndication', at: 'top right', x: 38, y: -9, size: ['own', 'own'], scale: 0.6 })),
  featuresPage,
  featureItem,
  ribbon,
  prizes,
  prizeItem,
  history,
  entry,
  ...scrollBarScenes('GlimCards/Prizes'),
  ...scrollBarScenes('GlimCards/History'),
];
