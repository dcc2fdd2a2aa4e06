import {
  button,
  type Child,
  container,
  fill,
  forever,
  frames,
  full,
  type Look,
  on,
  par,
  row,
  scene,
  sound,
  sprite,
  type States,
  type Step,
  text,
  to,
  visible,
  wait,
} from '../../../engine/scenes/source.ts';
import { captionButton, roundButton } from '../../../framework/look/buttons.ts';
import { confetti } from '../../../framework/look/particles.ts';
import { halo, progressBar, rays, withIcon } from '../../../framework/look/parts.ts';
import { message, onStage, stage } from '../../../framework/look/popups.ts';
import { range } from '../../../runtime/numbers.ts';
import { rankNames, suitNames } from '../cards.ts';
import { dealer, felt, gestures, hall, speech, table, tableFront, tablePurse } from '../look.ts';
import { type BetKey, CARD_NUMBERS_MAP } from './bets.ts';

const folder = 'BaccaratModule/BaccaratService_491';

// --- what she says and does ---------------------------------------------------------------------------------------

const { speaks, asks, cheers, waves } = gestures;
const deals = (...steps: Step[]) => par(on('left', ...steps), on('right', ...steps));
const totals = (side: string) => Object.fromEntries(CARD_NUMBERS_MAP.map((word) => [`vo_${side}_${word}`, speaks]));
const voices: States = {
  intro: waves,
  show_4_in: deals(to({ y: 16, angle: 0 }, 260)),
  show_4_idle_repeat: forever(deals(to({ y: 12 }, 200), to({ y: 16 }, 200))),
  show_4_out: deals(to({ y: 26 }, 160), to({ y: 0 }, 300)),
  vo_place_your_bets: asks,
  vo_baccarat_tables_are_waiting: asks,
  ...totals('player'),
  ...totals('banker'),
  vo_player_natural: cheers,
  vo_banker_natural: cheers,
  vo_natural_baccarat: cheers,
  vo_player_wins: speaks,
  vo_banker_wins: speaks,
  vo_tie: speaks,
};

// --- the table ----------------------------------------------------------------------------------------------------

const blink = forever(to({ alpha: 1 }, 260), to({ alpha: 0.3 }, 260));
const betPlace = (key: BetKey, colour: string, look: Look) =>
  button(
    `bet_${key}`,
    {
      ...look,
      state: 'off',
      states: {
        off: par(on('coin', to({ alpha: 0 }, 140)), on('lit', to({ alpha: 0 }))),
        on: [sound('Casino/chip'), par(on('coin', to({ alpha: 1 }, 60), to({ y: [-60, 0], scale: [1.5, 1] }, 260, 'in')))],
        win: [sound('Casino/win'), par(on('lit', blink), on('coin', to({ scale: [1, 1.3] }, 240), to({ scale: 1 }, 240, 'spring')))],
        chance_on: on('lit', to({ alpha: 0.6 }, 240)),
        lose: on('coin', to({ y: [0, -90], alpha: 0 }, 460, 'in')),
        chance_hide: on('lit', to({ alpha: 0 }, 200)),
        lose_hide: on('coin', to({ alpha: 0 })),
        win_hide: par(on('lit', to({ alpha: 0 }, 200)), on('coin', to({ alpha: 0, y: 60 }, 260, 'in'))),
      },
    },
    sprite(`Casino/place-${colour}`, { size: full }),
    text(`baccarat_bet_${key}`, 'label', { at: 'top', y: 10, size: ['90%', 38], fontSize: 29 }),
    text('', 'caption', { id: 'paysTxt', at: 'bottom', y: -8, size: ['90%', 28], fontSize: 22 }),
    sprite('Casino/lit', { id: 'lit', size: full, alpha: 0 }),
    sprite('Casino/chip-red', { id: 'coin', at: 'bottom right', x: -4, y: -2, size: [44, 44], alpha: 0 }),
  );

const badge = (side: 'player' | 'banker', colour: string, look: Look) =>
  container(
    {
      id: `txt_${side}`,
      size: [72, 72],
      alpha: 0,
      states: {
        default: to({ alpha: 0 }, 160),
        show: par(to({ alpha: 1 }, 100), to({ scale: [0.4, 1] }, 300, 'spring')),
        transition: to({ scale: [1.4, 1] }, 300, 'spring'),
      },
      ...look,
    },
    sprite(`ui/round-${colour}`, { size: full }),
    text('', 'title', { id: `txt_${side}txt`, size: full, fontSize: 44 }),
  );

