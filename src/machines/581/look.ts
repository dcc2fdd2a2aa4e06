import {
  button,
  column,
  container,
  forever,
  full,
  looks,
  on,
  par,
  repeat,
  row,
  sound,
  type SourceNode,
  sprite,
  text,
  to,
  visible,
  wait,
} from '../../engine/scenes/source.ts';
import { mark } from '../../framework/look/buttons.ts';
import { halo } from '../../framework/look/parts.ts';
import { burst, flare, flash, sparks } from '../../machine/look/light.ts';
import { likeSymbol, type Look } from '../../machine/look/parts.ts';
import { amountBox, hint, line, mainButton, present, spinsBelow, total, twoButtons, wonFreeSpins } from '../../machine/look/popups.ts';
import { range } from '../../runtime/numbers.ts';
import { eligibilityButton, eligibilityPopup } from './eligibility.ts';
import {
  answerIcon,
  answerIconText,
  answerNodeId,
  answerText,
  answerTooltip,
  boardButton,
  boardOf,
  largeBoard,
  largeSlot,
  questionOf,
  questionTextOf,
  scoreText,
  strikeNode,
  strikeTooltip,
  tooltipCoins,
  tooltipPoints,
  totalSwitcher,
  totalText,
} from './question-board.ts';
import { maxAnswersCount, maxFSAnswersCount, strikesAllowed } from './survey.ts';
import { proposal } from './vote.ts';

const [wide, high] = [196, 346];

/** A slot is empty, has its number, or shows what was found. */
const slot = (place: number, isFreeSpins: boolean, height: number): SourceNode => {
  const node = answerNodeId(place, isFreeSpins);
  const uprightWidth = isFreeSpins ? 122 : 164;
  const show = (shown: 'none' | 'number' | 'answer') => [
    visible(`${node}_number`, shown === 'number'),
    visible(`${node}_open`, shown === 'answer'),
  ];
  return container(
    {
      id: node,
      size: [wide - 18, height],
      narrow: { size: [100, height] },
      upright: { size: [uprightWidth, 36] },
      states: {
        empty: [show('none'), to({ alpha: isFreeSpins ? 0.9 : 0.35 })],
        number: [show('number'), to({ alpha: 1 })],
        answer: [show('answer'), to({ alpha: 1 }), on(`${node}_open`, to({ scaleY: [0.1, 1] }, 260, 'spring'))],
      },
      state: 'empty',
    },
    sprite('ui/inset', { size: full }),
    text(String(place), 'label', { id: `${node}_number`, fontSize: 24, size: [40, 30], hidden: true }),
    container(
      { id: `${node}_open`, hidden: true },
      sprite('ui/meter-blue', { size: full }),
      text('', 'label-small', {
        id: `${node}_${answerText}`,
        at: 'left',
        x: 10,
        size: [124, 30],
        align: 'left',
        fontSize: 21,
        narrow: { size: [62, 30] },
        upright: { x: 8, size: [(uprightWidth - 50) / 1.25, 26], scale: 1.25 },
      }),
      text('', 'amount', {
        id: `${node}_${scoreText}`,
        at: 'right',
        x: -8,
        size: [36, 30],
        fontSize: 25,
        narrow: { size: [26, 26] },
        upright: { x: -6, size: [34, 30] },
      }),
    ),
  );
};

const board = (isFreeSpins: boolean): SourceNode => {
  const [id, count] = [boardOf(isFreeSpins), isFreeSpins ? maxFSAnswersCount : maxAnswersCount];
  const gone = to({ visible: false, alpha: 0 });
  return container(
    {
      id,
      at: 'top',
      size: ['100%', high - 58],
      ...(isFreeSpins && { hidden: true, alpha: 0 }),
      upright: { at: 'left', size: [512, '100%'] },
      states: {
        default: gone,
        static: to({ visible: true, alpha: 1, y: 0 }),
        show: [to({ visible: true }), sound('popup-open', 0.6), par(to({ alpha: [0, 1] }, 160), to({ y: [-60, 0] }, 380, 'spring'))],
        hide: [par(to({ alpha: 0 }, 220, 'in'), to({ y: 40 }, 220, 'in'))],
      },
    },
    container(
      {
        id: questionOf(isFreeSpins),
        at: 'top',
        y: 10,
        size: [wide - 20, 72],
        narrow: { size: [104, 72] },
        upright: { at: 'top left', x: 8, y: 6, size: [500, 38] },
        states: {
          static: to({ alpha: 1, scaleX: 1 }),
          hide: to({ scaleX: 0 }, 200, 'in'),
          show: [sound('popup-open', 0.5), to({ alpha: 1 }), to({ scaleX: [0, 1] }, 300, 'spring')],
        },
      },
      text('', 'caption', {
        id: questionTextOf(isFreeSpins),
        size: full,
        margin: 2,
        wrap: true,
        fontSize: 21,
        upright: { size: [350, 27], scale: 1.4 },
      }),
    ),
    column(
      {
        at: 'top',
        y: 80,
        gap: isFreeSpins ? 1 : 3,
        size: ['own', 'own'],
        upright: { at: 'bottom left', x: 8, y: -6, columns: isFreeSpins ? 4 : 3, gap: 4 },
      },
      range(count).map((i) => slot(i + 1, isFreeSpins, isFreeSpins ? 23 : 36)),
    ),
  );
};

