/*
 * Builds the scenes of the tiger round: a main scene with two boards, and two popups. The first
 * board has a wheel, three paws that light up and a growing total; the second has the tigers to
 * choose from, the lianas they may hide on, and a run button. The second board starts hidden, and
 * the game_play state of game_parts trades one for the other. Everything is driven from outside
 * through ids and state names, and the counts of sectors, tigers and lines come from tigers.ts, so
 * the layout and the logic agree on how many nodes exist.
 */
import {
  button,
  container,
  forever,
  full,
  looks,
  on,
  par,
  repeat,
  row,
  scene,
  sound,
  type SourceNode,
  speaker,
  sprite,
  text,
  to,
  wait,
} from '../../../engine/scenes/source.ts';
import { captionButton } from '../../../framework/look/buttons.ts';
import { coinShower } from '../../../framework/look/particles.ts';
import { cover, floating, halo, rays } from '../../../framework/look/parts.ts';
import { range } from '../../../runtime/numbers.ts';
import { spinButton } from '../../games/wheels/look.ts';
import { beams, moment } from '../../look/moment.ts';
import { soundState } from '../../look/parts.ts';
import { heading, roundStage } from '../look.ts';
import { lines, sectors, tigers } from './tigers.ts';

/**
 * Prefix of the round's own pictures and sounds and of all three scene paths; shared art such as
 * ui/panel-gold stands outside it.
 */
const assets = 'RoundTigers';
/**
 * Makes an effect layer that is invisible at rest. Playing anim fades it in while it grows from
 * 0.4 to 1.2, then holds it for half a second; it does not fade out by itself, so the default
 * state has to be set afterwards to clear it. It takes no touches, because it lies over the total
 * panel.
 */
const brief = (id: string, ...children: SourceNode[]) =>
  container(
    {
      id,
      acceptTouch: false,
      alpha: 0,
      states: { default: to({ alpha: 0 }, 160), anim: [to({ alpha: [0, 1], scale: [0.4, 1.2] }, 320), wait(500)] },
    },
    ...children,
  );

/** Lying it stands over the board of its round. */
const title = (x: number) =>
  heading('round_tigers', {
    x,
    y: 4,
    narrow: x > 0 ? { y: 120 } : { y: 24, scale: 1.4 },
    size: [720, 66],
    fontSize: 50,
    upright: { x: 0, y: 60, size: [680, 80] },
  });

/**
 * Each sector sits in a holder of no size that is turned by its share of the circle: with eight
 * sectors, number 3 would stand at 135 degrees. The sector is 282 high and moved up by 141, half
 * of that, so its lower end meets the centre of the disc; change the height and the offset
 * together. The rim, the tiger and the pointer are placed beside wheel_disc and not inside it, so
 * they stay still when the disc turns.
 */
const wheel = container(
  { id: 'wheel', size: [600, 600], x: -250, scale: 0.92, narrow: { x: -280, y: 20, scale: 1.12 }, upright: { x: 0, y: -120, scale: 1.04 } },
  container(
    { id: 'wheel_disc', size: full },
    range(sectors).map((i) =>
      container(
        { angle: (360 * i) / sectors, size: [0, 0] },
        container(
          {
            id: `item_${i}`,
            size: [216, 282],
            y: -141,
            states: { anim: [repeat(3, to({ brightness: 1.9 }, 110), to({ brightness: 1 }, 150))] },
          },
          sprite(`${assets}/sector-${['amber', 'jade', 'ruby', 'night'][i % 4]}`, { size: full }),
          text('', 'label', { id: 'item_txt', y: -58, size: [130, 80], fontSize: 66 }),
        ),
      ),
    ),
  ),
  sprite(`${assets}/rim`, { size: full }),
  sprite(`${assets}/tiger-0`, { size: [190, 190] }),
  sprite(`${assets}/pointer`, { id: 'wheel_pointer', at: 'top', y: -56, size: [80, 110], pivot: 'top' }),
);

/**
 * The wheel's board. The paws start in the off state, grey and dark; on restores the colour at
 * once and then lets the paw spring back from 1.6 times its size. There are three, to match the
 * three turns of the wheel that the round gives, so paw_0 to paw_2 stand for the progress. The
 * effects particle_anim and txt_anim lie in the same panel as txt_amount, so they move with it in
 * both layouts. The completed state is a short pulse of the whole board.
 */
const firstRound = container(
  { id: 'first_round', states: { completed: [sound('level-up'), to({ scale: 1.04 }, 200), to({ scale: 1 }, 240)] } },
  title(370),
  wheel,
  container(
    { x: 370, y: 0, size: [420, 470], upright: { x: 0, at: 'bottom', y: -70, size: [620, 430] } },
    row(
      { at: 'top', gap: 18 },
      [0, 1, 2].map((paw) =>
        container(
          {
            id: `paw_${paw}`,
            size: [84, 84],
            states: {
              off: to({ brightness: 0.45, saturation: 0 }),
              on: [to({ brightness: 1, saturation: 1 }), to({ scale: [1.6, 1] }, 360, 'spring')],
            },
            state: 'off',
          },
          sprite(`${assets}/paw`, { size: full }),
        ),
      ),
    ),
    container(
      { y: -8, size: [400, 150] },
      sprite('ui/panel-gold', { size: full }),
      text('round_total', 'label-small', { at: 'top', y: 18, size: [300, 28], fontSize: 22 }),
      text('0', 'label', { id: 'txt_amount', y: 20, size: [340, 84], fontSize: 78 }),
      brief('particle_anim', halo(520, '#ffe46a')),
      brief('txt_anim', sprite('fx/glint', { size: [160, 160], x: 130, y: -40 }), sprite('fx/glint', { size: [120, 120], x: -140, y: 30 })),
    ),
    spinButton('btn_spin', { at: 'bottom', y: -10 }),
  ),
);

