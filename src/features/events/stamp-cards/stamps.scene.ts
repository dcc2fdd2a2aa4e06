import {
  button,
  type Child,
  column,
  container,
  forever,
  full,
  holder,
  type Look,
  looks,
  on,
  par,
  raise,
  row,
  scene,
  type SourceNode,
  sprite,
  type States,
  text,
  to,
  visible,
} from '../../../engine/scenes/source.ts';
import { themedFrame, themedRibbon } from '../../../framework/look/arena.ts';
import { captionButton, closeButton, roundButton } from '../../../framework/look/buttons.ts';
import { timerChip } from '../../../framework/look/controls.ts';
import { floating, glint, halo, rays, withIcon } from '../../../framework/look/parts.ts';
import { arriving } from '../../../framework/look/popups.ts';
import { card, golden, type Theme, well } from '../../../framework/look/theme.ts';
import type { StampBoardType } from './api.ts';
import { finalHeaders } from './model.ts';
import { itemTypes, type StampType } from './server.ts';
import { counter, velvet } from './theme.ts';

const currency = { COINS: 'ui/coins-4', GEMS: 'ui/gem' } as const satisfies Record<StampBoardType, string>;
const tilePictures = ['regular', 'gold', 'diamond', 'ruby', 'extreme'].map((name) => `StampCards/tile-${name}`);

/** What has just become of the tile springs up. */
const tileStates: States = Object.fromEntries(
  itemTypes.map((type) => [type, [itemTypes.map((one) => visible(`is${one}`, one === type)), to({ scale: [0.7, 1] }, 320, 'spring')]]),
);
const tile = (board: StampBoardType) =>
  container(
    { size: [146, 108] },
    container(
      { id: 'tileKind', state: 'REGULAR', states: tileStates },
      itemTypes.map((type, i) => sprite(tilePictures[i]!, { id: `is${type}`, size: full })),
    ),
    container(
      {
        id: 'coinsIcon',
        y: -15,
        size: [52, 52],
        state: 'SMALL',
        states: { SMALL: to({ scale: 0.8 }), MEDIUM: to({ scale: 1 }), BIG: to({ scale: 1.16 }) },
      },
      sprite(currency[board], { size: full, stretch: 'fit' }),
    ),
    container(
      { id: 'tileShine', state: 'off', states: { off: to({ visible: false }), idles: to({ visible: true }) } },
      glint(64, { at: 'top right', x: 8, y: -8 }, 1800),
    ),
    holder('tileIcon', { y: -6, size: [70, 70] }),
    text('', 'label', { id: 'tileTxt', at: 'bottom', y: -11, size: [116, 34], fontSize: 25 }),
    container(
      {
        id: 'tileLight',
        state: 'off',
        states: {
          off: to({ alpha: 0 }),
          passes: to({ alpha: 1 }),
          wins: [
            to({ alpha: 1 }),
            to({ scale: [1, 1.16] }, 200),
            to({ scale: 1.06 }, 260, 'spring'),
            forever(to({ alpha: 0.5 }, 240), to({ alpha: 1 }, 240)),
          ],
        },
      },
      sprite('kit/highlight', { size: full, margin: -9, tint: '#fff27a' }),
    ),
  );

const stampColours: Readonly<Record<StampType, string>> = {
  REGULAR: '#ff5a5a',
  GOLDEN: '#ffca3a',
  DIAMOND: '#8ae4ff',
  RED_DIAMOND: '#ff2c6a',
  EXTREME: '#b864ff',
};
/** One stamp on its place. It comes down hard. */
const stamp = (mark: string): SourceNode =>
  container(
    {
      id: 'stamp',
      state: 'empty',
      states: {
        empty: [on('seal', to({ alpha: 0 })), on('gap', to({ alpha: 0.8 }))],
        full: [on('seal', to({ alpha: 1, scale: 1, angle: -8 })), on('gap', to({ alpha: 0 }))],
        appearing: [
          on('seal', par(to({ alpha: [0, 1] }, 80), to({ scale: [2.6, 0.9], angle: [20, -8] }, 230, 'in'))),
          par(
            on('gap', to({ alpha: 0 })),
            on('seal', to({ scale: 1 }, 220, 'spring')),
            on('wave', to({ alpha: [0.9, 0], scale: [0.6, 1.7] }, 420)),
          ),
        ],
      },
    },
    sprite('kit/ring', { id: 'wave', size: full, alpha: 0 }),
    sprite('kit/disc', { id: 'gap', size: full, margin: 8, tint: '#06282c', alpha: 0.8 }),
    container(
      { id: 'seal' },
      looks(
        { id: 'stampKind' },
        Object.fromEntries(
          Object.entries(stampColours).map(([type, tint]) => [
            type,
            sprite('StampCardsIndication/seal', { size: full, tint, stretch: 'fit' }),
          ]),
        ),
      ),
      sprite(mark, { size: ['52%', '52%'], stretch: 'fit' }),
    ),
  );

