import {
  type Child,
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
} from '../../engine/scenes/source.ts';
import { captionButton, closeButton, roundButton } from '../../framework/look/buttons.ts';
import { priceButton, purse } from '../../framework/look/controls.ts';
import { confetti } from '../../framework/look/particles.ts';
import { cover, floating, glint, halo, progressBar, rays, withIcon } from '../../framework/look/parts.ts';
import { message, onStage, present } from '../../framework/look/popups.ts';
import { lastOffer } from '../../framework/look/sale.ts';
import { card, type Theme } from '../../framework/look/theme.ts';
import { festival, room, uprightOfferHeight, volcano } from './theme.ts';

const picture = (name: string, size: number, look: Look = {}) => sprite(`PachinkoWinPopups/${name}`, { size: [size, size], ...look });

// --- a deluxe board -----------------------------------------------------------------------------------------------

/** Stands beside the board, or below it on an upright screen: both are seen. */
const besideBoard = (theme: Theme, size: readonly [number, number], ...children: Child[]): SourceNode =>
  container(
    {
      states: {
        show: on('offer', sound('popup-open'), par(to({ alpha: [0, 1] }, 160), to({ x: [90, 0] }, 340, 'spring'))),
        hide: on('offer', to({ alpha: 0 }, 160, 'in')),
      },
    },
    container(
      room,
      container(
        {
          id: 'offer',
          at: 'right',
          x: -14,
          y: 6,
          size,
          upright: { at: 'bottom', x: 0, y: 0, size: [690, Math.min(uprightOfferHeight, size[1] + 80)] },
        },
        card(theme, { edge: 'gold' }),
        children,
      ),
    ),
  );

const buying = (line: string): Child => [
  text('pachinko_deluxe_title', 'title', { at: 'top', y: 22, size: ['82%', 66], fontSize: 50 }),
  text(line, 'label', { at: 'top', y: 90, size: ['86%', 64], wrap: true, fontSize: 25 }),
  withIcon('ui/coin', 62, text('', 'amount', { id: 'maxWinTxt', size: ['own', 80], fontSize: 62 }), {
    at: 'top',
    y: 156,
    upright: { y: 162, scale: 1.25 },
  }),
  holder('extraBenefitsBox', { at: 'left', x: -8, size: [60, 200] }),
  holder('lbrHolder', { at: 'bottom left', x: 8, y: -8, size: [44, 44] }),
  holder('disclaimerContainer', { at: 'bottom', y: -19, size: ['80%', 22] }),
  row(
    { at: 'bottom', y: -57, size: ['own', 96], gap: 18 },
    priceButton('buyBtn', { size: [300, 96] }),
    captionButton('btnPriceSb', '', { colour: 'blue', size: [210, 84], textId: 'btnPriceSbTxt' }),
  ),
  closeButton('closeBtn'),
];

/** What `growthParts` binds: how much a board has of three things. */
const growing = (iconSize: number, look: Look): SourceNode =>
  row(
    { gap: 8, ...look },
    (
      [
        ['left', 'ball-green', 'pachinko_balls'],
        ['big', 'drum', 'pachinko_jackpot_balls'],
        ['right', 'peg', 'pachinko_pegs'],
      ] as const
    ).map(([side, icon, caption]) =>
      column(
        { size: [180, iconSize + 62], gap: 2 },
        row(
          { size: ['own', iconSize], gap: 8 },
          container(
            { id: `${side}SKUsPinplaceJackpotSKUs`, size: [iconSize, iconSize] },
            halo(1.7 * iconSize, '#ffd86a', { alpha: 0.5 }),
            picture(icon, iconSize),
          ),
          text('', 'title', { id: `${side}SKUsPinTxt`, size: ['own', iconSize], fontSize: 42 }),
        ),
        text(caption, 'caption', { size: ['100%', 22], fontSize: 22 }),
        progressBar(`${side}SKUsPinprogress`, { size: [168, 18], colour: 'gold' }),
        container(
          { size: [168, 26] },
          row({ id: `${side}SKUsPinmarkersPlace`, size: full }),
          text('', 'caption', { id: `${side}SKUsPinSavedTxt`, size: full, fontSize: 22 }),
        ),
      ),
    ),
  );
