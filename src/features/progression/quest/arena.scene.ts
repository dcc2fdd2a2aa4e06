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
  progress,
  row,
  scene,
  slider,
  type SourceNode,
  sprite,
  text,
  to,
  visible,
  wait,
} from '../../../engine/scenes/source.ts';
import { arena } from '../../../framework/look/arena.ts';
import { captionButton } from '../../../framework/look/buttons.ts';
import { priceButton, showingOnly, tip } from '../../../framework/look/controls.ts';
import { badge, field, floating, glint, halo, progressBar, withIcon } from '../../../framework/look/parts.ts';
import { card, golden, well } from '../../../framework/look/theme.ts';
import { portrait, tick } from '../../../framework/look/tiles.ts';
import { lagoon, voyage } from './theme.ts';

const part = (name: string, root: SourceNode) => scene(`GlimQuestV3/${name}.object`, root);
const farewell = (id: string, picture: string, key: string, ...more: SourceNode[]) =>
  column(
    { id, size: ['86%', 'own'], gap: 16 },
    container(
      { size: [220, 180], upright: { size: [360, 320] } },
      halo(340, voyage.glow),
      sprite(picture, { size: full, stretch: 'fit', ...floating(6) }),
    ),
    text(`quest_${key}Title`, 'title', { size: ['100%', 64], fontSize: 50 }),
    text(`quest_${key}Line`, 'body-dark', { size: ['100%', 'own'], wrap: true, fontSize: 24 }),
    ...more,
  );

/** Beside the hero: a booster, for sale or running. */
const powerUp = well(
  {},
  container(
    {
      id: 'boosterLoading',
      margin: 14,
      state: 'Loading',
      states: showingOnly({ Loading: ['boosterLater'], Idle: ['powerUpStates', 'gemsIndication'] }),
    },
    column(
      { id: 'boosterLater', gap: 10, size: ['100%', 'own'] },
      sprite('GlimQuestV3/FeatureWidget/booster', {
        size: [84, 84],
        states: { sway: forever(to({ angle: [-12, 12] }, 1800, 'linear'), to({ angle: -12 }, 1800, 'linear')) },
        state: 'sway',
      }),
      text('quest_boosterLater', 'body', { size: ['100%', 'own'], wrap: true, fontSize: 24 }),
    ),
    container(
      {
        id: 'powerUpStates',
        states: showingOnly({ Active: ['boosterTime', 'powerUpIcon'], Enable: ['powerUpOffer', 'powerUpIcon'], HidePowerUp: [] }),
      },
      container(
        { id: 'powerUpIcon', at: 'top left', x: -4, y: 8, size: [88, 88], narrow: { x: -8, scale: 0.94 } },
        halo(130, lagoon.glow, { alpha: 0.6 }),
        sprite('GlimQuestV3/FeatureWidget/booster', { size: full }),
        text('×2', 'amount', { at: 'bottom', y: 8, fontSize: 30 }),
      ),
      text('quest_boosterLine', 'body', {
        id: 'powerUpDescription',
        at: 'top right',
        size: ['65%', 104],
        wrap: true,
        fontSize: 23,
        narrow: { x: 6, size: ['69%', 104], scale: 0.96 },
        align: 'left',
      }),
      container({ id: 'powerUpBtn', at: 'bottom right', size: [150, 62], narrow: { x: 4, size: [134, 62] } }, [
        container({ id: 'powerUpOffer' }, priceButton('buyBtn', { size: [150, 62], narrow: { size: [134, 62] } })),
        withIcon('ui/clock', 48, text('', 'amount', { id: 'boosterTimerTxt', fontSize: 34 }), { id: 'boosterTime', fit: 1 }),
      ]),
    ),
    container(
      {
        id: 'gemsIndication',
        at: 'bottom left',
        x: -4,
        y: -11,
        size: [104, 40],
        narrow: { x: -6 },
        states: showingOnly({ showGems: ['gemsHeld'], hideGems: [] }),
      },
      field({ id: 'gemsHeld' }, withIcon('ui/gem', 28, text('', 'label-small', { id: 'gemsTxt' }), { fit: 0.9 })),
    ),
  ),
);

const journey = container(
  { id: 'journey' },
  container(
    { id: 'questIsland', margin: [0, 74, 0, 102] },
    card(
      voyage,
      { edge: 'gold' },
      container({ margin: 8 }, holder('islandHolder', {}, sprite('GlimQuestV3/chart', { size: full, stretch: 'pan' }))),
      holder('ambientHolder', { margin: 8 }),
      sprite('kit/card-edge', { size: full }),
    ),
    row({ id: 'path', gap: 2, size: ['own', 'own'], fit: 0.93, upright: { x: 70, flow: 'down', columns: 2, gap: 12 } }),
  ),
  holder('headerHolder', { at: 'top', size: ['100%', 68] }),
  holder('progressHolder', { at: 'bottom', size: ['100%', 94] }),
);