const places = (theme: Theme) =>
  container(
    {
      id: 'bottomPanel',
      at: 'bottom right',
      x: -28,
      y: -24,
      size: [780, 116],
      upright: { at: 'bottom', x: 0, y: -152, scale: 0.8 },
      state: 'StaticPosition',
      // A second card looks out behind the first one.
      states: {
        StaticPosition: visible('nextCard', false),
        StaticPositionDoubleStamp: visible('nextCard'),
        Away: par(to({ alpha: 0 }, 260), to({ y: 60 }, 260, 'in')),
      },
    },
    card({ ...theme, light: '#fff0d0', dark: '#d8b070' }, { id: 'nextCard', margin: [10, -12, 10, 20], angle: 1.5, hidden: true }),
    card({ ...theme, light: '#fff8e4', dark: '#e8cf9c' }, { edge: 'gold' }),
    row(
      { size: full, margin: [14, 8, 14, 8], gap: 12 },
      [0, 1, 2, 3, 4, 5].map((i) => container({ id: `_stampItem${i}`, size: ['100%', '100%'] }, holder('stampHolder', { size: [92, 92] }))),
    ),
  );

const prizeCards = {
  Golden: golden,
  RedDiamond: { ...golden, light: '#ff5a7a', dark: '#8a0c34' },
  Extreme: { ...golden, light: '#c070ff', dark: '#4a1090' },
};
const cheers = Object.fromEntries(
  Object.values(finalHeaders).map((state) => [state, [to({ scale: [1, 1.2] }, 200), to({ scale: 1 }, 340, 'spring')]]),
);

const miniGame = (board: StampBoardType, theme: Theme) =>
  container(
    {
      size: [1140, 596],
      y: 16,
      fit: 0.95,
      upright: { size: [680, 1178], fit: 0.94 },
      states: arriving('ribbon', 'header', 'tiles', 'press'),
    },
    themedFrame(theme, holder('seasonBackground'), rays(900, theme.glow, { at: 'left', x: -250, alpha: 0.3 })),
    themedRibbon(theme, board === 'GEMS' ? 'stamp_titleGems' : 'stamp_title', {
      at: 'top',
      x: 150,
      y: -46,
      size: [560, 88],
      upright: { x: -40, size: [450, 88] },
    }),
    container(
      { id: 'header', at: 'top left', x: 26, y: 40, size: [284, 146], upright: { x: 56, y: 74, size: [370, 116] } },
      container(
        { id: 'headerStates', state: 'Playing', states: { Playing: to({ scale: 1 }), ...cheers } },
        looks(
          { id: 'specialPrizeStates' },
          Object.fromEntries(Object.entries(prizeCards).map(([name, look]) => [name, card(look, { edge: 'gold' })])),
        ),
        container(
          { id: 'specialPrize' },
          text('stamp_topPrize', 'label', { at: 'top', y: 14, size: ['86%', 38], fontSize: 29 }),
          withIcon(currency[board], 48, text('', 'label', { id: 'specialPrizeTxt', fontSize: 42 }), {
            y: 24,
            size: ['own', 60],
            fit: 0.78,
          }),
        ),
        text('stamp_full', 'label', { id: 'cardFullTxt', size: ['86%', 60], fontSize: 40, hidden: true }),
        glint(70, { at: 'top right', x: 14, y: -16 }, 2800),
      ),
    ),
    column({
      id: 'tiles',
      columns: 5,
      at: 'top right',
      x: -28,
      y: 74,
      size: [780, 348],
      gap: 10,
      upright: { at: 'top', x: 0, y: 272, size: [458, 580], columns: 3, scale: 1.08 }, // below the time that is left
    }),
    places(theme),
    container(
      { id: 'press', at: 'bottom left', x: 26, y: -22, size: [284, 366], upright: { at: 'bottom', x: 0, y: -24, size: [600, 128] } },
      halo(330, theme.glow, { alpha: 0.55, y: -40 }),
      container(
        {
          id: 'stampBtnStates',
          at: 'top',
          size: [204, 204],
          upright: { at: 'top right', x: -6, y: -946, scale: 0.88 }, // beside the top prize
          state: 'play',
          states: {
            play: forever(to({ y: -10 }, 700), to({ y: 0 }, 700, 'in')),
            stop: forever(to({ angle: 5 }, 90), to({ angle: -5 }, 90)),
            rests: to({ angle: 0, y: 0 }, 160),
          },
        },
        sprite('StampCards/stamper', { size: full }),
      ),
      captionButton('stampBtn', '', {
        textId: 'stampBtnTxt',
        at: 'bottom',
        size: [284, 100],
        fontSize: 42,
        upright: { size: [430, 110] },
      }),
    ),
    timerChip({ at: 'bottom left', x: 52, y: -134, hidden: true, upright: { at: 'top', x: -99, y: 204 } }),
    container(
      {
        id: 'boosterTimer',
        at: 'top left',
        x: 20,
        y: -60,
        size: [250, 54],
        hidden: true,
        upright: { at: 'bottom right', x: -20, y: -190 },
      },
      card(golden, { edge: 'gold' }),
      text('stamp_booster', 'label-small', { at: 'top', y: 4, size: ['90%', 24], fontSize: 22 }),
      text('', 'label-small', { id: 'boosterTxt', at: 'bottom', y: -4, size: ['90%', 24], fontSize: 22 }),
    ),
    roundButton('infoBtn', 'info', { colour: 'blue', at: 'top right', x: -58, y: -16, size: 62 }),
    closeButton(),
  );