const marker = scene(
  'PachinkoWinPopups/sceneMarker.object',
  container(
    {
      id: 'marker',
      size: full,
      state: 'off',
      states: {
        off: on('light', to({ tint: '#7c3c24' })),
        on: on('light', to({ tint: '#fff0a0' }), to({ scale: [1.8, 1] }, 240, 'spring')),
      },
    },
    sprite('fx/bulb-lit', { id: 'light', size: [18, 18] }),
  ),
);

// --- results ------------------------------------------------------------------------------------------------------

const kind = (title: string, tint: string, hero: string) =>
  container(
    {},
    rays(1300, tint, { y: -60, alpha: 0.75, upright: { y: -60, scale: 1.4 } }),
    halo(800, '#fff3b0', { y: -60 }),
    text(title, 'shout', { y: -276, size: [920, 120], fontSize: 82, upright: { y: -470, size: [680, 170] } }),
    container(
      { y: -130, size: [220, 220], scale: 0.84, upright: { y: -170, scale: 1.7 } },
      picture('sticks', 300, { size: [310, 186] }),
      picture(hero, 196, floating(6)),
      glint(70, { x: 76, y: -70 }, 2200),
    ),
  );

const result = scene(
  'PachinkoWinPopups/sceneResult@.object',
  container(
    { states: onStage('resultKind', 'resultContent') },
    cover('#10082c'),
    looks(
      { id: 'resultKind' },
      {
        PACHINKO_WIN: kind('pachinko_result', '#6af0e0', 'drum'),
        PACHINKO_HEAT_WIN: kind('pachinko_result_heat', '#ff8a3a', 'ball-red'),
        PACHINKO_DELUXE_WIN: kind('pachinko_result_deluxe', '#f0a8ff', 'ball-red'),
        PACHINKO_HEAT_DELUXE_WIN: kind('pachinko_result_heat_deluxe', '#ffe04a', 'peg'),
      },
    ),
    confetti({ y: -60 }),
    container(
      { id: 'resultContent', size: [760, 380], y: 156, upright: { y: 330, size: [620, 380], scale: 1.08 } },
      column(
        { at: 'top', size: ['own', 'own'], gap: 20 },
        container(
          { id: 'resultCoins', size: [620, 100] },
          sprite('ui/field', { size: full }),
          withIcon('ui/coin', 88, text('', 'amount', { id: 'resultTxt', size: ['own', 100], fontSize: 74 }), { fit: 0.94 }),
        ),
        row({ id: 'resultRewards', size: ['own', 'own'], gap: 20, scale: 0.84 }),
        captionButton('collectBtn', 'kit_collect', { size: [320, 96] }),
      ),
    ),
    purse,
  ),
);

const extraBall = scene(
  'PachinkoWinPopups/sceneExtraBall@.object',
  message(
    { size: [640, 480], title: 'pachinko_extra_title', close: 'closeBtn' },
    rays(420, '#ffb08a', { y: -86 }),
    holder('heroIcon', { y: -92, size: [170, 170] }),
    text('pachinko_extra_line', 'label', { y: 50, size: ['92%', 72], wrap: true, fontSize: 27 }),
    priceButton('buyBtn', { at: 'bottom', size: [280, 90] }),
  ),
);

// --- help and questions -------------------------------------------------------------------------------------------

const heatRule = (icon: string, key: string) =>
  row(
    { size: ['100%', 92], gap: 20 },
    container({ size: [92, 92] }, picture(icon, 82)),
    text(key, 'label', { size: [340, 88], wrap: true, align: 'left', fontSize: 27 }),
  );

const drum = (name: string, size: readonly [number, number], look: Look = {}) =>
  sprite(`PachinkoPlayOrPostpone/${name}`, { size, ...look });