const main = part(
  'Arena/sceneQuestV3MainScreen@',
  arena(
    {
      theme: voyage,
      title: 'quest_title',
      hero: container(
        { upright: { y: -20, scale: 0.94 } }, // off the frame's edge
        sprite('GlimQuestV3/ship', {
          at: 'bottom', // its mast would reach into the booster
          size: [280, 280],
          stretch: 'fit',
          states: {
            sail: forever(
              par(to({ angle: [-3, 3] }, 1700, 'linear'), to({ y: [4, -6] }, 1700, 'linear')),
              par(to({ angle: -3 }, 1700, 'linear'), to({ y: 4 }, 1700, 'linear')),
            ),
          },
          state: 'sail',
        }),
      ),
      backdrop: 'GlimQuestV3/chart',
      side: powerUp,
    },
    container(
      { id: 'phase', state: 'sailing', states: showingOnly({ sailing: ['journey'], arrived: ['arrived'], ended: ['ended'] }) },
      journey,
      farewell('arrived', 'GlimQuestV3/chest-hard', 'arrived', captionButton('nextBtn', 'quest_next', { size: [320, 84] })),
      farewell('ended', 'ui/clock', 'ended'),
    ),
  ),
);

// The path: machines, and between them what they pay.

const machineStates = showingOnly({
  LOCKED: ['machineLock'],
  AVAILABLE: ['playBtn', 'machineGlow'],
  ACTIVE: ['playBtn', 'machineGlow', 'machineCount'],
  COMPLETED: ['machineGlow', 'machineDone'],
  COLLECTED: ['machineDone'],
});
const dimmed = (alpha: number) => on('machineFace', to({ alpha }));

/** Upright, its name and button stand beside the picture: there is more room to the sides than below. */
const machineIcon = part(
  'Arena/PathElements/sceneMachineIcon',
  container(
    {
      id: 'machineIcon',
      size: [166, 242],
      upright: { size: [292, 156] },
      state: 'LOCKED',
      states: {
        ...Object.fromEntries(
          Object.entries(machineStates).map(([name, step]) => [
            name,
            [step, dimmed(name === 'LOCKED' ? 0.55 : name === 'COLLECTED' ? 0.8 : 1)],
          ]),
        ),
        JUST_COLLECTED: [
          machineStates['COLLECTED']!,
          dimmed(0.8),
          on('machineDone', to({ scale: [3, 1], alpha: [0, 1] }, 300, 'in'), to({ scale: 1.25 }, 90), to({ scale: 1 }, 260, 'spring')),
        ],
      },
    },
    container(
      { id: 'machineGlow' },
      halo(300, '#fff2a0', { states: { glow: forever(to({ alpha: [0.9, 0.45] }, 900), to({ alpha: 0.9 }, 900)) }, state: 'glow' }),
    ),
    card(lagoon, { edge: 'gold', margin: [4, 0, 4, 30], upright: { margin: 0 } }),
    container(
      { id: 'machineFace' },
      sprite('machines/secret', {
        id: 'machinePicture',
        at: 'top',
        y: 18,
        size: [132, 100],
        stretch: 'fit',
        upright: { at: 'left', x: 10, y: 0, size: [112, 124] },
      }),
      text('', 'tile', {
        id: 'machineNameTxt',
        at: 'top',
        y: 121,
        size: [140, 58],
        fontSize: 24,
        wrap: true,
        upright: { at: 'top right', x: -12, y: 14, size: [158, 62] },
      }),
    ),
    progressBar('machineProgress', {
      id: 'machineCount',
      at: 'top',
      y: -12,
      size: [116, 30],
      upright: { at: 'top left', x: 8, y: -10 },
      colour: 'gold',
      caption: text('', 'label-small', { id: 'machineCountTxt', fontSize: 25 }),
    }),
    captionButton('playBtn', 'quest_play', {
      at: 'bottom',
      size: [140, 54],
      upright: { at: 'bottom right', x: -14, y: -12, size: [154, 58] },
    }),
    sprite('ui/lock', { id: 'machineLock', at: 'bottom', y: -4, size: [58, 58], upright: { at: 'bottom right', x: -62, y: -12 } }),
    tick(54, { id: 'machineDone', at: 'bottom', y: -4, upright: { at: 'bottom right', x: -64, y: -14 } }),
    button(
      'miniGameBtn',
      { at: 'top right', x: 16, y: -18, size: [74, 74], hidden: true, upright: { at: 'bottom left', x: -16, y: 10 } },
      sprite('ui/round-green', { size: full }),
      sprite('GlimQuestV3/FeatureWidget/shell', { size: [46, 46] }),
      badge('miniGameBadge', '1', { at: 'top right', x: 4, y: -4 }),
    ),
  ),
);

