import {
  button,
  container,
  forever,
  full,
  on,
  par,
  row,
  sound,
  type SourceNode,
  sprite,
  text,
  to,
  visible,
  wait,
} from '../../engine/scenes/source.ts';
import { halo, rays } from '../../framework/look/parts.ts';
import { pickTotal } from '../../framework/look/pick-board.ts';
import { arriving, gameArriving } from '../../framework/look/popups.ts';
import { jackpotScene } from '../../machine/kit/jackpots.look.ts';
import type { Look } from '../../machine/look/parts.ts';
import { line, mainButton, present, ribbon, shareOption, total } from '../../machine/look/popups.ts';
import { worldStage } from '../../machine/look/world.ts';
import { range } from '../../runtime/numbers.ts';
import { blastCount, rockCount, scenes } from './blasting.ts';
import { promoPopup, promoWinType, tiers } from './machine.ts';
import { wildTypes } from './wild-types.ts';

const rocks = range(rockCount);

const shownAs = (state: string, more = to({})) => [
  visible('rock', false),
  visible('charge', false),
  on('value', to({ alpha: 1 })),
  on('coins', to({ alpha: 1 })),
  state === 'open' ? [] : more,
];

/** `lit`: the fuse burns. Where the rock was, there are coins. */
const rock = (theme: string, item: number): SourceNode =>
  button(
    `item_${item}`,
    {
      size: [216, 226],
      x: (item - 2) * 226,
      y: item % 2 ? 34 : 84,
      narrow: { x: (item - 2) * 186, scale: 0.84 },
      upright: { x: item < 3 ? (item - 1) * 226 : (item - 3.5) * 226, y: item < 3 ? 20 : 270 },
      states: {
        lit: on('charge', to({ scale: 1.25 }, 160, 'spring')),
        open: shownAs('open'),
        win: [
          par(
            on('blast', to({ alpha: [1, 0], scale: [0.4, 1.7] }, 620)),
            shownAs('win'),
            on('value', to({ scale: [0, 1] }, 420, 'spring')),
            on('coins', to({ scale: [0.3, 1] }, 420, 'spring')),
          ),
          wait(400),
        ],
        dim_win: [shownAs('dim'), to({ alpha: 0.55, scale: 0.86 }, 260)],
      },
    },
    sprite('ui/coins-2', { id: 'coins', y: 18, size: [196, 154], alpha: 0 }),
    sprite(`${theme}/rock`, { id: 'rock', size: [208, 208] }),
    sprite(`${theme}/charge`, {
      id: 'charge',
      x: 46,
      y: 56,
      size: [108, 108],
      states: { hiss: [wait(item * 130), forever(to({ angle: -6 }, 90), to({ angle: 6 }, 90))] },
      state: 'hiss',
    }),
    text('', 'amount', { id: 'value', y: 70, size: [210, 62], fontSize: 50, alpha: 0 }),
    sprite(`${theme}/blast`, { id: 'blast', size: [260, 260], alpha: 0 }),
  );

const second = (number: number) => [
  on(
    `second_${number}`,
    to({ visible: true }),
    par(to({ scale: [1.7, 1] }, 240, 'spring'), to({ alpha: [0, 1] }, 90)),
    wait(270),
    to({ alpha: 0 }, 90),
    to({ visible: false }),
  ),
];

/** Three, two, one. */
const timer = container(
  {
    id: 'timer',
    y: -120,
    size: [190, 190],
    upright: { y: -150 },
    states: { timer: [to({ visible: true }), second(3), second(2), second(1)] },
  },
  [3, 2, 1].map((number) =>
    container({ id: `second_${number}`, hidden: true }, halo(270, '#ff6a2a'), text(`${number}`, 'shout', { size: full, fontSize: 190 })),
  ),
);

/** The quarry lies in the dark. When a charge goes off, its light falls on the rock that it stands at. */
const shadow = container(
  {
    id: 'shadow',
    states: {
      default: par(...rocks.map((item) => on(`light_${item}`, to({ alpha: 0 }, 260)))),
      ...Object.fromEntries(rocks.map((item) => [`win${item}`, on(`light_${item}`, to({ alpha: 1 }, 60))])),
    },
  },
  rocks.map((item) =>
    container(
      {
        id: `light_${item}`,
        alpha: 0,
        x: (item - 2) * 226,
        y: 60,
        size: [0, 0],
        upright: { x: item < 3 ? (item - 1) * 226 : (item - 3.5) * 226, y: item < 3 ? 20 : 270 },
      },
      halo(620, '#ffb040', { blend: 'add' }),
      rays(760, '#ffe08a', { blend: 'add', turnMs: 6000 }),
    ),
  ),
);