/**
 * One tiger to choose. The offset (i - 1.5) centres four of them: y -219, -73, 73 and 219 lying,
 * and a row from x -246 to 246 upright, so another number of tigers would sit off centre. Touch is
 * off at first and must be switched on when choosing begins. In the up state each waits i * 140 ms
 * before it starts to pulse, which makes the pulses run along the line; static marks the chosen
 * one, larger, and dimmed the others.
 */
const tiger = (i: number): SourceNode =>
  button(
    `your_tiger_item_${i}`,
    {
      size: [136, 136],
      touchable: false,
      y: (i - 1.5) * 146,
      narrow: { y: (i - 1.5) * 178, scale: 1.16 },
      upright: { x: (i - 1.5) * 164, y: 0 },
      states: {
        up: [to({ brightness: 1, alpha: 1 }), wait(i * 140), forever(to({ scale: 1.08 }, 380), to({ scale: 1 }, 380), wait(500))],
        static: [to({ brightness: 1, alpha: 1, scale: 1.22 }, 260, 'spring')],
        dimmed: to({ brightness: 0.4, scale: 0.86 }, 260),
      },
    },
    sprite(`${assets}/tiger-${i}`, { size: full }),
  );

/** A liana with a multiplier at its end; who hides on it shows when a tiger stops there. */
const line = (i: number): SourceNode =>
  container(
    {
      id: `line_item_${i}`,
      size: [390, 96],
      x: (i % 2 ? 1 : -1) * 206,
      y: (Math.floor(i / 2) - 1.5) * 110,
      narrow: { y: (Math.floor(i / 2) - 1.5) * 172, scale: 1.04 },
      upright: { x: (i % 2 ? 1 : -1) * 172, scale: 0.84, y: (Math.floor(i / 2) - 1.5) * 112 },
      states: {
        default: [to({ brightness: 1, saturation: 1 }), on('shine', to({ alpha: 0 }, 90))],
        show: [sound(`${assets}/tick`), to({ brightness: 1, saturation: 1 }), on('shine', to({ alpha: 0.95 }, 60))],
        dimmed: [on('shine', to({ alpha: 0 })), to({ brightness: 0.55, saturation: 0.5 }, 260)],
      },
    },
    sprite(`${assets}/liana`, { size: full }),
    halo(460, '#ffe46a', { id: 'shine', size: [460, 170], alpha: 0, blend: 'add' }),
    text('', 'amount', { id: 'activeLineMultiplier', at: 'right', x: -24, size: [96, 62], fontSize: 52 }),
    looks(
      {
        id: 'hidden_tiger',
        at: 'left',
        x: 12,
        size: [92, 92],
        alpha: 0,
        states: { show: [to({ alpha: 1 }), to({ scale: [0.2, 1] }, 340, 'spring')] },
      },
      Object.fromEntries(range(tigers).map((j) => [`tiger_${j}`, sprite(`${assets}/tiger-${j}`, { size: full })])),
    ),
    container(
      {
        id: 'selection_animation',
        alpha: 0,
        states: { anim: repeat(3, to({ alpha: 1, scale: 1.06 }, 130), to({ alpha: 0.3, scale: 1 }, 160)), hide: to({ alpha: 0 }, 120) },
      },
      sprite(`${assets}/selection`, { id: 'rt_selection', size: full }),
    ),
  );