const item = (size: readonly [number, number], holderId: string, look: Look = {}) =>
  container({ id: 'item', size, ...look }, container({ id: 'skuItem' }, holder(holderId)));

const reward = part(
  'Arena/PathElements/sceneReward',
  container(
    {
      id: 'pathReward',
      state: 'waiting',
      states: {
        waiting: [visible('rewardTaken', false), on('rewardChest', to({ alpha: 1 }))],
        taken: [visible('rewardTaken'), on('rewardChest', to({ alpha: 0.5 }))],
      },
    },
    halo(110, '#fff6c0', { alpha: 0.7 }),
    button('rewardBtn', { size: full }, sprite('ui/gift', { id: 'rewardChest', size: [74, 74] })),
    tick(40, { id: 'rewardTaken', acceptTouch: false }),
  ),
);

// The way over all islands.

const chestItem = part(
  'Arena/sceneChestItem',
  container(
    {
      id: 'chestItem',
      size: ['100%', 84],
      states: { closed: visible('chestTaken', false), taken: visible('chestTaken') },
    },
    // It stands where the way to it ends, behind the player.
    container(
      { at: 'right', x: 43, size: [86, 84] },
      holder('chestHolder', { at: 'bottom', y: -30, size: [76, 54], pivot: 'bottom' }),
      tick(30, { id: 'chestTaken', at: 'bottom right', x: 6, y: -34 }),
    ),
  ),
);

const progressView = part(
  'Arena/sceneProgress',
  container(
    { margin: [30, 0, 46, 0] },
    container(
      { at: 'bottom', y: -8, size: ['100%', 26] },
      sprite('ui/progress-track', { size: full }),
      progress('islandsProgress', 'ui/progress-gold', { size: full, margin: 3 }),
    ),
    sprite('GlimQuestV3/harbour', { at: 'bottom left', x: -22, y: 2, size: [46, 46] }),
    slider(
      'progressBar',
      { at: 'bottom', size: ['100%', 84], touchable: false },
      container({ size: [42, 42], at: 'bottom', y: 6 }, portrait('avatarHolder', 42)),
      row({ id: 'chestHolderInProgress', size: ['100%', 84] }),
    ),
  ),
);

const rewardsTip = part('Arena/sceneTooltip', tip(voyage, { width: 380 }));

// What the island pays.

const amountItem = (id: string, picture: string, amount: string) =>
  withIcon(picture, 46, text('', 'amount', { id: amount, fontSize: 36 }), { id });

const header = part(
  'HeaderRewards/sceneHeader',
  container(
    {
      id: 'headerLoading',
      state: 'Loading',
      states: {
        Loading: on('headerPrize', to({ alpha: 0 })),
        Idle: on('headerPrize', par(to({ alpha: [0, 1] }, 240), to({ scale: [0.94, 1] }, 300, 'spring'))),
      },
    },
    card({ ...golden, light: '#ffcf5c', dark: '#c86a10' }, { margin: [0, 4, 0, 4] }),
    container(
      { id: 'headerPrize' }, // all of it at once: a name without a prize would be a riddle
      sprite('GlimQuestV3/chest-easy', { id: 'headerChest', at: 'left', x: 6, y: -2, size: [70, 70] }),
      text('', 'label', { id: 'headerTxt', at: 'left', x: 84, size: ['34%', 44], fontSize: 27, align: 'left' }),
      row({ id: 'headerRewards', at: 'right', x: -16, size: ['own', 56], gap: 20, fit: 0.62 }),
    ),
  ),
);

const ambient = (tag: string, children: readonly SourceNode[]) =>
  scene(`${tag}/sceneAmbient.object`, container({ id: 'ambient' }, children));
const drifting = (picture: string, size: number, places: readonly (readonly [number, number, number])[]) =>
  places.map(([x, y, ms]) =>
    sprite(picture, {
      x,
      y,
      size: [size, size],
      stretch: 'fit',
      alpha: 0.9,
      states: {
        drift: forever(
          par(to({ x: [-50, 50] }, ms, 'linear'), to({ y: [0, -18] }, ms, 'linear')),
          par(to({ x: -50 }, ms, 'linear'), to({ y: 0 }, ms, 'linear')),
        ),
      },
      state: 'drift',
    }),
  );

// In the lobby.

