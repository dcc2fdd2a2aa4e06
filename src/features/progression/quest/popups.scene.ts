import {
  button,
  column,
  container,
  full,
  holder,
  type Look,
  looks,
  on,
  par,
  row,
  scene,
  sound,
  type SourceNode,
  sprite,
  text,
  to,
  visible,
  wait,
} from '../../../engine/scenes/source.ts';
import { themedFrame, themedRibbon } from '../../../framework/look/arena.ts';
import { captionButton, closeButton } from '../../../framework/look/buttons.ts';
import { showingOnly } from '../../../framework/look/controls.ts';
import { confetti } from '../../../framework/look/particles.ts';
import { floating, glint, halo, progressBar, rays } from '../../../framework/look/parts.ts';
import { arriving, stage } from '../../../framework/look/popups.ts';
import { card, golden, themes, well } from '../../../framework/look/theme.ts';
import { tick } from '../../../framework/look/tiles.ts';
import { lagoon, voyage } from './theme.ts';

const part = (name: string, root: SourceNode) => scene(`GlimQuestV3/${name}.object`, root);
const close = closeButton('closeBtn', { x: 14, y: -14 });
const chart = sprite('GlimQuestV3/chart', { size: full, stretch: 'pan', alpha: 0.9 });

// How hard it shall be.

const difficulties = {
  EASY: { theme: themes.jungle, chest: 'easy', button: 'blue' },
  MEDIUM: { theme: themes.royal, chest: 'medium', button: 'green' },
  HARD: { theme: themes.ruby, chest: 'hard', button: 'gold' },
} as const;

const choice = (name: keyof typeof difficulties) => {
  const { theme, chest, button: colour } = difficulties[name];
  return card(
    theme,
    { id: `choice${name}`, edge: 'gold', size: ['100%', '100%'] },
    halo(300, theme.glow, { at: 'top', y: -40, upright: { at: 'left', x: -60, y: 0 } }),
    sprite(`GlimQuestV3/chest-${chest}`, {
      at: 'top',
      y: 52,
      size: [150, 150],
      upright: { at: 'left', x: 20, y: 14 },
      ...floating(5, 2600),
    }),
    text(`quest_difficulty_${name}`, 'title', {
      at: 'top',
      y: 8,
      size: ['92%', 52],
      fontSize: 38,
      upright: { at: 'top right', x: -14, size: [390, 52] }, // above what it brings
    }),
    holder(`skus${name}`, { at: 'bottom', y: -92, size: ['94%', 108], upright: { at: 'right', x: -14, y: -12, size: [390, 108] } }),
    captionButton(`${name.toLowerCase()}Btn`, 'quest_choose', {
      colour,
      at: 'bottom',
      y: -16,
      size: [200, 64],
      upright: { at: 'bottom right', x: -110, y: -12 },
    }),
  );
};

const difficulty = part(
  'Popups/Difficulty/sceneDifficulty@',
  container(
    { size: [1060, 552], fit: 0.94, y: 16, upright: { size: [660, 1022] }, states: arriving('ribbon', 'content') },
    themedFrame(voyage, chart),
    container(
      { id: 'content', margin: [26, 104, 26, 26] },
      row({ size: full, gap: 16, upright: { flow: 'down' } }, choice('EASY'), choice('MEDIUM'), choice('HARD')),
    ),
    text('quest_difficultyLine', 'caption-dark', { at: 'top', y: 63, size: ['90%', 30] }),
    themedRibbon(voyage, 'quest_difficultyTitle', { at: 'top', y: -46, size: [620, 88] }),
    close,
  ),
);

const skuTile = (id: string, size: number) =>
  container(
    { id, size: [size, size] },
    holder('skuHolder', { at: 'top', size: [size, size * 0.74] }),
    text('', 'label-small', { id: 'amountTxt', at: 'bottom', size: [size, size * 0.3], fontSize: size * 0.22 }),
  );

// One machine: what is to be done there, and for what.

