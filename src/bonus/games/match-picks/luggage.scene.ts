import {
  button,
  container,
  full,
  type Look,
  looks,
  on,
  par,
  repeat,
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
import { captionButton, roundButton } from '../../../framework/look/buttons.ts';
import { coinShower } from '../../../framework/look/particles.ts';
import { cover, floating, halo, withIcon } from '../../../framework/look/parts.ts';
import { tool } from '../../../framework/look/popups.ts';
import { beams, moment } from '../../look/moment.ts';
import { finale, soundState, startPopup, world } from '../../look/parts.ts';

const assets = 'BonusLuggage';
const features = [0, 1, 2, 3];
/** Of the prizes beside the jackpot. */
const grounds: Readonly<Record<number, string>> = { 1: 'blue', 2: 'teal', 3: 'pink' };

/** Heaped on a trolley, each on the handles below it: five, four and three, or upright three in a row. */
const places = [5, 4, 3].flatMap((count, line) =>
  Array.from({ length: count }, (_, i) => [(i - (count - 1) / 2) * 176, 100 - line * 134] as const),
);
const uprightPlace = (i: number) => ({ x: ((i % 3) - 1) * 212, y: Math.floor(i / 3) * 161 - 233 });

function suitcase(i: number): SourceNode {
  const [x, y] = places[i]!;
  const isOpen = (open: boolean) => [visible(`closed_${i}`, !open), visible(`open_${i}`, open)];
  const shows = (feature: number) => [visible(`prize_${i}`, feature === 0), visible('value', feature !== 0)];
  const opens = (feature: number) => [to({ scaleY: 0.86 }, 80), isOpen(true), shows(feature), to({ scaleY: [1.16, 1] }, 320, 'spring')];
  const each = (state: string, steps: (feature: number) => Parameters<typeof par>[0]) =>
    features.map((feature) => [`${state}_${feature}`, steps(feature)]);
  return button(
    `item_${i}`,
    {
      x,
      y,
      size: [170, 150],
      upright: { ...uprightPlace(i), scale: 1.2 },
      touchable: false,
      states: {
        up: [isOpen(false), to({ brightness: 1, scale: 1 })],
        disabled: isOpen(false),
        ...Object.fromEntries([
          ...each('preview', (feature) => [wait(i * 50), opens(feature), wait(1500 - i * 50), isOpen(false)]),
          ...each('set', (feature) => [sound(`${assets}/clasp`), opens(feature)]),
          ...each('set_win', () => [on('light', to({ alpha: 1 }, 160)), repeat(3, to({ scale: 1.14 }, 150), to({ scale: 1 }, 190))]),
          ...each('left', (feature) => [opens(feature), to({ brightness: 0.5 }, 200)]),
        ]),
      },
    },
    halo(230, '#ffe46a', { id: 'light', alpha: 0 }),
    sprite(`${assets}/case-${i % 4}`, { id: `closed_${i}`, size: full }),
    container(
      { id: `open_${i}`, hidden: true },
      sprite(`${assets}/open-${i % 4}`, { size: full }),
      sprite(`${assets}/jackpot`, { id: `prize_${i}`, y: 16, size: [92, 92] }),
      text('', 'amount', { id: 'value', y: 26, size: [140, 66], fontSize: 58 }),
    ),
  );
}

const prize = (feature: number): SourceNode =>
  container(
    {
      id: `txt_${feature}`,
      size: [130, 80],
      states: { win: [to({ scale: 1.3 }, 160), to({ scale: 1 }, 320, 'spring')], default: to({ scale: 1 }) },
    },
    sprite(`ui/panel-${grounds[feature]!}`, { size: full }),
    text('', 'amount', { id: `set_txt_${feature}`, size: full, margin: 12, fontSize: 44 }),
  );

const betWords = looks(
  { id: 'average_bet', size: [160, 30] },
  {
    average_bet: text('match_average_bet', 'caption', { size: full, fontSize: 23 }),
    bet: text('match_bet', 'caption', { size: full, fontSize: 23 }),
  },
);

/** On all that is different about a game that is a reward. */
const rewardBurst = (look: Look): SourceNode =>
  container(look, sprite('ui/burst-gold', { size: full }), text('match_reward', 'label-burst', { size: ['78%', '34%'], fontSize: 26 }));

const jackpotPopup = container(
  {
    id: 'jackpot_popup',
    hidden: true,
    acceptTouch: true,
    states: {
      show: [
        to({ visible: true }),
        sound('big-win'),
        par(to({ alpha: [0, 1] }, 200), on('jackpotThing', to({ scale: [0.3, 1], angle: [-30, 0] }, 700, 'spring'))),
      ],
      hide: [to({ alpha: 0 }, 160, 'in'), to({ visible: false })],
      win: [to({ visible: true, alpha: 1 }), visible('gathered', false), sound('coins')],
      win_hide: to({ visible: false }),
    },
  },
  beams('#ffd040', 0.7),
  coinShower(14),
  container(
    moment.page,
    container({ id: 'jackpotThing', ...moment.hero }, sprite(`${assets}/jackpot`, { size: [250, 250], ...floating(8) })),
    text('match_jackpot', 'shout', { y: -6, size: [720, 120], fontSize: 112, upright: { y: 50, scale: 1.3, size: [540, 120] } }),
    text('', 'amount', { id: 'jackpot_txt_totalWin', ...moment.amount, y: 92, upright: { ...moment.amount.upright, y: 220 } }),
    row(
      { id: 'gathered', y: 172, gap: 12, size: ['own', 40], upright: { y: 390, scale: 1.4 } },
      text('match_gathered', 'label', { size: ['own', 38], fontSize: 28 }),
      text('', 'amount', { id: 'added_multiplier', size: ['own', 40], fontSize: 36 }),
    ),
    looks(
      { id: 'bonus_mfe_jackpot', at: 'top right', x: -130, size: [150, 150], upright: { x: -40, y: 40, scale: 1.4 } },
      {
        default: container({}),
        bonus_craze: rewardBurst({ size: full }),
      },
    ),
    captionButton('btn_backToGame_JP', '', moment.button),
    looks(
      { id: 'mfe_btn_jackpot', ...moment.button, touchable: true, acceptTouch: false },
      {
        default: text('bonus_continue', 'button', { size: full, margin: [20, 4, 20, 14], fontSize: 44 }),
        mfe: text('bonus_collect', 'button', { size: full, margin: [20, 4, 20, 14], fontSize: 44 }),
      },
    ),
  ),
);

/** Three of a kind and what they bring; the words say what the prizes are counted in. */
const help = (words: string, ...more: SourceNode[]): SourceNode =>
  tool(
    { size: [720, 430], title: 'match_luggage', icon: 'help', close: 'btn_close' },
    row(
      { at: 'top', y: 6, gap: 12, size: ['own', 'own'] },
      [0, 1, 2].map((i) =>
        container(
          { size: [130, 116] },
          sprite(`${assets}/open-${i}`, { size: full }),
          sprite(`${assets}/jackpot`, { y: 12, size: [70, 70], ...floating(4, 2200 + i * 300) }),
        ),
      ),
    ),
    text(words, 'body', { at: 'bottom', size: ['94%', 176], wrap: true, fontSize: 26 }),
    more,
  );

const board = scene(
  `${assets}/scene@.object`,
  container(
    {},
    world(assets),
    soundState('all_suitcases_open_sound', `${assets}/clasps`),
    soundState('player_matches_3_jackpots_sound', 'big-win'),
    soundState('player_matches_3_prizes_sound', 'level-up'),
    container(
      {
        id: 'main',
        states: { transition: par(to({ alpha: [0, 1] }, 200), on('case_anim', to({ x: [-1500, 0] }, 900, 'out'))), game: to({ alpha: 1 }) },
      },
      container(
        {
          id: 'case_anim',
          y: 32,
          size: [960, 520],
          narrow: { y: 50, scale: 0.9 },
          upright: { y: 80 },
          states: {
            anim: [
              sound('spin'),
              par(
                ...places.map(([x, y], i) =>
                  on(
                    `item_${i}`,
                    to({ x: -x * 0.85, y: -y * 0.7, angle: i % 2 ? 16 : -16 }, 340),
                    wait(160),
                    to({ x: x * 0.4, y: y * 0.4 }, 260),
                    to({ x: 0, y: 0, angle: 0 }, 420, 'spring'),
                  ),
                ),
              ),
            ],
            default: to({ alpha: 1 }),
          },
        },
        sprite(`${assets}/trolley`, { y: 225, size: [980, 170], upright: { y: 371, size: [690, 120] } }),
        places.map((_, i) => suitcase(i)),
      ),
      container(
        {
          id: 'txt_multiplier_anim',
          at: 'top',
          x: -62,
          y: 14,
          size: [370, 88],
          narrow: { x: -40, scale: 0.78 },
          upright: { x: 20, y: 112, scale: 1.3 },
          states: {
            anim: [to({ scale: 1.16 }, 150), to({ scale: 1 }, 300, 'spring')],
            win: repeat(3, to({ scale: 1.22 }, 150), to({ scale: 1 }, 220)),
            default: to({ scale: 1 }),
          },
        },
        sprite('ui/panel-gold', { size: full }),
        sprite(`${assets}/jackpot`, { at: 'left', x: -30, size: [116, 116] }),
        text('', 'label', { id: 'txt_multiplier_0', size: full, margin: [84, 10, 20, 14], fontSize: 52 }),
      ),
      row(
        {
          at: 'top right',
          x: -40,
          y: 18,
          gap: 10,
          size: ['own', 'own'],
          narrow: { x: -20, scale: 0.72 },
          upright: { at: 'top', x: 0, y: 246, scale: 1.25 },
        },
        [1, 2, 3].map(prize),
      ),
      container(
        {
          at: 'top left',
          x: 96,
          y: 16,
          size: [210, 84],
          narrow: { scale: 0.74, x: 92 },
          upright: { at: 'bottom', x: 0, y: -60, scale: 1.3 },
        },
        sprite('ui/panel-purple', { size: full }),
        container({ at: 'top', y: 8, size: [160, 28] }, betWords),
        withIcon('ui/coin', 32, text('', 'amount', { id: 'txt_bet', size: [130, 40], fontSize: 34 }), { y: 14 }),
      ),
    ),
    roundButton('btn_moreInfo', 'help', {
      colour: 'blue',
      at: 'top left',
      x: 16,
      y: 20,
      size: 66,
      touchable: false,
      states: { up: to({ brightness: 1 }), disable: to({ brightness: 0.55 }) },
    }),
    startPopup(
      {
        assets,
        title: 'match_luggage',
        hint: 'match_luggage_start',
        asReward: container(
          {},
          rewardBurst({ x: 140, y: -346, size: [150, 150], ...floating(5), upright: { x: 163, y: -593 } }),
          text('match_luggage_start_reward', 'label', { size: full, fontSize: 30 }),
        ),
        ground: '#3a1270',
        tint: '#c48aff',
        arrives: to({ y: [-500, 0] }, 620, 'spring'),
      },
      sprite(`${assets}/hero`, { size: [300, 300], ...floating(8) }),
    ),
    container({ id: 'end_shadow', hidden: true, states: { show: [to({ visible: true }), to({ alpha: [0, 1] }, 220)] } }, cover('#1c0a04')),
    jackpotPopup,
    finale({ hero: `${assets}/hero`, tint: '#ffb85a', ribbon: 'gold' }),
  ),
);

export default [
  board,
  scene(`${assets}/sceneHelp@.object`, help('match_luggage_help')),
  scene(
    `${assets}/sceneHelpReward@.object`,
    help('match_luggage_help_reward', rewardBurst({ at: 'top right', x: 6, y: -18, size: [112, 112] })),
  ),
];