const playOrPostpone = scene(
  'PachinkoPlayOrPostpone/scenePlayOrPostpone@.object',
  present(
    { size: [720, 590], title: 'pachinko_new_board', ground: 'teal' },
    container(
      { y: -88, size: [250, 230] },
      halo(420, '#ffd86a'),
      drum('board', [290, 290], { y: 0 }),
      drum('drum', [124, 124], { y: 8, ...floating(4) }),
      text('', 'title', { id: 'jackpotBallsTxt', y: 8, size: [84, 76], fontSize: 58 }),
      container(
        {
          id: 'extraBalls',
          at: 'top right',
          x: 44,
          y: -6,
          size: [110, 110],
          angle: 10,
          states: {
            withExtraBalls: [to({ visible: true }), to({ scale: [0, 1] }, 420, 'spring')],
            withoutExtraBalls: to({ visible: false }),
          },
        },
        sprite('ui/burst-red', { size: full }),
        text('', 'label-burst', { id: 'jackpotBallsExtraTxt', size: full, margin: 18, fontSize: 44 }),
      ),
    ),
    text('', 'label', { id: 'lineTxt', y: 98, size: ['94%', 68], wrap: true, fontSize: 26 }),
    row(
      { at: 'bottom', size: ['own', 90], gap: 22 },
      captionButton('postponeBtn', 'pachinko_later', { colour: 'blue', size: [230, 78] }),
      captionButton('playBtn', 'pachinko_play', { size: [290, 90] }),
    ),
  ),
);

// --- several boards -----------------------------------------------------------------------------------------------

const plusMinus = scene(
  'PachinkoHeatPlusMinusPopup/scenePachinkoHeatPlusMinusPopup@.object',
  besideBoard(
    volcano,
    [630, 676],
    text('pachinko_deluxe_title', 'title', { at: 'top', y: 18, size: ['78%', 56], fontSize: 44, upright: { y: 16 } }),
    withIcon('ui/coin', 50, text('', 'amount', { id: 'maxWinTxt', size: ['own', 60], fontSize: 52 }), {
      at: 'top',
      y: 80,
      upright: { y: 76 },
    }),
    growing(44, { at: 'top', y: 160, size: ['own', 106], upright: { y: 146 } }),
    roundButton('minusBtn', 'minus', { colour: 'purple', at: 'top left', x: 84, y: 76, size: 66, upright: { y: 58 } }),
    roundButton('plusBtn', 'plus', { colour: 'green', at: 'top right', x: -84, y: 76, size: 66, upright: { y: 58 } }),
    holder('paymentOfferBoxHolder', { at: 'bottom', y: -10, size: [606, 420], upright: { size: [660, 400] } }),
    closeButton('btnClose'),
  ),
);

const extraBallIcon = (path: string, id: string, icon: string) => scene(path, container({ id }, picture(icon, 170, floating(6))));

export default [
  scene(
    'PachinkoWinPopups/sceneDidorovoPopup@.object',
    besideBoard(
      festival,
      [600, 520],
      buying('pachinko_deluxe_line'),
      row(
        { y: 38, size: ['own', 90], gap: 10, upright: { y: 54, gap: 20, scale: 1.3 } },
        ['green', 'red', 'green', 'green', 'red'].map((colour, i) => picture(`ball-${colour}`, 76, floating(9, 2200, i / 5))),
      ),
    ),
  ),
  scene(
    'PachinkoWinPopups/sceneDidorovoHeatPopup@.object',
    besideBoard(volcano, [610, 620], buying('pachinko_deluxe_line_heat'), growing(72, { y: 50, size: ['own', 134], upright: { y: 42 } })),
  ),
  marker,
  result,
  extraBall,
  extraBallIcon('PachinkoWinPopups/sceneExtraBallIcon.object', 'extraBall', 'ball-red'),
  extraBallIcon('PachinkoHeatPlusMinusPopup/sceneIcon.object', 'offerIcon', 'drum'),
  scene(
    'PachinkoTutorials/sceneHeatTutorial@.object',
    present(
      { size: [680, 520], title: 'pachinko_heat_title', ground: 'pink' },
      column(
        { at: 'top', y: 12, size: [500, 312], gap: 14 },
        heatRule('drum', 'pachinko_heat_drum'),
        heatRule('peg', 'pachinko_heat_pegs'),
        heatRule('ball-red', 'pachinko_heat_red'),
      ),
      captionButton('okBtn', 'pachinko_heat_ok', { at: 'bottom', size: [280, 88] }),
    ),
  ),
  playOrPostpone,
  plusMinus,
  scene(
    'PachinkoHeatPlusMinusPopup/sceneAreYouSure@.object',
    lastOffer('purple', 'pachinko_sure_title', 'pachinko_sure_line', 'pachinko_sure_leave'),
  ),
];
