import {
  button,
  column,
  container,
  forever,
  full,
  holder,
  on,
  par,
  progress,
  scene,
  type SourceNode,
  sprite,
  text,
  to,
  visible,
  wait,
} from '../../../engine/scenes/source.ts';
import { page } from '../../../framework/look/arena.ts';
import { captionFace, roundButton } from '../../../framework/look/buttons.ts';
import { timerChip } from '../../../framework/look/controls.ts';
import { badge, floating, halo, landscape, progressBar, withIcon } from '../../../framework/look/parts.ts';
import { pageArriving } from '../../../framework/look/popups.ts';
import { card, golden, themes, well } from '../../../framework/look/theme.ts';
import { boardPlace, missionItem, noteScene, tokenCounter, winScene } from '../kit/look/api.ts';
import { cellSize, columns, garden, logo, mostCells, nightCells, rows, things } from './theme.ts';

/** A mound. The dog digs it up, and what lay there stands over its hole. */
const cell = (i: number, hidden = false): SourceNode =>
  button(
    `cell_${i}`,
    {
      size: cellSize,
      hidden,
      state: 'closed',
      states: {
        closed: [on('mound', to({ visible: true, alpha: 1, scale: 1 })), visible('hole', false), visible('found', false)],
        open: [visible('mound', false), on('hole', to({ visible: true, alpha: 1 })), on('found', to({ visible: true, scale: 1, y: 0 }))],
        digs: [
          on('mound', to({ angle: -5, scaleX: 1.06 }, 70), to({ angle: 5, scaleX: 0.96 }, 90), to({ angle: -4 }, 80), to({ angle: 0 }, 60)),
          visible('hole'),
          par(
            on('mound', par(to({ scaleY: 0.2, alpha: 0 }, 180, 'in')), to({ visible: false })),
            on('hole', to({ alpha: [0, 1] }, 180)),
            on(
              'found',
              to({ visible: true }),
              par(to({ scale: [0, 1.15] }, 260), to({ y: [30, -34] }, 260)),
              par(to({ scale: 1 }, 260, 'spring'), to({ y: 0 }, 260, 'in')),
            ),
          ),
        ],
      },
    },
    sprite('DiggingDog/hole', { id: 'hole', hidden: true }),
    sprite('DiggingDog/mound', { id: 'mound', y: -4, angle: ((i * 29) % 9) - 4 }),
    holder('found', { size: [80, 80], hidden: true }),
  );

/** Tells that something lies in a cell. */
const detectorItem = container(
  {
    id: 'iconAnim',
    acceptTouch: false,
    state: 'empty',
    states: {
      empty: visible('signal', false),
      showAnim: [visible('signal'), on('signal', forever(to({ scale: [0.5, 1.1], alpha: [1, 0.2] }, 900)))],
    },
  },
  sprite('DiggingDog/signal', { id: 'signal', hidden: true }),
);

const bed = container(
  {
    size: [646, 472],
    at: 'bottom left',
    x: 240,
    y: -42,
    narrow: { x: 212, y: -70, scale: 0.88 },
    upright: { at: 'bottom', x: 0, y: -196 },
  },
  sprite('DiggingDog/bed', { size: full }),
  column(
    { id: 'cells', columns, size: [columns * cellSize[0], rows * cellSize[1]] },
    Array.from({ length: mostCells }, (_, i) => cell(i, i >= columns * rows)),
  ),
  holder('dogHolder', { acceptTouch: false }),
  button(
    'bonusBtn',
    { at: 'top right', x: 26, y: -30, size: [104, 104], hidden: true },
    halo(170, '#ffe9a0'),
    sprite('DiggingDog/item-34', { size: full, ...floating(6, 1200) }),
  ),
);

const levels = [
  ['mini', '#a8e8ff'],
  ['minor', '#b8f07a'],
  ['major', '#ffb8d8'],
  ['grand', '#ffd84a'],
] as const;
/** Four tags on a fence, side by side. */
const jackpots = column(
  {
    id: 'jackpots',
    columns: 4,
    at: 'top left',
    x: 240,
    y: 6,
    gap: 8,
    narrow: { x: 212, scale: 0.88 },
    upright: { at: 'top', x: 0, y: 86, columns: 2 },
  },
  levels.map(([name, colour]) =>
    card(
      garden,
      { size: [155, 72], upright: { size: [310, 60] } },
      text(`digging_${name}`, 'label-small', {
        at: 'top',
        y: 5,
        size: ['90%', 22],
        fontSize: 22,
        tint: colour,
        upright: { at: 'top left', x: 14, size: ['30%', 24] },
      }),
      text('', 'amount', {
        id: `${name}CoinsTxt`,
        y: 4,
        size: ['92%', 26],
        fontSize: 23,
        upright: { at: 'top right', x: -12, y: 4, size: ['62%', 28] },
      }),
      container(
        { at: 'bottom', y: -7, size: ['86%', 12] },
        sprite('ui/progress-track', { size: full }),
        progress(`${name}Progress`, 'ui/progress-green', { size: full, margin: 2 }),
      ),
    ),
  ),
);

