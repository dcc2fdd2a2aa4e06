import {
  column,
  container,
  fill,
  full,
  holder,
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
import { page, themedFrame } from '../../../framework/look/arena.ts';
import { captionButton, closeButton, roundButton } from '../../../framework/look/buttons.ts';
import { priceButton, showingOnly, timerChip } from '../../../framework/look/controls.ts';
import { floating, halo, landscape, progressBar, rays, withIcon } from '../../../framework/look/parts.ts';
import { arriving, pageArriving } from '../../../framework/look/popups.ts';
import { notice } from '../../../framework/look/toast.ts';
import { boardPlace, noteScene } from '../kit/look/api.ts';
import { rinkColours as theme, tilesCount } from './theme.ts';
import { tilePlace } from './track.ts';

const tileSize = [126, 112] as const;
/** Where no tile lies yet. */
const gap = sprite('RollerWins/gap', { size: full });

const prize = container(
  { size: [400, 136] },
  sprite('RollerWins/neon', { size: full }),
  holder('dynamicMmBox', {}),
  text('roller_best', 'label-small', { at: 'top left', x: 38, y: 25, size: [210, 32], align: 'left', fontSize: 28 }),
  text('', 'amount', { id: 'maxWinTxt', at: 'bottom left', x: 38, y: -25, size: [228, 48], align: 'left', fontSize: 40 }),
  text('', 'title', { id: 'maxMultiplierTxt', at: 'right', x: -32, size: [92, 70], fontSize: 46, tint: '#ff9ac0' }),
);

const status = container(
  {
    id: 'status',
    size: [400, 84],
    state: 'FILLING',
    states: showingOnly({
      FILLING: ['filling'],
      FOR_SALE: ['forSale'],
      PURCHASED: ['rollBtn'],
      EXPIRED: ['expired'],
      THROWN: ['thrown'],
    }),
  },
  container(
    { id: 'filling' },
    text('roller_filling', 'label-small', { at: 'top', size: ['100%', 34], fontSize: 28 }),
    progressBar('nextTileProgress', {
      at: 'bottom',
      y: -8,
      size: ['92%', 36],
      colour: 'gold',
      caption: text('', 'label-small', { id: 'filledTxt', size: full, fontSize: 27 }),
    }),
  ),
  container({ id: 'forSale' }, priceButton('buyBtn', { size: [300, 84] })),
  captionButton('rollBtn', 'roller_throw', { size: [300, 84], colour: 'gold' }),
  text('roller_timesUp', 'label', { id: 'expired', size: full, wrap: true, fontSize: 27 }),
  row(
    { id: 'thrown', gap: 22, size: ['own', 80] },
    withIcon('RollerWins/dice', 58, text('', 'label', { id: 'diceTxt', fontSize: 34 })),
    text('0', 'amount', { id: 'winTxt', fontSize: 44 }),
  ),
);

const rink = container(
  {
    id: 'rink',
    at: 'right',
    x: 0,
    y: 34,
    size: [806, 536],
    narrow: { x: 4, scale: 0.9 },
    upright: { at: 'middle', x: 0, y: 0, size: [640, 880] },
  },
  sprite('RollerWins/floor', { size: full, upright: { gone: true } }),
  sprite('RollerWins/floor-upright', { size: full, gone: true, upright: { gone: false } }),
  container(
    { id: 'tiles' },
    Array.from({ length: tilesCount }, (_, i) => holder(`tile_${i}`, { ...tilePlace(i), size: tileSize }, gap)),
  ),
  column({ gap: 8, size: ['own', 'own'], scale: 0.94, upright: { y: 92, scale: 0.84 } }, prize, status),
  container(
    { ...tilePlace(0), size: [10, 10], acceptTouch: false },
    container({ id: 'marker', y: -42, size: [92, 92] }, sprite('RollerWins/skate', { size: full, ...floating(5, 900) })),
  ),
);

const arena = page(
  theme,
  { states: pageArriving('titleTxt', 'hero', 'rink') },
  landscape('RollerWins/diner'),
  holder('dynamicBg', {}),
  container(
    boardPlace(606, 1230),
    container(
      { upright: { margin: [0, 210, 0, 140] } },
      rink,
      container(
        {
          id: 'hero',
          at: 'bottom left',
          x: 10,
          y: -26,
          size: [300, 320],
          narrow: { x: -8, y: -32, size: [200, 240] },
          upright: { at: 'middle', x: 0, y: -125, size: [230, 230] },
        },
        halo(420, theme.glow, { alpha: 0.5 }),
        sprite('RollerWins/flamingo', { size: full, stretch: 'fit', ...floating(8, 1300) }),
      ),
    ),
    text('roller_title', 'title', {
      id: 'titleTxt',
      at: 'top left',
      x: 8,
      y: 12,
      size: [320, 120],
      wrap: true,
      fontSize: 56,
      narrow: { size: [190, 110] },
      upright: { at: 'top', x: 0, y: 80, size: [470, 84], scale: 1.4 },
    }),
    timerChip({ at: 'top left', x: 14, y: 146, scale: 0.95, narrow: { x: 2, scale: 0.8 }, upright: { at: 'top left', x: 4, y: 16 } }),
    holder('disclaimerRegulationContainer', {
      at: 'bottom left',
      size: [400, 30],
      scale: 0.82,
      upright: { at: 'bottom', y: 10, scale: 1 },
    }),
    roundButton('infoBtn', 'info', { colour: 'blue', at: 'top right', x: -70, y: 2, size: 54, upright: { y: 12 } }),
    roundButton('closeBtn', 'close', { colour: 'red', at: 'top right', x: 0, y: 2, size: 54, upright: { y: 12 } }),
  ),
);

const ground = (picture: string) => on('ground', to({ picture: `RollerWins/tile-${picture}` }));
const tile = container(
  {
    id: 'tile',
    state: 'idle',
    states: {
      idle: visible('lit', false),
      step: [
        par(
          sound('RollerWins/roll', 0.8),
          [to({ scale: 1.12 }, 90), to({ scale: 1 }, 170, 'spring')],
          [visible('lit'), on('lit', to({ alpha: [0.9, 0] }, 260))],
        ),
      ],
      win: [
        sound('RollerWins/won'),
        visible('lit'),
        par(to({ scale: [1, 1.3] }, 320, 'spring'), on('lit', to({ alpha: [0, 1] }, 200))),
        wait(700),
        to({ scale: 1 }, 240),
      ],
    },
  },
  container(
    {
      id: 'tileGround',
      state: 'BLUE',
      states: { BLUE: ground('blue'), GREEN: ground('green'), PURPLE: ground('purple'), MAX_REWARD: ground('max') },
    },
    sprite('RollerWins/tile-blue', { id: 'ground', size: full }),
  ),
  holder('dynamicBg', {}),
  halo(190, '#ffffff', { id: 'lit', hidden: true, blend: 'add' }),
  column(
    { gap: 0, size: ['own', 'own'], fit: 0.92 },
    sprite('ui/coin', { size: [38, 38] }),
    text('', 'label', { id: 'tileTxt', fontSize: 27 }),
  ),
  row({ id: 'tileRewards', at: 'top', y: -18, gap: 2, size: ['own', 38], fit: 1 }),
);

const tileReward = container(
  { size: [84, 36] },
  sprite('ui/field', { size: full }),
  holder('rewardIcon', { at: 'left', x: 1, size: [36, 36] }),
  text('', 'label', { id: 'rewardTxt', at: 'right', x: -9, size: [38, 30], fontSize: 25 }),
);

const shown = (id: string) =>
  container(
    { size: [190, 190] },
    sprite('RollerWins/die-1', {
      id,
      size: full,
      state: '1',
      states: Object.fromEntries([1, 2, 3, 4, 5, 6].map((face) => [String(face), to({ picture: `RollerWins/die-${face}` })])),
    }),
  );
const multiplier = (id: string, x: number): SourceNode =>
  container(
    { id: `${id}Place`, x, size: [150, 92], upright: { x: x * 0.95 } },
    sprite('kit/highlight', { id: `${id}Lit`, size: full, margin: -12, tint: '#fff08a', hidden: true }),
    sprite('kit/card', { size: full, tint: '#10143c' }),
    sprite('kit/card-edge', { size: full }),
    text('', 'title', { id: `${id}Txt`, size: full, margin: 10, fontSize: 50 }),
  );
const lit = (id: string) => [
  sound('RollerWins/lit'),
  visible(`${id}Lit`),
  on(`${id}Place`, to({ scale: 1.3 }, 160), to({ scale: 1.18 }, 240, 'spring')),
];
const tumbles = (id: string, from: number) =>
  on(
    id,
    par(to({ x: [from, 0] }, 900), to({ y: [-260, 0] }, 900, 'spring'), to({ angle: [from * 2, 0] }, 900), to({ alpha: [0, 1] }, 100)),
  );
const dice = container(
  { states: { show: to({ alpha: [0, 1] }, 160), hide: to({ alpha: 0 }, 160, 'in') } },
  fill('#1c0a38', { size: full, alpha: 0.78, acceptTouch: false }),
  rays(1300, '#ffe9a0', { alpha: 0.5 }),
  halo(760, '#ff8ab0', { alpha: 0.6 }),
  container(
    {
      id: 'dice',
      y: -60,
      size: [430, 200],
      states: { roll: [sound('RollerWins/dice'), par(tumbles('firstHolder', -420), tumbles('secondHolder', 420)), wait(250)] },
    },
    container({ id: 'firstHolder', at: 'left', size: [190, 190] }, shown('firstDie')),
    container({ id: 'secondHolder', at: 'right', size: [190, 190] }, shown('secondDie')),
  ),
  container(
    {
      id: 'multipliers',
      y: 130,
      size: [560, 100],
      state: 'NONE',
      states: { NONE: [], LEFT: lit('left'), CENTRAL: lit('central'), RIGHT: lit('right') },
    },
    multiplier('left', -205),
    multiplier('central', 0),
    multiplier('right', 205),
  ),
);

const purchase = container(
  { size: [660, 500], fit: 0.92, y: 36, states: arriving('hero', 'subtitle', 'mainRewardTxt', 'buttons') },
  rays(1200, theme.glow, { alpha: 0.45 }),
  themedFrame(theme, sprite('RollerWins/floor', { size: full, stretch: 'pan', alpha: 0.2 })),
  container({ id: 'hero', at: 'top', y: -150, size: [250, 250] }, sprite('RollerWins/flamingo', { size: full, ...floating(8, 1300) })),
  container(
    {
      id: 'subtitle',
      at: 'top',
      y: 104,
      size: ['88%', 76],
      state: 'usual',
      states: showingOnly({ usual: ['usualTxt'], lastChance: ['lastChanceTxt'] }),
    },
    text('roller_offer', 'title', { id: 'usualTxt', size: full, wrap: true, fontSize: 36 }),
    text('roller_lastChance', 'title', { id: 'lastChanceTxt', size: full, wrap: true, fontSize: 36, hidden: true }),
  ),
  text('roller_upTo', 'label', { at: 'top', y: 190, size: ['80%', 34], fontSize: 27 }),
  text('0', 'amount', { id: 'mainRewardTxt', at: 'top', y: 224, size: ['86%', 80], fontSize: 66 }),
  row({ id: 'rewards', at: 'top', y: 306, gap: 20, size: ['own', 70], fit: 0.9 }),
  container(
    {
      id: 'purchaseStatus',
      at: 'bottom',
      y: -24,
      size: [600, 84],
      state: 'OPEN',
      states: { OPEN: to({ alpha: 1 }), BUYING: to({ alpha: 0.6 }) },
    },
    row(
      { id: 'buttons', gap: 24, size: ['own', 84] },
      captionButton('goSpinBtn', 'roller_goSpin', { colour: 'blue', size: [220, 74] }),
      priceButton('buyBtn', { size: [290, 84] }),
    ),
  ),
  closeButton(),
);
const reward = row(
  { gap: 8, size: ['own', 64] },
  holder('rewardIcon', { size: [60, 60] }),
  container(
    {
      id: 'rewardStates',
      size: ['own', 60],
      state: 'middle',
      states: { left: on('rewardTxt', to({ x: -16 })), middle: on('rewardTxt', to({ x: 0 })) },
    },
    text('', 'label', { id: 'rewardTxt', fontSize: 36 }),
  ),
);

const hero = (size = 230) => sprite('RollerWins/flamingo', { size: [size, size] });

export default [
  scene('RollerWins/Arena/sceneArena@.object', arena),
  scene('RollerWins/Arena/sceneTileReward.object', tileReward),
  scene('RollerWins/Arena/sceneGap.object', container({ size: tileSize }, gap)),
  scene('RollerWins/Arena/sceneTile.object', tile),
  scene('RollerWins/Popups/sceneDice@.object', dice),
  scene('RollerWins/Popups/scenePurchase@.object', purchase),
  scene('RollerWins/Popups/sceneReward.object', reward),
  scene('RollerWins/Popups/sceneTimesUp.object', noteScene(theme, 'roller_timesUpLine', hero())),
  scene('RollerWins/Popups/sceneMessage.object', noteScene(theme, 'roller_onItsWay', hero())),
  scene('RollerWins/Popups/sceneResting.object', noteScene(theme, 'roller_resting', hero())),
  scene(
    'RollerWins/FeatureWidget/sceneFeatureIcon.object',
    container({ id: 'container_icon' }, sprite('RollerWins/FeatureWidget/flamingo', { size: full, stretch: 'fit' })),
  ),
  scene(
    'RollerWins/FeatureWidget/sceneWins.object',
    container({ id: 'winsIcon' }, sprite('RollerWins/FeatureWidget/skate', { size: full, stretch: 'fit' })),
  ),
  scene('RollerWins/Notification/sceneNotice.object', notice(theme, sprite('RollerWins/Notification/flamingo', { size: [120, 120] }))),
];