const missionItem = part(
  'Popups/EnterScreen/sceneMissionItem',
  container(
    {
      id: 'missionItem',
      size: ['100%', 92],
      state: 'item_Loading',
      states: [
        {
          item_Loading: [on('bgHolder', to({ alpha: 0 })), visible('missionLoading')],
          item_Idle: [visible('missionLoading', false), on('bgHolder', to({ alpha: 1 }, 200))],
        },
        showingOnly({ completeIndication_Hide: ['missionCountTxt'], completeIndication_Show: ['completeIndication'] }),
      ],
    },
    well({ id: 'missionLoading' }),
    holder('bgHolder'),
    text('', 'label', { id: 'ruleTxt', at: 'left', x: 106, size: ['54%', 66], align: 'left', wrap: true, fontSize: 25 }),
    text('', 'amount', { id: 'missionCountTxt', at: 'right', x: -22, size: ['25%', 46], align: 'right', fontSize: 29 }),
    tick(58, { id: 'completeIndication', at: 'right', x: -22 }),
  ),
);

/** It costs more to play with it, and missions get on faster. */
const anteBet = (look: Look, icon: Look, words: Look & { readonly fontSize: number }) =>
  button(
    'anteBetBtn',
    { size: full, ...look },
    looks({ id: 'anteBetLook' }, { off: card({ ...lagoon, light: '#5a3a7c', dark: '#2a1440' }), on: card(golden, { edge: 'gold' }) }),
    sprite('GlimQuestV3/FeatureWidget/booster', { at: 'left', x: 10, size: [50, 50], ...icon }),
    text('', 'label', { id: 'anteBetTxt', size: full, margin: [68, 4, 96, 6], align: 'left', wrap: true, ...words }),
    looks(
      { id: 'anteBetSwitch', at: 'right', x: -10, size: [78, 36] },
      {
        off: container({}, sprite('ui/toggle-off', { size: full }), sprite('ui/knob', { at: 'left', size: [36, 36] })),
        on: container({}, sprite('ui/toggle-on', { size: full }), sprite('ui/knob', { at: 'right', size: [36, 36] })),
      },
    ),
  );

const enterScreen = part(
  'Popups/EnterScreen/sceneEnterScreen@',
  container(
    { size: [980, 560], fit: 0.94, y: 16, upright: { size: [650, 930] }, states: arriving('ribbon', 'content') },
    themedFrame(
      lagoon,
      container({}, holder('islandHolder', {}), sprite('GlimQuestV3/island-0', { size: full, stretch: 'pan', alpha: 0.35 })),
    ),
    container(
      { id: 'content', margin: [28, 56, 28, 26] },
      container(
        { at: 'left', size: [300, '100%'], upright: { at: 'top', size: ['100%', 330] } },
        halo(420, lagoon.glow, { y: -50, upright: { x: -124 } }),
        container({ at: 'top', size: [168, 234], scale: 1.22, y: 24, upright: { x: -124 } }, holder('machineHolder')),
        text('quest_prize', 'label-small', {
          at: 'bottom',
          y: -108,
          size: ['100%', 24],
          upright: { at: 'top', x: 124, y: 76, scale: 1.3 },
        }),
        row({
          id: 'rewards',
          at: 'bottom',
          size: ['100%', 104],
          gap: 6,
          fit: 1,
          upright: { at: 'top', x: 124, y: 114, size: [180, 104], scale: 1.4 },
        }),
      ),
      container(
        { at: 'right', size: [600, '100%'], upright: { at: 'bottom', size: ['100%', 506] } },
        column({ id: 'missions', at: 'top', size: ['100%', 'own'], gap: 10 }),
        container({ id: 'anteBet', at: 'bottom', y: -104, size: ['100%', 64] }, anteBet({}, {}, { fontSize: 20 })),
        captionButton('playBtn', 'quest_play', { at: 'bottom', size: [300, 88] }),
      ),
    ),
    themedRibbon(lagoon, '', { at: 'top', y: -46, size: [640, 88], upright: { size: [560, 88] } }),
    close,
  ),
);

// Great moments.