/** Player and banker take turns, and each may get a third one, which lies across. */
const cardPlaces = [
  [-304, 16],
  [66, 16],
  [-210, 16],
  [160, 16],
  [-96, 16],
  [274, 16],
] as const;
const cards = container(
  { id: 'cards', size: [720, 190], y: 24, upright: { y: -46, scale: 0.87 } },
  sprite('ui/inset', { at: 'left', size: [350, 190], alpha: 0.5 }),
  sprite('ui/inset', { at: 'right', size: [350, 190], alpha: 0.5 }),
  text('baccarat_bet_player', 'caption', { at: 'top left', y: 8, size: [350, 28], fontSize: 22 }),
  text('baccarat_bet_banker', 'caption', { at: 'top right', y: 8, size: [350, 28], fontSize: 22 }),
  container({ id: 'deal', states: { cart_4: [sound('Casino/card'), wait(200)], default: wait(0) } }),
  cardPlaces.map(([x, y], i) => container({ id: `card_${i}`, size: [88, 124], x, y, angle: i > 3 ? 90 : 0 })),
  badge('player', 'blue', { at: 'top left', x: 8, y: -34 }),
  badge('banker', 'red', { at: 'top right', x: -8, y: -34 }),
);

const counter = (caption: string, value: Child, look: Look) =>
  container(
    { size: [200, 76], ...look },
    sprite('ui/inset', { size: full }),
    text(caption, 'caption', { at: 'top', y: 7, size: ['90%', 24], fontSize: 22 }),
    value,
  );
const value = (id: string, fontSize = 32) => text('', 'amount', { id, at: 'bottom', y: -8, size: ['90%', 40], fontSize });

const tooltips = container(
  {
    id: 'tooltips',
    y: -20,
    size: [600, 250],
    hidden: true,
    state: 'default',
    states: {
      default: to({ visible: false }),
      ...Object.fromEntries(
        [1, 2, 3].map((name) => [
          `show_${name}`,
          [
            ...[1, 2, 3].map((other) => visible(`tip_${other}`, other === name)),
            visible('choice', name > 1),
            visible('veil', name > 1),
            visible('btn_start', name === 1),
            to({ visible: true }),
            par(to({ alpha: [0, 1] }, 120), to({ scale: [0.8, 1] }, 280, 'spring')),
          ],
        ]),
      ),
    },
  },
  fill('#0a0220', { id: 'veil', size: [3200, 3200], alpha: 0.7, acceptTouch: true }),
  sprite('ui/popup-blue', { size: full }),
  text('baccarat_welcome', 'body', { id: 'tip_1', at: 'top', y: 32, size: ['86%', 108], wrap: true, fontSize: 25 }),
  text('baccarat_wait_one', 'body', { id: 'tip_2', at: 'top', y: 32, size: ['70%', 108], x: 50, wrap: true, fontSize: 25 }),
  text('', 'body', { id: 'tip_3', at: 'top', y: 32, size: ['70%', 108], x: 50, wrap: true, fontSize: 25 }),
  captionButton('btn_start', 'casino_play', { at: 'bottom', y: 24, size: [240, 84] }),
  container(
    { id: 'choice' },
    container(
      { at: 'top left', x: 26, y: 34, size: [94, 94] },
      sprite('Casino/chip-red', { size: full }),
      text('', 'title', { id: 'txt_extra', size: full, fontSize: 42 }),
    ),
    row(
      { at: 'bottom', y: 24, size: ['own', 84], gap: 20 },
      captionButton('btn_no', 'baccarat_wait', { colour: 'blue', size: [240, 80] }),
      captionButton('btn_yes', 'baccarat_play_now', { size: [240, 80] }),
    ),
  ),
);

const game = hall(
  'table',
  {},
  table(
    dealer({ at: 'top', x: -40, y: 0, scale: 0.86, upright: { at: 'top left', x: 0, y: 56, scale: 0.92 } }, voices),
    tableFront,
    felt('blue', { at: 'bottom', y: 4, size: [1256, 462], upright: { size: [712, 880] } }),
    speech({ at: 'top', x: 276, y: 74, upright: { at: 'top', x: 130, y: 96 } }),
    cards,
    row(
      { at: 'bottom', y: -108, size: ['own', 114], gap: 10, upright: { y: -310, size: ['own', 190], gap: 8 } },
      betPlace('player', 'violet', { size: [200, 112], upright: { size: [152, 190] } }),
      betPlace('tie', 'green', { size: [150, 112], upright: { size: [132, 190] } }),
      betPlace('banker', 'red', { size: [200, 112], upright: { size: [152, 190] } }),
      betPlace('natural', 'black', { size: [170, 112], upright: { size: [164, 190] } }),
    ),
    counter('casino_chip_value', value('txt_chipvalue', 28), { at: 'left', x: 34, y: 36, upright: { at: 'bottom left', x: 46, y: -206 } }),
    counter('casino_won', value('txt_won', 28), { at: 'right', x: -34, y: 36, upright: { at: 'bottom right', x: -46, y: -206 } }),
    container(
      { at: 'bottom left', x: 36, y: -34, size: [230, 92], upright: { x: 34, y: -46 } },
      sprite('Casino/chips', { at: 'left', size: [134, 92] }),
      text('', 'title', { id: 'txt_chips', at: 'top right', size: [84, 62], fontSize: 50 }),
      progressBar('chipsProgress', { at: 'bottom right', y: -6, size: [84, 22], colour: 'gold' }),
    ),
    captionButton('btn_deal', 'baccarat_deal', {
      at: 'bottom right',
      x: -38,
      y: -36,
      size: [200, 78],
      upright: { y: -48, size: [220, 84] },
    }),
  ),
  container({ id: 'vo_sounds' }),
  container({ id: 'vo_tooltips', states: { vo_1: sound('Casino/voice-asks'), vo_2: sound('Casino/voice-asks') } }),
  container({ id: 'bet_sound', states: { win: sound('Casino/win'), default: wait(0) } }),
  tooltips,
  tablePurse,
  row(
    { at: 'top right', x: -6, y: 6, size: ['own', 62], gap: 12 },
    container(
      { size: [58, 58] },
      roundButton(
        'gamebtn_sound',
        'sound',
        {
          colour: 'blue',
          size: 58,
          states: { up: visible('muted', false), dis: visible('muted') },
        },
        sprite('ui/icon-close', { id: 'muted', size: [40, 40], tint: '#ff5a6c', hidden: true }),
      ),
    ),
    roundButton('btn_info', 'info', { colour: 'blue', size: 58 }),
    roundButton('close_button', 'home', { colour: 'purple', size: 58 }),
  ),
);

