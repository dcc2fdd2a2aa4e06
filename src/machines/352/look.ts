import {
  type Child,
  container,
  fill,
  forever,
  full,
  holder,
  type Look as Place,
  on,
  par,
  sound,
  type SourceNode,
  sprite,
  type States,
  text,
  to,
  visible,
  wait,
} from '../../engine/scenes/source.ts';
import { halo, rays } from '../../framework/look/parts.ts';
import { flash, burst, sparks } from '../../machine/look/light.ts';
import { type Look, spark } from '../../machine/look/parts.ts';
import { hint, line, mainButton, pair, present } from '../../machine/look/popups.ts';
import { range } from '../../runtime/numbers.ts';
import { ballScene, checkpoints, flyScene, inTube, popScene, splashScene, startPopup, top } from './ball-progress.ts';

const positions = range(top + 1);

/** From the lowest to the highest: upwards, on an upright screen from the left to the right. */
const placeOf = (position: number): Place => ({
  x: -52,
  y: 110 - 28 * position,
  size: [44, 44],
  narrow: { x: -28 },
  upright: { x: -260 + 71 * position, y: 0, size: [70, 44] },
});

const water = (position: number, id: string): SourceNode =>
  container(
    { ...placeOf(position), id, alpha: 0 },
    sprite('fx/halo', { size: ['150%', '150%'], tint: '#ffe46a', blend: 'add' }),
    fill('#ffd84a', { margin: 9, alpha: 0.75 }),
  );

const light = (position: number) => on(`water_${position}`, to({ alpha: [0, 1] }, 300));
const empty = (of: readonly number[], ms = 0) => par(...of.map((position) => on(`water_${position}`, to({ alpha: 0 }, ms))));

/** Part of the bar, with a state for each position that the ball reaches in it. */
const bar = (id: string, of: readonly number[], more: States = {}): SourceNode =>
  container(
    { id, states: { default: empty(of), ...Object.fromEntries(of.map((position) => [`anim_${position}_win`, light(position)])), ...more } },
    of.map((position) => water(position, `water_${position}`)),
  );

const bubble = (position: number): SourceNode =>
  container(
    {
      id: `bubble_${position}`,
      ...placeOf(position),
      alpha: 0.6,
      states: { default: to({ alpha: 0.6, scale: 1 }, 200), show: par(to({ alpha: 1 }, 100), to({ scale: [0.6, 1] }, 300, 'spring')) },
    },
    position < inTube
      ? sprite('352/bubble', { size: [20, 20], upright: { size: [28, 28] } })
      : sprite('352/bubble', { size: [28, 28], upright: { size: [40, 40] } }),
    container({ id: `pin_${position}`, size: [0, 0] }),
  );

/** What a checkpoint pays. The two jackpots are red and golden. Upright, they stand above and below the bar by turns, so that they can be read. */
const checkpoint = (i: number): SourceNode => {
  const rank = i - checkpoints.length + 2;
  const { y = 0, upright } = placeOf(i + inTube);
  return container(
    {
      id: `checkpoint_${i}`,
      x: 26,
      y,
      size: [106, 27],
      narrow: { x: 22, size: [58, 27] },
      upright: { x: Math.min(upright!.x!, 286), y: i % 2 ? -43 : 43, size: [118, 36] },
      states: {
        win_static: to({ scale: 1 }),
        twink: [sound('coin', 0.5), par(to({ scale: [1.35, 1] }, 360, 'spring'), on(`lit_${i}`, to({ alpha: [1, 0] }, 500)))],
      },
    },
    sprite(rank === 1 ? 'ui/meter-red' : rank === 0 ? 'ui/meter-purple' : 'ui/inset', { size: full }),
    text('', 'amount', { id: 'value', size: full, margin: [4, 0, 4, 2], fontSize: 31 }),
    sprite('fx/halo', { id: `lit_${i}`, size: ['160%', '260%'], alpha: 0, blend: 'add' }),
  );
};

/** Says how it goes, once the ball has come down. */
const tips = ['machine_ball_tip_0', 'machine_ball_tip_1'];
const tooltip = container(
  {
    id: 'feature_tooltip',
    at: 'left',
    x: 10,
    size: [430, 104],
    hidden: true,
    states: {
      ...Object.fromEntries(
        tips.map((_, i) => [
          `show_${i}`,
          [
            to({ visible: true }),
            tips.map((_, j) => visible(`tip_${j}`, i === j)),
            to({ scale: [0.7, 1], alpha: [0, 1] }, 240, 'spring'),
            wait(1300),
          ],
        ]),
      ),
      show_2: [to({ alpha: 0 }, 200), to({ visible: false })],
    },
  },
  sprite('352/panel', { size: full }),
  sprite('352/ball', { at: 'left', x: 16, size: [70, 70] }),
  tips.map((words, i) => text(words, 'body', { id: `tip_${i}`, size: full, margin: [96, 8, 20, 10], wrap: true, fontSize: 24 })),
);