const frame = part(
  'DynamicFrame/sceneDymanicFrame',
  button(
    'inAppBtn',
    { size: [330, 484], upright: { size: [688, 230] } },
    card(voyage, { edge: 'gold' }),
    holder(
      'arenaHolder',
      { margin: 10 },
      sprite('GlimQuestV3/DynamicFrame/coast', { size: full, stretch: 'pan' }),
      halo(420, voyage.glow, { y: -20, upright: { x: -200, y: 0 } }),
      sprite('GlimQuestV3/DynamicFrame/ship', { size: [230, 230], y: -16, upright: { x: -210, size: [190, 190] }, ...floating(8) }),
      glint(70, { x: 80, y: -110, upright: { x: -140, y: -60 } }, 3000),
    ),
    container(
      { id: 'enterScreen', hidden: true },
      sprite('GlimQuestV3/DynamicFrame/coast', { size: full, margin: 10, stretch: 'pan' }),
      halo(380, lagoon.glow, { y: -34, upright: { x: -210, y: 0 } }),
      holder('enterScreenHolder', { y: -34, size: [288, 252], upright: { x: -210, y: 0, size: [240, 210] } }),
    ),
    sprite('kit/well', { at: 'bottom', y: -92, size: ['78%', 48], upright: { x: 130, y: -84, size: ['56%', 64] } }), // on pale sand and palms
    text('quest_title', 'title', {
      id: 'frameTitleTxt',
      at: 'top',
      y: 16,
      size: ['90%', 60],
      fontSize: 46,
      upright: { x: 130, y: 10, size: ['56%', 60] },
    }),
    text('', 'label-small', {
      id: 'frameLineTxt',
      at: 'bottom',
      y: -88,
      size: ['88%', 56],
      wrap: true,
      fontSize: 22,
      upright: { x: 130, y: -89, size: ['54%', 54] },
    }),
    captionButton('framePlayBtn', 'quest_play', { at: 'bottom', y: -18, size: [210, 66], upright: { x: 130, y: -14 } }),
  ),
);

/** On the corner of a bubble, so that this needs no more room. */
const tipIcon = (name: string, picture: string) =>
  part(
    `FeatureWidget/${name}`,
    container(
      { size: [236, 2] },
      container({ id: 'symbolContainer', at: 'left', x: -56, y: -10, size: [84, 84] }, sprite(picture, { size: full, stretch: 'fit' })),
    ),
  );

export default [
  main,
  machineIcon,
  reward,
  part('Arena/PathElements/sceneMachineIconLayoutItem', item([166, 248], 'machineSceneHolder', { upright: { size: [292, 160] } })),
  part('Arena/PathElements/sceneRewardItemLayoutItem', item([78, 96], 'skuSceneHolder', { upright: { at: 'left', size: [110, 96] } })),
  chestItem,
  progressView,
  rewardsTip,
  header,
  part('HeaderRewards/sceneCoins', amountItem('coinsTxt', 'ui/coin', 'coinsAmount')),
  part('HeaderRewards/sceneGems', amountItem('gemsTxt', 'ui/gem', 'gemsAmount')),
  part('HeaderRewards/sceneSkuHolder', container({ id: 'skuItem', size: [60, 56] }, holder('skuHolder'))),
  ambient('quest_ambient', drifting('quest_ambient/butterfly', 44, [[-250, -140, 7000], [-180, -128, 8200], [230, -142, 6400]])), // prettier-ignore
  ambient(
    'quest_ambient_halloween',
    drifting('quest_ambient_halloween/bat', 46, [
      [-230, -136, 3200],
      [40, -144, 2600],
      [250, -138, 3800],
    ]),
  ),
  frame,
  tipIcon('sceneTooltipIconLogo', 'GlimQuestV3/FeatureWidget/logo'),
  tipIcon('sceneTooltipIconBooster', 'GlimQuestV3/FeatureWidget/booster'),
  part(
    'FeatureWidget/sceneFeatureIcon',
    container(
      {
        id: 'widgetType',
        state: 'Plain',
        states: showingOnly({ Plain: [], BoosterOffer: ['boosterOffer'], BoosterActive: ['boosterRuns'] }),
      },
      container({ id: 'symbolContainer' }, sprite('GlimQuestV3/FeatureWidget/logo', { size: full, stretch: 'fit' })),
      container(
        {
          id: 'boosterOffer',
          at: 'top left',
          x: -8,
          y: -4,
          size: [40, 40],
          states: { call: forever(to({ scale: 1.2 }, 300), to({ scale: 1 }, 300), wait(1400)) },
          state: 'call',
        },
        sprite('GlimQuestV3/FeatureWidget/booster', { size: full }),
      ),
      container(
        { id: 'boosterRuns', at: 'top', y: -8, size: [86, 24] },
        sprite('ui/badge-green', { size: full }),
        text('', 'badge', { id: 'boosterTimer', fontSize: 19 }),
      ),
    ),
  ),
];