const finalWin = scene(
  'quest_arena_final_win/sceneFinalWin@.object',
  container(
    {
      states: {
        show: [
          sound('quest_arena_final_win/ashore'),
          par(
            to({ alpha: [0, 1] }, 160),
            on('winRibbon', to({ scale: [2, 1] }, 420, 'spring')),
            on('winLine', wait(300), to({ scale: [0, 1] }, 320, 'spring')),
          ),
        ],
        hide: to({ alpha: 0 }, 200, 'in'),
      },
    },
    stage('blue'),
    container(
      {
        id: 'winChest',
        size: [420, 420],
        y: 14,
        upright: { y: -30 },
        state: 'closed',
        states: {
          closed: [visible('chestOpen', false), on('chestClosed', to({ visible: true, scale: [0.4, 1] }, 380, 'spring'))],
          open: [
            on(
              'chestClosed',
              to({ angle: 5 }, 60),
              to({ angle: -5 }, 90),
              to({ angle: 4 }, 90),
              to({ angle: 0 }, 60),
              to({ visible: false }),
            ),
            on('chestOpen', to({ visible: true }), to({ scale: [0.8, 1.06] }, 160), to({ scale: 1 }, 200, 'spring')),
          ],
        },
      },
      holder('chestClosed', { size: [300, 300] }),
      container(
        { id: 'chestOpen', size: [360, 360] },
        rays(900, '#fff0a0'),
        holder('chestOpenHolder'),
        glint(90, { x: 110, y: -90 }, 1200),
      ),
    ),
    container(
      { id: 'winRibbon', at: 'top', y: 56, size: [680, 100], upright: { y: 220, size: [600, 100] } },
      themedRibbon(voyage, 'quest_islandWon', { size: full }),
    ),
    text('', 'title', { id: 'winLine', at: 'bottom', y: -70, size: ['90%', 60], fontSize: 40, upright: { y: -230 } }),
    confetti(),
  ),
);

const freeSpins = scene(
  'quest_free_spins/sceneFreeSpins@.object',
  container(
    { id: 'quest_free_spins', size: [640, 420], fit: 0.92, y: 20, states: arriving('ribbon', 'content') },
    themedFrame(lagoon, rays(900, lagoon.glow, { alpha: 0.4 })),
    container(
      { id: 'content', margin: [30, 50, 30, 26] },
      container(
        { at: 'top', y: 12, size: [190, 156] },
        halo(300, lagoon.glow),
        sprite('quest_free_spins/ship', { size: full, stretch: 'fit', ...floating(6) }),
      ),
      text('quest_freeSpinsLine', 'body', { at: 'bottom', y: -98, size: ['100%', 64], wrap: true, fontSize: 25 }),
      captionButton('playBtn', 'quest_play', { at: 'bottom', size: [260, 80] }),
    ),
    themedRibbon(lagoon, 'quest_freeSpinsTitle', { at: 'top', y: -46, size: [540, 88] }),
  ),
);

/** Above the bar of a quest machine: what counts now. A tap folds it to its icon. */
const missionLine = part(
  'FeatureWidget/sceneMissionLine',
  container(
    {
      id: 'missionLine',
      size: full,
      states: {
        expanded: on('missionWords', to({ visible: true }), to({ alpha: [0, 1] }, 160)),
        folded: visible('missionWords', false),
      },
    },
    button(
      'missionWords',
      { size: full },
      card(voyage, { edge: 'gold', narrow: { margin: [20, 0, 0, 0] }, upright: { margin: [20, 4, 0, 4] } }),
      text('', 'label-small', {
        id: 'lineRuleTxt',
        at: 'left',
        size: ['64%', 34],
        margin: [60, 0, 0, 0],
        fontSize: 25,
        align: 'left',
        upright: { size: ['62%', 34] },
      }),
      progressBar('lineProgress', {
        at: 'right',
        size: ['32%', 30],
        margin: [0, 0, 10, 0],
        upright: { size: ['36%', 32], margin: [0, 0, 12, 0] },
        colour: 'gold',
        caption: text('', 'label-small', { id: 'lineCountTxt', scale: 1.3 }),
      }),
    ),
    button(
      'foldBtn',
      { at: 'left', size: [60, 44], narrow: { x: -4 }, upright: { x: -4, size: [60, 60] } },
      sprite('GlimQuestV3/FeatureWidget/logo', { size: [40, 40], narrow: { size: [50, 50] }, upright: { size: [56, 56] } }),
    ),
  ),
);

export default [
  difficulty,
  part('Popups/Difficulty/sceneSKUsHolder', container({ id: 'skuHolder' }, row({ id: 'skuHolderLayout', gap: 8, fit: 1 }))),
  part('Popups/Difficulty/sceneSku', skuTile('skuItem', 96)),
  missionItem,
  enterScreen,
  part('Popups/EnterScreen/Rewards/sceneBigSkuHolder', skuTile('skuItem', 100)),
  finalWin,
  freeSpins,
  part('FeatureWidget/sceneAntebet', anteBet({ size: [264, 56] }, {}, { margin: [62, 4, 90, 6], fontSize: 20 })),
  missionLine,
];