/** In two columns over the reels. */
const largeAnswer = (place: number): SourceNode => {
  const node = largeSlot(place);
  return looks(
    { id: node, size: [372, 58] },
    {
      empty: container({}),
      number: container({}, sprite('ui/inset', { size: full }), text(String(place), 'label', { fontSize: 36, size: [60, 44] })),
      answer: container(
        {},
        sprite('ui/meter-blue', { size: full }),
        text('', 'label', { id: `${node}_${answerText}`, at: 'left', x: 18, size: [264, 44], align: 'left', fontSize: 34 }),
        text('', 'amount', { id: `${node}_${scoreText}`, at: 'right', x: -16, size: [64, 44], fontSize: 36 }),
      ),
    },
  );
};

/** Fills the reels, also where they are small. */
const readable = (theme: string): SourceNode =>
  container(
    {
      states: {
        show: [sound('popup-open', 0.5), par(to({ alpha: [0, 1] }, 160), on('card', to({ y: [-40, 0] }, 320, 'spring')))],
        hide: to({ alpha: 0 }, 180, 'in'),
      },
    },
    container(
      { fit: 1, size: [800, 440] },
      container(
        { id: 'card' },
        sprite(`${theme}/panel`, { size: full }),
        text('', 'title', { id: 'txt_question', at: 'top', y: 22, size: [740, 120], wrap: true, fontSize: 44 }),
        column(
          { at: 'bottom', y: -24, columns: 2, gap: 10, size: ['own', 'own'] },
          range(maxFSAnswersCount).map((i) => largeAnswer(i + 1)),
        ),
      ),
    ),
  );

const strikes: SourceNode = row(
  {
    at: 'bottom left',
    x: 12,
    y: -12,
    gap: 4,
    size: ['own', 44],
    narrow: { scale: 0.62, x: 2 },
    upright: { at: 'top right', x: -8, y: 8, scale: 0.9 },
  },
  range(strikesAllowed).map((i) =>
    container(
      {
        id: strikeNode(i + 1),
        size: [34, 40],
        states: {
          default: on('cross', to({ alpha: 0 })),
          static: on('cross', to({ alpha: 1, scale: 1 })),
          show: [
            sound('popup-close'),
            on('cross', par(to({ alpha: [0, 1] }, 100), to({ scale: [4, 1] }, 340, 'in'), to({ angle: [-40, 0] }, 340))),
            sound('reel-stop-1'),
            wait(420),
          ],
        },
        state: 'default',
      },
      sprite('ui/inset', { size: full }),
      container({ id: 'cross', alpha: 0 }, mark('close', 34, { tint: '#ff5a5a' })),
    ),
  ),
);

const whole = (theme: string): SourceNode =>
  container(
    { size: [wide, high], narrow: { size: [112, high] }, upright: { size: [640, 128] } },
    sprite(`${theme}/panel`, { size: full }),
    button(boardButton, { at: 'top', size: ['100%', high - 58], upright: { at: 'left', size: [512, '100%'] } }),
    board(false),
    board(true),
    strikes,
    looks(
      {
        id: totalSwitcher,
        at: 'bottom right',
        x: -10,
        y: -10,
        size: [64, 46],
        narrow: { scale: 0.7, x: 0 },
        upright: { x: -8, y: -6, scale: 1, size: [108, 44] },
      },
      {
        default: button(
          eligibilityButton,
          { size: full, states: { enabled: [], disabled: [] } },
          sprite('ui/button-blue-small', { size: full }),
          text('', 'label-small', { id: 'txt_eligibleBet', size: full, margin: [4, 2, 4, 6], fontSize: 20 }),
        ),
        transition: container({}, sprite('ui/meter-purple', { size: full })),
        high: container({}, halo(130, '#ffe46a', { blend: 'add' }), sprite('ui/meter-red', { size: full })),
      },
    ),
    text('', 'amount', {
      id: totalText,
      at: 'bottom right',
      x: -12,
      y: -12,
      size: [60, 40],
      fontSize: 32,
      narrow: { scale: 0.7, x: 0 },
      upright: { x: -10, y: -6, scale: 1, size: [104, 42] },
    }),
    container(
      {
        id: strikeTooltip,
        at: 'bottom',
        y: -62,
        size: [180, 34],
        hidden: true,
        upright: { y: 0 },
        states: { default: to({ visible: false }), static: to({ visible: true }) },
      },
      sprite('ui/meter-green', { size: full }),
      text('machine_strike_gone', 'label-small', { size: full, margin: [8, 2, 8, 2], fontSize: 20 }),
    ),
  );