const win = (board: StampBoardType, theme: Theme) => {
  const heads: Record<string, SourceNode> = { MULTI_HIT: text('stamp_wonMany', 'title', { size: full, fontSize: 58 }) };
  for (const type of itemTypes) heads[type] = text('stamp_won', 'title', { size: full, fontSize: 62 });
  return container(
    { size: [620, 480], fit: 0.92, y: 50, states: arriving('hero', 'winKind', 'prizes', 'collectBtn') },
    rays(1150, theme.glow, { alpha: 0.7, y: -40 }),
    themedFrame(theme),
    container({ id: 'hero', at: 'top', y: -84, size: [160, 160], ...floating(6) }, sprite('StampCards/stamper', { size: full })),
    looks({ id: 'winKind', at: 'top', y: 80, size: ['86%', 64] }, heads),
    column(
      { id: 'prizes', y: 30, size: [560, 'own'], gap: 6 },
      withIcon(currency[board], 92, text('', 'amount', { id: 'winAmountTxt', fontSize: 84 }), {
        id: 'amount',
        size: ['own', 92],
        fit: 0.95,
      }),
      row({ id: 'skus', size: ['own', 104], gap: 14, fit: 0.95 }),
    ),
    captionButton('collectBtn', 'stamp_collect', { at: 'bottom', y: -26, size: [290, 86] }),
  );
};

const free = container(
  { size: [600, 500], fit: 0.92, y: 20, states: arriving('hero', 'words', 'takeBtn') },
  themedFrame(counter, sprite('StampCards/FreeStamps/desk', { at: 'top', size: ['100%', 262], stretch: 'pan' })),
  container(
    { id: 'hero', at: 'top', y: -20, size: [250, 250], ...floating(8, 1800) },
    sprite('StampCards/FreeStamps/stamper', { size: full }),
  ),
  column(
    { id: 'words', at: 'bottom', y: -126, size: [540, 'own'], gap: 4 },
    text('stamp_free', 'title', { size: ['100%', 54], fontSize: 42 }),
    text('stamp_freeLine', 'body', { size: ['100%', 56], wrap: true, fontSize: 24 }),
  ),
  captionButton('takeBtn', 'stamp_take', { at: 'bottom', y: -28, size: [290, 86] }),
  closeButton(),
);

/** Both looks of one part of the badge; the state's name says which. */
const either = (id: string, look: Look, usual: readonly [string, Child], gems: readonly [string, Child]) =>
  looks({ id, ...look }, { [usual[0]]: container({}, usual[1]), [gems[0]]: container({}, gems[1]) });
const ground = (theme: Theme, alpha = 1) => card(theme, { edge: 'gold', alpha });