const round = (theme: string): SourceNode =>
  container(
    { states: gameArriving('ribbon', 'rocks', 'sum') },
    worldStage(theme, '#9a6a70', '#ff9a4a'),
    container(
      { id: 'game' },
      ribbon('machine_place_charges', { at: 'middle', y: -282, size: [800, 84], upright: { y: -400, scale: 0.88 } }),
      shadow,
      container(
        { id: 'rocks' },
        rocks.map((item) => rock(theme, item)),
      ),
      timer,
      pickTotal('machine_total_win', { id: 'sum', y: 286, upright: { y: 450 } }),
    ),
  );

/** The round is announced on a blast that is a scene of its own. */
const start = (theme: string): SourceNode =>
  container(
    { size: [640, 460], fit: 0.92, states: arriving('ribbon', 'content') },
    container({ id: 'holder' }),
    container(
      { id: 'content' },
      row(
        { y: -20, gap: 8, size: ['own', 200] },
        Array.from({ length: blastCount }, () => sprite(`${theme}/charge`, { size: [170, 170] })),
      ),
      line('machine_three_charges', { at: 'middle', y: 112, fontSize: 40, size: [700, 50] }),
    ),
    ribbon('machine_bonus_round'),
    mainButton('btn_start'),
  );
const background = (theme: string): SourceNode =>
  container(
    {
      states: {
        show: [sound('win-2'), par(to({ scale: [0.4, 1] }, 420, 'spring'), to({ alpha: [0, 1] }, 120))],
        hide: to({ alpha: 0 }, 160),
      },
    },
    rays(1300, '#ff9a4a', { alpha: 0.5, turnMs: 16_000 }),
    sprite(`${theme}/blast`, { size: [860, 720] }),
  );

/** The number of spins, and the symbols that turn wild for them: all may, the others stay dark. */
const seriesStart = (theme: string): SourceNode =>
  present(
    theme,
    'machine_congratulations',
    mainButton('btn_start'),
    text('', 'shout', { id: 'txt_freeSpins', x: -178, y: -26, size: [210, 200], fontSize: 176 }),
    text('machine_free_spins', 'title', { x: -178, y: 104, size: [230, 50], fontSize: 40 }),
    text('machine_turn_wild', 'title', { x: 110, y: 104, size: [340, 50], fontSize: 40 }),
    row(
      { x: 110, y: -24, gap: 2, size: ['own', 128] },
      wildTypes.map((icon) =>
        container(
          {
            id: `wild_type_${icon}`,
            size: [124, 124],
            states: { on: to({ tint: '#ffffff', scale: 1 }), off: to({ tint: '#4a3a50', scale: 0.8 }) },
          },
          sprite(`symbols/${theme}-wild-${icon}`, { size: full }),
        ),
      ),
    ),
  );

const names = Object.keys(tiers);
const party = (tier: string, stone: string): SourceNode =>
  jackpotScene(
    tier,
    names,
    [tier],
    [-1, 1].map((side) =>
      sprite(`symbols/${stone}`, {
        x: side * 330,
        y: -210,
        scale: 1.7,
        states: { sway: forever(to({ angle: side * 14 }, 700, 'linear'), to({ angle: side * -4 }, 700, 'linear')) },
        state: 'sway',
        upright: { x: side * 240 },
      }),
    ),
  );

export const look: Look = (theme) => ({
  scenes: {
    [scenes.start]: start(theme),
    [scenes.background]: background(theme),
    [scenes.round]: round(theme),
    [scenes.win]: total(theme, 'machine_well_done', `${theme}-charge`, shareOption),
    'slot/popups/freespins/start@.object': seriesStart(theme),
    [promoPopup.major]: party('major', 'sapphire'),
    [promoPopup.grand(promoWinType)]: party('grand', 'ruby'),
  },
});