// --- a card ---------------------------------------------------------------------------------------------------------

const turn = (index: number): Step => [
  sound('Casino/card'),
  on('rank', to({ frame: index % 13, tint: Math.floor(index / 13) % 2 ? '#d8103c' : '#2c1840' })),
  on('suit', to({ frame: Math.floor(index / 13) })),
  on('mark', to({ frame: Math.floor(index / 13) })),
  par(to({ alpha: [0, 1] }, 60), to({ y: [-260, 0] }, 300), to({ angle: [-40, 0] }, 300)),
  to({ scaleX: 0 }, 110, 'in'),
  visible('back', false),
  to({ scaleX: 1 }, 130),
];
const suits = suitNames.map((name) => `Casino/suit-${name}`);
const card = container(
  { id: 'card', size: [88, 124], alpha: 0, states: Object.fromEntries(range(52).map((index) => [`card_${index}`, turn(index)])) },
  sprite('Casino/card', { size: full }),
  frames(
    rankNames.map((name) => `Casino/rank-${name}`),
    { id: 'rank', at: 'top left', x: 9, y: 10, size: [36, 36] },
  ),
  frames(suits, { id: 'mark', at: 'top right', x: -11, y: 14, size: [24, 24] }),
  frames(suits, { id: 'suit', at: 'bottom', y: -14, size: [56, 56] }),
  sprite('Casino/card-back', { id: 'back', size: full }),
);

export default [
  scene(`${folder}/scene@.object`, game),
  scene('Casino/sceneCard.object', card),
  scene(
    `${folder}/info@.object`,
    message(
      { size: [800, 520], title: 'baccarat_title', ground: 'blue', close: 'closeBtn', upright: { size: [640, 700] } },
      text('baccarat_rules', 'body', { size: full, wrap: true, fontSize: 25 }),
    ),
  ),
  scene(
    `${folder}/win@.object`,
    container(
      { states: onStage('head', 'content') },
      stage('red', confetti()),
      container(
        { size: [700, 500], fit: 0.94 },
        text('baccarat_you_win', 'title', { id: 'head', at: 'top', size: ['100%', 100], fontSize: 76 }),
        container(
          { id: 'content' },
          container(
            { y: -40, size: [240, 160] },
            ['ace', 'king'].map((name, i) =>
              container(
                { x: -42 + 84 * i, angle: -10 + 20 * i, size: [110, 154] },
                halo(200, '#fff3b0', { alpha: 0.5 }),
                sprite('Casino/card', { size: full }),
                sprite(name === 'ace' ? 'Casino/suit-spade' : 'Casino/suit-heart', { size: [70, 70] }),
              ),
            ),
          ),
          withIcon('ui/coin', 70, text('', 'amount', { id: 'winTxt', size: ['own', 84], fontSize: 70 }), { y: 96 }),
          captionButton('collectBtn', 'kit_collect', { at: 'bottom', y: 10, size: [300, 94] }),
        ),
      ),
    ),
  ),
  scene(
    `${folder}/lose@.object`,
    message(
      { size: [600, 380], title: 'baccarat_title', ground: 'purple', sound: 'Casino/lose' },
      rays(420, '#8a6ad0', { alpha: 0.3 }),
      text('baccarat_you_lose', 'body', { at: 'top', y: 20, size: ['90%', 130], wrap: true, fontSize: 27 }),
      captionButton('okBtn', 'OK', { at: 'bottom', size: [240, 84] }),
    ),
  ),
];