/** As large as the round buttons beside it. The card tells the rest. */
const stampIt = button(
  'stampBtn',
  { size: [68, 68] },
  either('bgStates', {}, ['DefaultBg', ground(counter)], ['GemsBg', ground(velvet)]),
  either('bgSpecialStates', { margin: 4 }, ['DefaultBg', halo(80, counter.glow)], ['GemsBg', halo(80, velvet.glow)]),
  holder('stampHolder', { at: 'top', y: 3, size: [44, 44] }),
  either(
    'goldenPrizeTypeStates',
    { at: 'top right', x: 6, y: -6, size: [26, 26] },
    ['DefaultGoldenPrizeType', glint(34)],
    ['GemsGoldenPrizeTypeStates', glint(34)],
  ),
  either('amountsBgStates', { at: 'bottom', y: -3, size: [58, 24] }, ['DefaultBgType', well({})], ['GemsBgType', well({})]),
  text('', 'label-small', { id: 'amountsTxt', at: 'bottom', y: -3, size: [54, 24], fontSize: 22 }),
  ['stampBtnTypeUpStates', 'stampBtnTypeDownStates'].map((id) =>
    either(id, {}, ['StampBtnDefaultType', false], ['StampBtnGemsType', false]),
  ),
  either('separatorTypeStates', {}, ['DefaultSeparatorType', false], ['GemsSeparatorType', false]),
  either('btnInfoTypeStates', {}, ['DefaultBtnInfoType', false], ['GemsBtnInfoType', false]),
);

const prizeIds = ['goldenPrizeTxt', 'diamondPrizeTxt', 'redDiamondPrizeTxt', 'extremePrizeTxt'];
const progression = (width: number, height: number, theme: Theme) =>
  container(
    { size: [width, height] },
    ground(theme),
    button(
      'stampBtn',
      { size: full, margin: [0, 0, 44, 0] },
      container(
        {
          id: 'stampItContainer',
          at: 'left',
          x: 2,
          size: [height, height],
          state: 'rests',
          states: {
            rests: to({ scale: 1 }),
            stamped: [to({ scale: [2.2, 0.9] }, 240, 'in'), to({ scale: 1 }, 260, 'spring'), raise('AnimationFinished')],
          },
        },
        holder('stampHolder', { size: full, margin: 4 }),
      ),
      text('', 'label', { id: 'amountsTxt', at: 'left', x: height + 4, size: [50, height * 0.7], fontSize: 25 }),
      column(
        { at: 'left', x: height + 58, size: [width - height - 106, 'own'], gap: 0 },
        text('', 'label-small', { id: 'progressTxt', size: ['100%', 22], align: 'left', fontSize: 22 }),
        prizeIds.map((id) =>
          text('', 'label-small', { id, size: ['100%', 20], align: 'left', fontSize: 22, tint: '#ffe46a', collapseEmptyText: true }),
        ),
      ),
    ),
    holder('promoHolder', { at: 'top right', x: 6, y: -34, size: [70, 40], acceptTouch: false }),
    sprite('kit/card', { id: 'fade', size: full, tint: '#ffffff', alpha: 0, acceptTouch: false }),
    roundButton('infoBtn', 'info', { colour: 'blue', at: 'right', x: -5, size: 36 }),
  );

export default [
  scene('StampCards/MiniGame/sceneTile.object', tile('COINS')),
  scene('StampCards/MiniGame/sceneTileGemsType.object', tile('GEMS')),
  scene('StampCards/MiniGame/scenePlusSymbolItemReward.object', text('+', 'title', { id: 'plusSymbol', size: [34, 60], fontSize: 48 })),
  scene('StampCards/MiniGame/sceneStampCardsMiniGame@.object', miniGame('COINS', counter)),
  scene('StampCards/MiniGame/sceneStampCardsMiniGameGemsType@.object', miniGame('GEMS', velvet)),
  scene('StampCards/WinPopups/sceneWinPopupsCoins@.object', win('COINS', velvet)),
  scene('StampCards/WinPopups/sceneWinPopupsGems@.object', win('GEMS', counter)),
  scene('StampCards/FreeStamps/sceneFreeStamps@.object', free),
  scene('StampCardsIndication/sceneCoin.object', stamp('ui/coin')),
  scene('StampCardsIndication/sceneGem.object', stamp('ui/gem')),
  scene('StampCardsIndication/sceneMultiHit.object', stamp('StampCardsIndication/many')),
  scene('StampCardsIndication/sceneStampIt@.object', stampIt),
  scene('StampCardsIndication/sceneStampProgression@.object', progression(350, 54, counter)),
  scene('StampCardsIndication/scenePOStampProgression.object', progression(330, 50, counter)),
];