export const look: Look = (theme) => ({
  around: {
    right: whole(theme),
    lights: { freeSpins_1: ['#e09a30', '#ffa010'] },
    reels: [
      container(
        {
          id: answerIcon,
          size: [150, 138],
          hidden: true,
          states: {
            default: to({ visible: false }),
            show: [
              to({ visible: true }),
              sound('scatter-2', 0.6),
              par(on('paper', to({ scaleX: [0.13, 1], scaleY: [0.8, 1] }, 360, 'spring')), flare(700), burst(150, 620)),
              wait(650),
            ],
          },
        },
        flash('#9ae8ff'),
        container(
          { id: 'paper', size: [270, 80], upright: { size: [196, 80] } }, // also on the outer reels it stays on the screen
          sprite('ui/panel-gold', { size: full }),
          text('', 'label', { id: answerIconText, size: full, margin: [14, 6, 14, 10], fontSize: 42 }),
        ),
        sparks,
      ),
      container(
        {
          id: answerTooltip,
          at: 'bottom',
          y: 46,
          size: [430, 60],
          hidden: true,
          upright: { y: 35 },
          states: {
            default: to({ visible: false }),
            show: [to({ visible: true, alpha: 1 }), to({ scale: [0.4, 1] }, 320, 'spring'), wait(750), to({ alpha: 0 }, 160)],
          },
        },
        sprite(`${theme}/panel`, { size: full }),
        row(
          { size: ['own', 48], gap: 10 },
          sprite('ui/coin', { size: [44, 44] }),
          text('', 'amount', { id: tooltipCoins, fontSize: 38 }),
          container({ size: [16, 1] }),
          text('', 'amount', { id: tooltipPoints, fontSize: 38 }),
          text('machine_points', 'label', { fontSize: 26 }),
        ),
      ),
    ],
  },
  scenes: {
    [largeBoard]: readable(theme),
    [proposal]: present(
      theme,
      'machine_last_strike',
      twoButtons(['btn_start', 'machine_next_question'], ['btn_remove_strike', 'machine_remove_strike']),
      row(
        { y: -104, gap: 16, size: ['own', 100] },
        range(strikesAllowed).map((i) =>
          container(
            {
              size: [96, 96],
              ...(i === strikesAllowed - 1 && {
                states: { blink: forever(to({ alpha: 0.25 }, 420), to({ alpha: 1 }, 420)) },
                state: 'blink',
              }),
            },
            sprite('ui/round-red', { size: full }),
            mark('close', 58),
          ),
        ),
      ),
      container(
        { y: -16, size: [420, 50] },
        text('', 'amount', { id: 'txt_answersAmount', at: 'left', size: [84, 50], align: 'right', fontSize: 44 }),
        looks(
          { id: 'answers', at: 'right', size: [324, 44] },
          {
            more: text('machine_answers_found', 'title', { size: full, align: 'left', fontSize: 32 }),
            one: text('machine_answer_found', 'title', { size: full, align: 'left', fontSize: 32 }),
          },
        ),
      ),
      hint('machine_strike_hint'),
      amountBox('ui/gem', 'txt_price', { y: 62, size: [300, 78] }),
    ),
    [eligibilityPopup]: present(
      theme,
      'machine_ask_the_sea',
      twoButtons(['btn_close', 'machine_not_now'], ['btn_ok', 'machine_play_bet']),
      container(likeSymbol, sprite('symbols/581-scroll', { y: -96, size: [150, 150] })),
      line('machine_answers_from', { at: 'middle', y: 20, fontSize: 28 }),
      amountBox('ui/coin', 'txt_bet', { y: 86, size: [400, 80] }),
    ),
    'slot/popups/freespins/start.object': wonFreeSpins(theme, 'machine_congratulations', 'machine_free_spins'),
    'slot/popups/freespins/startSurvey.object': present(
      theme,
      'machine_all_answers',
      mainButton('btn_start'),
      halo(560, '#8ae0ff', { y: -50, alpha: 0.9 }),
      [-1, 1].map((side) =>
        sprite('symbols/581-scroll', {
          x: side * 216,
          y: -40,
          size: [170, 170],
          angle: side * 12,
          states: { sway: repeat(Infinity, to({ angle: side * 18 }, 800, 'linear'), to({ angle: side * 6 }, 800, 'linear')) },
          state: 'sway',
        }),
      ),
      text('', 'shout', { id: 'txt_freeSpins', y: -76, size: [260, 200], fontSize: 180 }),
      text('machine_free_spins', 'title', { y: 46, size: [420, 50], fontSize: 42 }),
      hint('machine_survey_hint'),
    ),
    'slot/popups/freespins/accumulatedWin.object': total(theme, 'machine_well_done', `${theme}-1`, spinsBelow('txt_freeSpins')),
  },
});