const secondRound = container(
  { id: 'second_round', hidden: true },
  title(0),
  container(
    {
      id: 'chooseTiger',
      x: -520,
      y: 24,
      size: [180, 600],
      narrow: { x: -534, y: 40 },
      upright: { x: 0, y: -400, size: [690, 170] },
      states: { show: [par(to({ alpha: [0, 1] }, 200), to({ scale: [0.4, 1] }, 460, 'spring'))], static: to({ alpha: 1, scale: 1 }) },
    },
    range(tigers).map(tiger),
  ),
  container(
    {
      id: 'multipliers',
      x: -16,
      y: 26,
      narrow: { x: -10, y: 40 },
      upright: { x: 0, y: 0 },
      states: { show: to({ alpha: [0, 1], y: [-60, 0] }, 460), static: to({ alpha: 1, y: 0 }), dimmed: to({ brightness: 0.85 }, 200) },
    },
    range(lines).map(line),
  ),
  container(
    {
      x: 520,
      y: 10,
      size: [200, 420],
      narrow: { x: 526, y: 30, size: [200, 560] },
      upright: { x: 0, at: 'bottom', y: -70, size: [620, 260] },
    },
    container(
      {
        id: 'total',
        at: 'top',
        size: [220, 130],
        upright: { size: [420, 110] },
        states: {
          default: to({ scale: 1, brightness: 1 }, 120),
          anim: [to({ scale: 1.06 }, 130), to({ scale: 1 }, 160)],
          win_anim: [repeat(2, to({ scale: 1.2, brightness: 1.35 }, 150), to({ scale: 1, brightness: 1 }, 200))],
        },
      },
      sprite('ui/panel-gold', { size: full }),
      text('round_total', 'label-small', { at: 'top', y: 12, size: [180, 28], fontSize: 23 }),
      text('0', 'label', { id: 'txt_total', y: 16, size: [190, 66], fontSize: 58 }),
    ),
    spinButton('btn_run', { at: 'bottom', y: -20, size: [210, 96], upright: { y: 0, scale: 1.3 } }),
  ),
  container(
    {
      id: 'mega',
      acceptTouch: false,
      alpha: 0,
      size: [500, 160],
      states: { show: [sound('big-win'), to({ alpha: 1, scale: [0.2, 1.1] }, 420, 'spring'), wait(800), to({ alpha: 0 }, 220)] },
    },
    rays(700, '#ffd84a'),
    text('round_mega', 'shout', { size: full, fontSize: 110 }),
  ),
);

/**
 * Wraps the given children in a scene of its own with a continue button, btn_backToGame. The cover
 * stands outside the popup node and so does not fade with it. In show the whole popup fades in,
 * but just the body springs from half size, which keeps the beams behind it from growing too. The
 * popup starts at alpha 0, so it must be sent to show after loading, and to default to fade away.
 */
const popup = (path: string, ...children: SourceNode[]) =>
  scene(
    `${assets}/${path}.object`,
    container(
      {},
      cover('#04140c'),
      container(
        {
          id: 'popup',
          alpha: 0,
          states: {
            show: [sound('popup-open'), par(to({ alpha: [0, 1] }, 160), on('body', to({ scale: [0.5, 1] }, 420, 'spring')))],
            default: to({ alpha: 0 }, 180),
          },
        },
        beams('#ffb84a'),
        container({ id: 'body', ...moment.page }, children, captionButton('btn_backToGame', 'bonus_continue', moment.button)),
      ),
    ),
  );

/**
 * Entering game_play fades the boards across each other: the second is made visible before it
 * fades in, and the first is hidden after it has faded out. Keys such as tiger_2 in tiger_medals
 * match those of hidden_tiger, so one index picks the picture in both. In the popups, upright is
 * spread again by hand because a nested object replaces the one from moment whole; without that,
 * its other upright values would be lost. The four tigers of start-game-play stand in a row lying,
 * and two by two upright.
 */
export default [
  scene(
    `${assets}/scene@.object`,
    roundStage(
      {
        assets,
        opens: ['wheel'],
        isShared: true,
        // The player's own tiger.
        inEnd: looks(
          { id: 'tiger_medals', ...moment.hero },
          Object.fromEntries(range(tigers).map((i) => [`tiger_${i}`, sprite(`${assets}/tiger-${i}`, { size: full, ...floating(12) })])),
        ),
        hero: `${assets}/tiger-0`,
        tint: '#ffb84a',
        ribbon: 'red',
      },
      speaker('sound_bg_second', `${assets}/chase`, { loop: true, category: 'music' }),
      speaker('increasing_win_sound', `${assets}/grows`),
      soundState('choose_tiger_hit', `${assets}/roar`),
      soundState('sound_win', `${assets}/roar`),
      soundState('sound_step', `${assets}/step`),
      container(
        {
          id: 'game_parts',
          states: {
            game_play: par(
              on('second_round', to({ visible: true }), to({ alpha: [0, 1] }, 260)),
              on('first_round', to({ alpha: 0 }, 220), to({ visible: false })),
            ),
          },
        },
        firstRound,
        secondRound,
      ),
    ),
  ),
  popup(
    'result',
    container(moment.hero, sprite(`${assets}/paw`, { size: [240, 240] })),
    coinShower(10),
    text('round_first_won', 'shout', { ...moment.title, y: 20, upright: { ...moment.title.upright, y: 80 } }),
    text('0', 'amount', { id: 'txt_totalWin', ...moment.amount, upright: { ...moment.amount.upright, y: 340 } }),
  ),
  popup(
    'start-game-play',
    container(
      moment.hero,
      range(tigers).map((i) =>
        sprite(`${assets}/tiger-${i}`, {
          x: (i - 1.5) * 180,
          size: [170, 170],
          upright: { x: i % 2 ? 76 : -76, y: i < 2 ? -76 : 76, scale: 0.86 },
        }),
      ),
    ),
    text('round_choose_tiger', 'shout', { ...moment.title, y: 10, upright: { ...moment.title.upright, y: 90 } }),
    text('round_tigers_hint', 'body', { ...moment.hint, y: 110, size: [660, 110], upright: { ...moment.hint.upright, size: [450, 130] } }),
  ),
];