const bars = container(
  { size: [172, 280], narrow: { size: [110, 280] }, upright: { size: [696, 130] } },
  sprite('352/panel', { size: full }),
  sprite('ui/inset', { x: -52, size: [54, 264], narrow: { x: -28 }, upright: { x: 0, y: 0, size: [676, 50] } }),
  sprite('fx/halo', {
    id: 'shine_bar',
    size: ['170%', '130%'],
    tint: '#ff8af0',
    alpha: 0,
    blend: 'add',
    states: { default: to({ alpha: 0 }, 300), fs: [to({ alpha: 0.9 }, 300), forever(to({ alpha: 0.45 }, 700), to({ alpha: 0.9 }, 700))] },
  }),
  bar('tube_bar', positions.slice(0, inTube)),
  bar('main_bar', positions.slice(inTube), {
    static: par(...positions.slice(inTube).map((position) => on(`water_${position}`, to({ alpha: 1 })))),
    anim_8_lose: empty(positions.slice(inTube), 700),
  }),
  positions.map(bubble),
  container({ id: 'pin_rest', x: -52, y: 126, size: [0, 0], narrow: { x: -28 }, upright: { x: -318, y: 0 } }),
  checkpoints.map((_, i) => checkpoint(i)),
  holder('ball_holder'),
);

/** How far the coins leap when a checkpoint pays. */
const leaps = [
  [-96, -44],
  [-52, -84],
  [0, -104],
  [52, -84],
  [96, -44],
] as const;
const splash = container(
  {
    size: [0, 0],
    states: {
      show: par(
        ...leaps.map(([x, y], i) =>
          on(
            `coin_${i}`,
            to({ alpha: 1 }),
            par([to({ y: [0, y] }, 260), to({ y: y + 130 }, 340, 'in')], to({ x: [0, x] }, 600, 'linear')),
            to({ alpha: 0 }, 90),
          ),
        ),
      ),
    },
  },
  leaps.map((_, i) => sprite('ui/coin', { id: `coin_${i}`, size: [38, 38], alpha: 0 })),
);

/** What flies off the ball, and falls. */
const spray = (id: string, picture: string, size: number, reach: number): SourceNode =>
  container(
    {
      id,
      size: [0, 0],
      states: {
        default: par(...leaps.map((_, i) => on(`${id}_${i}`, to({ alpha: 0 })))),
        show: par(
          ...leaps.map(([x, y], i) =>
            on(
              `${id}_${i}`,
              to({ alpha: 1 }),
              par([to({ y: [0, y * reach] }, 240), to({ y: 40 }, 320, 'in')], to({ x: [0, x * reach] }, 560, 'linear')),
              to({ alpha: 0 }, 90),
            ),
          ),
        ),
      },
    },
    leaps.map((_, i) => sprite(picture, { id: `${id}_${i}`, size: [size, size], alpha: 0 })),
  );

const sway = { states: { sway: forever(to({ y: -3, angle: -4 }, 900, 'linear'), to({ y: 3, angle: 4 }, 900, 'linear')) }, state: 'sway' };
const scenes = (words: Child): Record<string, SourceNode> => ({
  [ballScene]: container(
    {
      states: {
        default: par(to({ scale: 1 }, 200), on('light', to({ alpha: 0 }, 500))),
        win: [sound('win-2'), par(to({ scale: 1.5 }, 260, 'spring'), on('light', to({ alpha: [0, 1] }, 200))), wait(300)],
      },
    },
    spray('star_effect', 'ui/star', 34, 1),
    spray('water_splash', '352/bubble', 18, 0.5),
    halo(110, '#ffe46a', { id: 'light', alpha: 0, blend: 'add' }),
    container({ size: [58, 58], ...sway }, sprite('352/ball', { size: full })),
  ),
  [popScene]: container(
    { states: { show: par([to({ scale: [0.6, 1.25] }, 180), on('bubble', to({ alpha: 0 }, 80))], burst(110, 380)) } },
    sprite('352/bubble', { id: 'bubble', size: full }),
    flash('#a0f0ff'),
    sparks,
  ),
  [splashScene]: splash,
  [flyScene]: spark('#ffe46a', words),
});

export const look: Look = (theme) => ({
  around: { left: bars, reels: tooltip },
  scenes: {
    ...scenes(text('', 'shout', { id: 'value', size: [200, 80], fontSize: 56 })),
    [startPopup]: present(
      theme,
      'machine_ball_title',
      mainButton('btn_start'),
      pair(`${theme}-2`, { x: 226, y: -20 }),
      rays(420, '#fff6b8', { y: -30, alpha: 0.7 }),
      sprite('352/ball', { y: -34, scale: 2 }),
      line('machine_ball_win', { fontSize: 32 }),
      hint('machine_ball_hint'),
    ),
  },
});