/** What the dog collects, with the prize for all of a kind. */
const collection = column(
  {
    id: 'items',
    at: 'right',
    x: 0,
    y: 26,
    gap: 8,
    size: [256, 'own'],
    narrow: { scale: 0.78, x: 2 },
    upright: { at: 'top', x: 0, y: 226, columns: 2, size: ['own', 'own'] },
  },
  things.map((type) =>
    card(
      garden,
      { id: `item_${type}`, size: [256, 92], upright: { size: [310, 84] } },
      well({ at: 'left', x: 8, size: [74, 74] }, holder('itemIcon', { margin: 6 })),
      container(
        { at: 'top left', x: 90, y: 12, size: [92, 28] },
        sprite('ui/progress-track', { size: full }),
        progress('itemProgress', 'ui/progress-gold', { size: full, margin: 3 }),
        text('', 'label-small', { id: 'itemTxt', fontSize: 22 }),
      ),
      text('', 'label-small', { id: 'rewardTxt', at: 'bottom left', x: 90, y: -10, size: [92, 28], fontSize: 22 }),
      holder('rewardIcon', { at: 'right', x: -10, size: [58, 58] }),
    ),
  ),
);

const tool = (id: string, picture: string, y: number, x: number): SourceNode =>
  container(
    {
      at: 'bottom left',
      x: 6,
      y,
      size: [220, 76],
      narrow: { size: [178, 76], x: 0 },
      upright: { at: 'bottom', x, y: -14, size: [196, 92] },
    },
    button(
      `${id}Btn`,
      { size: full },
      captionFace('', { colour: 'blue', size: full }),
      text(`digging_${id}`, 'button-blue', {
        at: 'right',
        x: -14,
        y: -4,
        size: ['62%', '60%'],
        fontSize: 24,
        narrow: { x: -12, size: ['59%', '60%'] },
      }),
    ),
    sprite(picture, { at: 'left', x: 12, y: -4, size: [50, 50], narrow: { x: 9, size: [44, 44] }, upright: { x: 9 } }),
    badge(`${id}s`, '1', { at: 'top right', x: 8, y: -8, hidden: true }),
  );

const biscuits = tokenCounter('biscuitsBtn', golden, 'DiggingDog/biscuit', {
  at: 'bottom left',
  x: 6,
  y: -180,
  size: [220, 84],
  narrow: { size: [178, 84], x: 0 },
  upright: { at: 'bottom', x: -212, y: -14, size: [216, 92] },
});

/** The way through all gardens. */
const cycle = container(
  {
    id: 'progressiveAnimation',
    at: 'bottom left',
    x: 240,
    y: -2,
    size: [646, 36],
    narrow: { x: 212, y: -28, size: [568, 36] },
    upright: { at: 'bottom', x: 0, y: -134 },
    states: {
      Static: on('cycleLight', to({ alpha: 0 })),
      Animation: on('cycleLight', to({ alpha: 1 }, 300), wait(1400), to({ alpha: 0 }, 300)),
    },
  },
  sprite('kit/highlight', { id: 'cycleLight', size: full, margin: -8, tint: '#fff08a', alpha: 0 }),
  progressBar('cycleProgress', {
    size: full,
    colour: 'gold',
    caption: text('', 'label-small', { id: 'cycleTxt', size: full, fontSize: 22 }),
  }),
);

