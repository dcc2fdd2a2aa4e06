import {
  button,
  column,
  container,
  forever,
  full,
  holder,
  type Look,
  on,
  par,
  row,
  scene,
  sound,
  type SourceNode,
  sprite,
  type States,
  text,
  to,
  visible,
  wait,
} from '../../engine/scenes/source.ts';
import { themedRibbon } from '../../framework/look/arena.ts';
import { captionButton, closeButton } from '../../framework/look/buttons.ts';
import { purseInside } from '../../framework/look/controls.ts';
import { backgroundSound, field, halo, landscape, progressBar } from '../../framework/look/parts.ts';
import { pageArriving } from '../../framework/look/popups.ts';
import { card, type Theme } from '../../framework/look/theme.ts';
import { GachaAnimationSettings as ms } from './settings.ts';

const folder = 'Gacha/PickScreen';
const glassCase: Theme = { light: '#3cc8e8', dark: '#1c3ca8', accent: '#ff5ac8', glow: '#c8f8ff' };
const toys: Theme = { light: '#ff5ac8', dark: '#5c0c84', accent: '#12a8d8', glow: '#fff0a0' };

/** Slides in, and away again. */
const coming = (from: Look, ms: number): States => ({
  hidden: to({ visible: false }),
  appears: [to({ visible: true }), par(to({ alpha: [0, 1] }, ms / 2), to({ y: [from.y ?? 0, 0] }, ms, 'spring'))],
  disappears: [par(to({ alpha: 0 }, ms / 2, 'in'), to({ y: from.y ?? 0 }, ms / 2, 'in')), to({ visible: false })],
});

const title = container(
  {
    id: 'title',
    at: 'top',
    y: 112,
    size: [700, 46],
    states: coming({ y: -60 }, 320),
    state: 'hidden',
    upright: { y: 196, size: [690, 60] },
  },
  text('', 'title', { id: 'stageTxt', size: full, fontSize: 37 }),
);

const stageProgress = container(
  {
    id: 'progressBar',
    at: 'top',
    y: 162,
    size: [280, 20],
    states: coming({ y: -40 }, 260),
    state: 'hidden',
    upright: { y: 262, size: [420, 28] },
  },
  progressBar('stageBar', { size: full, colour: 'gold' }),
);

const toySize = [156, 76] as const;
const toyRow: Look = { gap: 12, margin: [20, 50, 20, 14], size: ['own', 'own'], scale: 1.4, fit: 0.7 };
const inventory = container(
  {
    id: 'inventory',
    size: ['100%', 164],
    states: coming({ y: 60 }, ms.updateRewardsDuration),
    state: 'hidden',
    narrow: { size: ['100%', 200] },
  },
  card(toys, { edge: 'gold' }),
  // Where the toys will stand.
  row(
    { ...toyRow, id: 'toyPlaces', alpha: 0.45 },
    [0, 1, 2, 3].map((i) => container({ size: toySize }, sprite(`${folder}/capsule-${i}`, { size: [74, 74] }))),
  ),
  holder(
    'rewardsTxtPlaceholder',
    { at: 'top', y: 8, size: ['92%', 42] },
    text('', 'label', { id: 'rewardsTxt', size: full, fontSize: 32 }),
  ),
  row({ ...toyRow, id: 'inventoryPlaceholder' }),
);

const buyPanel = container(
  {
    id: 'buyPanel',
    size: [690, 164],
    states: coming({ y: 160 }, 360),
    state: 'hidden',
    narrow: { size: [530, 200] },
    upright: { size: ['100%', 190] },
  },
  row(
    { at: 'bottom', gap: 26, fit: 1 },
    holder('grabAndGoPlaceholder', { size: [320, 104] }),
    holder('pickAgainPlaceholder', { size: [320, 104] }),
  ),
);

/** The capsules have the room that toys and buttons leave them. */
const shopWindow = column(
  { size: full, margin: [20, 196, 20, 20], gap: 12, upright: { margin: [20, 300, 20, 30] } },
  container(
    { size: full },
    card(glassCase, { edge: 'gold' }),
    halo(900, glassCase.glow, { alpha: 0.55 }),
    row({
      id: 'pickZonePlaceholder',
      size: ['own', 'own'],
      scale: 1.6,
      fit: 0.59,
      upright: { flow: 'down', gap: 60, scale: 1.25, fit: 0.76 }, // its shelves are wider than it
    }),
  ),
  row({ size: ['100%', 'own'], gap: 12, upright: { flow: 'down' } }, inventory, buyPanel),
);