const arena = page(
  garden,
  { states: pageArriving('ribbon', 'kennel', 'cells', 'items') },
  landscape('DiggingDog/garden'),
  container(
    boardPlace(606, 1190),
    container(
      {
        id: 'ribbon',
        at: 'top left',
        x: 2,
        y: 0,
        size: [232, 88],
        narrow: { size: [188, 88] },
        upright: { at: 'top left', x: 4, size: [330, 72] },
      },
      text('digging_title', 'title', { id: 'titleTxt', size: full, wrap: true, fontSize: 42 }),
    ),
    jackpots,
    // Upright it stands behind the bed, as large as the screen's height allows.
    container(
      { upright: { margin: [0, 416, 0, 634] } },
      container(
        {
          id: 'kennel',
          at: 'left',
          x: 14,
          y: -64,
          size: [200, 200],
          narrow: { scale: 0.8, x: 27, y: -46 },
          upright: { at: 'bottom', x: -170, y: 0, size: [290, 290], fit: 1 },
        },
        sprite('DiggingDog/kennel', { size: full }),
      ),
    ),
    button(
      'timerBtn',
      { at: 'top left', x: 6, y: 97, narrow: { x: -4, y: 104, scale: 0.84 }, upright: { at: 'top right', x: -136, y: 14 } },
      timerChip({ scale: 0.92 }),
    ),
    bed,
    cycle,
    collection,
    biscuits,
    tool('whistle', 'DiggingDog/whistle', -90, 4),
    tool('detector', 'DiggingDog/detector', 0, 214),
    roundButton('infoBtn', 'info', { colour: 'blue', at: 'top right', x: -72, y: 8, size: 54 }),
    roundButton('closeBtn', 'close', { colour: 'red', at: 'top right', x: -2, y: 8, size: 54 }),
  ),
);

const night = page(
  themes.night,
  { states: pageArriving('nightTitle', 'nightCells') },
  holder('backgroundHolder', {}, landscape('DiggingDog/BonusArena/night')),
  container(
    { size: [1000, 600], fit: 0.98, upright: { size: [660, 1080], fit: 0.97 } },
    container(
      { id: 'nightTitle', at: 'left', size: [380, 560], upright: { at: 'top', size: ['100%', 430] } },
      halo(420, '#ffe9a0', { at: 'top', y: -30, alpha: 0.7 }),
      // A lying screen shows the landscape's own moon.
      sprite('DiggingDog/dog', { at: 'top', y: 24, size: [200, 200], upright: { gone: true } }),
      sprite('DiggingDog/BonusArena/moon', { at: 'top', y: 24, size: [200, 200], gone: true, upright: { gone: false }, ...floating(8) }),
      well({ at: 'top', y: 224, size: ['100%', 206] }),
      text('digging_night', 'title', { at: 'top', y: 232, size: ['96%', 64], fontSize: 50 }),
      text('digging_nightLine', 'body', { at: 'top', y: 298, size: ['88%', 66], wrap: true, fontSize: 25 }),
      withIcon('ui/coin', 42, text('', 'amount', { id: 'possibleTxt', size: ['own', 48], fontSize: 40 }), { at: 'top', y: 368, fit: 0.96 }),
    ),
    container(
      { at: 'right', x: 0, y: 24, size: [560, 520], narrow: { x: -24, scale: 0.92 }, upright: { at: 'bottom', y: 10 } },
      sprite('DiggingDog/bed', { size: [590, 530] }),
      column(
        { id: 'nightCells', columns: 3, gap: 24, scale: 1.3 },
        Array.from({ length: nightCells }, (_, i) => cell(i)),
      ),
    ),
  ),
  container(
    { size: [1120, 600], fit: 0.98, narrow: { size: [1000, 600] }, upright: { size: [672, '97%'], fit: 0.97 } },
    roundButton('closeBtn', 'close', { colour: 'red', at: 'top right', size: 54 }),
  ),
);

const win = (title: string, hero: string): SourceNode => winScene(garden, title, sprite(hero, { size: [200, 200] }));

export default [
  scene('DiggingDog/Arena/sceneDetectorItem.object', detectorItem),
  scene('DiggingDog/Arena/sceneDiggingDogArena@.object', arena),
  scene('DiggingDog/BonusArena/sceneBonusArena@.object', night),
  scene('DiggingDog/BonusArena/sceneBonusCompleteReward.object', win('digging_nightWin', 'DiggingDog/BonusArena/moon')),
  scene('DiggingDog/Arena/sceneBoardWin.object', win('digging_boardWin', 'DiggingDog/dog')),
  scene('DiggingDog/Arena/sceneThingsWin.object', win('digging_thingsWin', 'DiggingDog/dog')),
  scene(
    'DiggingDog/InactivePopup/sceneInactive.object',
    noteScene(garden, 'digging_over', sprite('DiggingDog/kennel', { size: [230, 230] })),
  ),
  scene(
    'DiggingDog/MissionItem/sceneDiggingDogMissionsItem.object',
    missionItem(
      { ...garden, light: '#6cc044', dark: '#1c5c28' },
      { title: 'digging_title', logo, token: 'DiggingDog/MissionItem/biscuit' },
    ),
  ),
];