const screen = container(
  { states: pageArriving() },
  holder('sceneBgPlaceholder', {}, container({}, landscape(`${folder}/shop`))),
  container(
    { safe: true },
    themedRibbon(toys, 'gacha_title', { at: 'top', y: 6, size: [520, 84], narrow: { size: [446, 78] }, upright: { y: 92 } }),
    title,
    stageProgress,
    shopWindow,
    container(
      {
        id: 'gemsBalance',
        at: 'top right',
        x: -100,
        y: 20,
        size: [156, 48],
        states: coming({ y: -70 }, 260),
        state: 'hidden',
        narrow: { at: 'top left', x: 22, y: 68 },
        upright: { at: 'top left', x: 24, y: 12 },
      },
      holder('gemsBalancePlaceholder', { size: full }),
    ),
    holder('lootBoxHolder', { at: 'top left', x: 22, y: 132, size: [50, 50], upright: { x: 0, y: 108 } }),
    purseInside,
    closeButton('closeBtn', { x: -18, y: 14 }),
  ),
  backgroundSound(`${folder}/music`),
);

const shell = (...steps: Parameters<typeof par>) => on('shellHolder', ...steps);
const capsule = container(
  {
    id: 'capsule',
    size: [176, 176],
    states: {
      hidden: to({ visible: false }),
      appears: [
        to({ visible: true }),
        sound(`${folder}/roll`),
        par(to({ y: [-240, 0] }, ms.itemAppearenceDuration, 'spring'), to({ alpha: [0, 1] }, 120)),
        shell(to({ angle: [-200, 0] }, 200)),
      ],
      idle: [
        to({ visible: true, alpha: 1 }),
        wait(ms.itemIdleStartDelay),
        forever(shell(to({ angle: -5 }, 500), to({ angle: 5 }, 900), to({ angle: 0 }, 500)), wait(700)),
      ],
      won: [
        shell(to({ angle: -9 }, 70), to({ angle: 9 }, 90), to({ angle: 0 }, 60)),
        sound(`${folder}/open`),
        par(shell(to({ alpha: 0, scale: 1.4 }, 180)), on('open', to({ visible: true }), to({ scale: [0.7, 1] }, 260, 'spring'))),
        on(
          'prize',
          to({ visible: true }),
          par(to({ scale: [0, 1.15] }, ms.showItemWinDuration, 'spring'), to({ y: [40, 0] }, ms.showItemWinDuration)),
        ),
      ],
      again: on('prize', to({ scale: 1.35 }, 160), to({ scale: 1 }, 260, 'spring')),
      dimmed: [
        shell(to({ alpha: 0.25 }, ms.showItemDimmedDuration)),
        on('prize', to({ visible: true, scale: 0.75 }), to({ alpha: [0, 0.8] }, ms.showItemDimmedDuration)),
        wait(400),
      ],
      lit: [visible('prize', false), shell(to({ alpha: 1 }, ms.showItemDimmedDuration))],
      leaves: [
        par(to({ y: 260 }, ms.itemDisappearenceDuration, 'in'), to({ alpha: 0 }, ms.itemDisappearenceDuration, 'in')),
        to({ visible: false }),
      ],
    },
  },
  halo(260, '#ffffff', { alpha: 0.25 }),
  button('capsuleBtn', { size: full }, holder('shellHolder', { margin: 4 })),
  sprite(`${folder}/open`, { id: 'open', size: [168, 168], hidden: true, acceptTouch: false }),
  container(
    { id: 'prize', hidden: true, acceptTouch: false },
    holder('prizeHolder', { at: 'top', y: 12, size: [100, 92] }),
    text('', 'label', { id: 'prizeTxt', at: 'bottom', y: -16, size: [164, 40], fontSize: 30 }),
  ),
);

const layer = (count: 1 | 2): SourceNode =>
  container(
    { size: [count * 190, 194] },
    row(
      { at: 'bottom', size: ['100%', 40], gap: 20, upright: { gone: true } },
      Array.from({ length: count }, () => sprite(`${folder}/plate`, { size: [170, 40] })),
    ),
    sprite(`${folder}/shelf`, { at: 'bottom', size: [480, 40], gone: true, upright: { gone: false } }),
    row(
      { at: 'top', gap: 14 },
      Array.from({ length: count }, (_, i) => holder(`itemHolder_${i}`, { size: [176, 176] })),
    ),
  );

export default [
  scene(`${folder}/sceneGachaPickScreen@.object`, screen),
  scene(`${folder}/sceneGachPickItemsLayer1.object`, layer(1)),
  scene(`${folder}/sceneGachPickItemsLayer2.object`, layer(2)),
  scene(`${folder}/sceneCapsule.object`, capsule),
  scene(
    `${folder}/sceneInventoryItem.object`,
    field(
      { size: toySize },
      row(
        { gap: 6, margin: [14, 0, 14, 0], fit: 1 },
        holder('itemIcon', { size: [60, 60] }),
        text('', 'amount', { id: 'itemTxt', fontSize: 30 }),
      ),
    ),
  ),
  scene(`${folder}/sceneGrabAndGo.object`, captionButton('grabBtn', 'gacha_grab', { colour: 'blue', size: full, fontSize: 40 })),
  scene(
    `${folder}/scenePickAgain.object`,
    container(
      {},
      field(
        { at: 'top', y: -48, size: [220, 42] },
        text('gacha_pickAgain', 'label-small', { size: full, margin: [14, 2, 14, 4], fontSize: 28 }),
      ),
      holder('buyHolder', { size: full, scale: 1.3 }),
    ),
  ),
];
