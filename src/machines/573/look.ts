import {
  button,
  container,
  forever,
  full,
  type Look as Place,
  on,
  par,
  repeat,
  sound,
  type SourceNode,
  sprite,
  text,
  to,
  wait,
} from '../../engine/scenes/source.ts';
import { coinShower } from '../../framework/look/particles.ts';
import { halo, rays } from '../../framework/look/parts.ts';
import { pickTotal } from '../../framework/look/pick-board.ts';
import { arriving, stage } from '../../framework/look/popups.ts';
import { type Look, small, spark } from '../../machine/look/parts.ts';
import { hint, line, mainButton, present, ribbon, total } from '../../machine/look/popups.ts';
import { items, lives, roundScene, winScene } from './battle.ts';
import { startScene } from './machine.ts';
import { flyScene, steps, surpriseScene, tooltipNames } from './progress-panels.ts';

const segments = Array.from({ length: steps }, (_, i) => i);
const lit = (count: number, ms = 0) => par(...segments.map((i) => on(`segment_${i}`, to({ alpha: i < count ? 1 : 0.14 }, ms))));

/** A stalk of bamboo that grows by a joint for each icon. */
const panelOf = (panel: number): SourceNode =>
  container(
    { id: `panel_${panel}`, size: [168, 112], narrow: small },
    sprite('573/panel', { size: full }),
    sprite(`symbols/573-${panel ? 'drum' : 'bamboo'}`, { at: 'top', y: 5, size: [72, 72], narrow: { y: 4, scale: 0.86 } }),
    container(
      {
        id: `progress_bar_${panel}`,
        at: 'bottom',
        y: -11,
        size: [146, 24],
        narrow: { scale: 0.62 },
        states: {
          ...Object.fromEntries([0, ...segments.map((i) => i + 1)].map((count) => [`static_${count}`, lit(count)])),
          ...Object.fromEntries(
            segments.map((i) => [
              `step_${i + 1}`,
              [
                lit(i),
                wait(250),
                on(`segment_${i}`, par(to({ alpha: 1 }, 160), to({ scale: [2, 1] }, 420, 'spring'))),
                to({ scale: 1.08 }, 120),
                to({ scale: 1 }, 220),
              ],
            ]),
          ),
        },
      },
      sprite('ui/inset', { size: full, margin: -4 }),
      segments.map((i) => sprite('ui/progress-green', { id: `segment_${i}`, x: (i - (steps - 1) / 2) * 29, size: [28, 20], alpha: 0.14 })),
    ),
  );

const tips = [
  { words: 'machine_panel_bamboo', y: -110 },
  { words: 'machine_panel_drum', y: 20 },
];
const tip = ({ words, y }: (typeof tips)[number], i: number): SourceNode =>
  container(
    {
      id: tooltipNames[i]!,
      at: 'left',
      x: 8,
      y,
      size: [400, 84],
      hidden: true,
      states: {
        show: [
          to({ visible: true }),
          to({ scale: [0.6, 1], alpha: [0, 1] }, 260, 'spring'),
          wait(3500),
          to({ alpha: 0 }, 240),
          to({ visible: false }),
        ],
        hide: [to({ alpha: 0 }, 160), to({ visible: false })],
      },
    },
    sprite('573/panel', { size: full }),
    sprite(`symbols/573-${i ? 'drum' : 'bamboo'}`, { at: 'left', x: 14, size: [58, 58] }),
    text(words, 'body', { size: full, margin: [84, 6, 18, 8], wrap: true, fontSize: 22 }),
  );

// --- the fight ---

const blow = (who: 'panda' | 'tiger', side: number) =>
  on(who, to({ x: side * 74, angle: side * 26 }, 170, 'in'), to({ x: 0, angle: 0 }, 320, 'spring'));
const hurt = (who: 'panda' | 'tiger', side: number) => [
  wait(150),
  par(on('flash', to({ alpha: [1, 0] }, 420)), on(who, to({ x: side * 36, tint: '#ff8a8a' }, 110), to({ x: 0, tint: '#ffffff' }, 280))),
];
const falls = (who: 'panda' | 'tiger', side: number) => [
  wait(150),
  par(on('flash', to({ alpha: [1, 0] }, 420)), on(who, to({ angle: side * 100, y: 60, alpha: 0.5 }, 560, 'in'))),
  wait(300),
];

const fighters = container(
  {
    id: 'battle',
    at: 'top',
    y: 76,
    size: [620, 210],
    upright: { y: 210 },
    states: {
      cross: [sound('reel-stop-1'), par(blow('panda', 1), blow('tiger', -1))],
      panda_swing: [sound('scatter-1'), par(blow('panda', 1), hurt('tiger', 1))],
      hook_swing: [sound('scatter-1'), par(blow('tiger', -1), hurt('panda', -1))],
      hook_fall: [sound('win-3'), par(blow('panda', 1), falls('tiger', 1))],
      panda_fall: [sound('error'), par(blow('tiger', -1), falls('panda', -1))],
    },
  },
  container({ id: 'panda', x: -130, size: [180, 180] }, halo(240, '#a8ffb0', { alpha: 0.6 }), sprite('573/panda', { size: full })),
  container({ id: 'tiger', x: 130, size: [180, 180] }, halo(240, '#ffb07a', { alpha: 0.6 }), sprite('573/tiger', { size: full })),
  sprite('fx/halo', { id: 'flash', size: [360, 300], alpha: 0, blend: 'add' }),
  (['life', 'rival'] as const).map((side, s) =>
    Array.from({ length: lives }, (_, i) =>
      sprite('573/heart', {
        id: `${side}_${i}`,
        x: (s ? 1 : -1) * 280,
        y: (i - 1) * 54,
        states: {
          default: to({ alpha: 1, scale: 1 }, 160),
          disappear: [to({ scale: 1.5 }, 120), par(to({ alpha: 0.16 }, 220), to({ scale: 0.8 }, 220))],
        },
      }),
    ),
  ),
);

const results = ['#ffffff', '#7aff9a', '#ff7a6a'];
const symbol = (value: number) => ['ui/star', '573/panda', '573/tiger'][value]!;
const lantern = (item: number): SourceNode => {
  const [column, row] = [item % 6, Math.floor(item / 6)];
  const place: Place = {
    x: (column - 2.5) * 136,
    y: (row - 0.5) * 116,
    upright: { x: ((item % 4) - 1.5) * 150, y: (Math.floor(item / 4) - 1) * 134 },
  };
  const shown = (value: number) => results.map((_, i) => on(`shows_${i}`, to({ visible: i === value })));
  const open = (value: number) => [on('lantern', to({ alpha: 0.12 })), shown(value)];
  return button(
    `item_${item}`,
    { size: [126, 110], ...place, states: { dimmed: to({ tint: '#8a84a4', scale: 0.86 }, 240) } },
    container(
      {
        id: 'win_item',
        states: Object.fromEntries(
          results.flatMap((_, value) => [
            [`win_${value}`, [sound('coin'), to({ scale: 0.7 }, 90), open(value), to({ scale: 1 }, 300, 'spring')]],
            [`win_${value}_static`, open(value)],
          ]),
        ),
      },
      sprite('573/lantern', {
        id: 'lantern',
        size: [108, 108],
        states: {
          sway: [
            wait(item * 130),
            forever(to({ angle: 5 }, 500, 'linear'), to({ angle: -5 }, 1000, 'linear'), to({ angle: 0 }, 500, 'linear')),
          ],
        },
        state: 'sway',
      }),
      results.map((tint, value) =>
        container(
          { id: `shows_${value}`, hidden: true },
          halo(130, tint, { alpha: 0.8 }),
          sprite(symbol(value), { y: -8, size: [74, 74] }),
        ),
      ),
    ),
    text('', 'amount', { id: 'value', at: 'bottom', size: [124, 34], fontSize: 28 }),
  );
};

const battle = (): SourceNode => {
  const { show, hide } = arriving('battle', 'board', 'sum');
  return container(
    { states: { show: [to({ alpha: [0, 1] }, 140), on('game', show!)], hide: par(on('game', hide!), to({ alpha: 0 }, 200)) } },
    stage('blue'),
    container(
      { id: 'game' },
      ribbon('machine_battle', { at: 'top', y: 4, size: [640, 80], upright: { y: 110 } }),
      container({ id: 'fireworks', states: { win: [sound('big-win'), to({ visible: true })] }, hidden: true }, coinShower(40)),
      fighters,
      container(
        { id: 'board', y: 86, upright: { y: 130 } },
        Array.from({ length: items }, (_, item) => lantern(item)),
      ),
      text('machine_light_lantern', 'title', {
        id: 'intro',
        y: -54,
        upright: { y: -80 },
        size: [640, 40],
        fontSize: 30,
        states: { show: [to({ alpha: 1 }), forever(to({ scale: 1.06 }, 500), to({ scale: 1 }, 500))], default: to({ alpha: 0 }, 160) },
      }),
      pickTotal('machine_total_win', { id: 'sum', at: 'bottom', y: -6, upright: { y: -70 } }),
    ),
  );
};

export const look: Look = (theme) => ({
  around: { left: [0, 1].map(panelOf), reels: tips.map(tip) },
  scenes: {
    [flyScene]: spark('#a8ff6a'),
    [surpriseScene]: container(
      {
        states: {
          anim: [
            sound('win-3'),
            to({ alpha: [0, 1] }, 140),
            on('gift', to({ scale: [0, 1] }, 420, 'spring')),
            repeat(3, on('gift', to({ angle: -7 }, 70), to({ angle: 7 }, 70))),
            on('gift', to({ scale: 2.2, alpha: 0 }, 300, 'in')),
          ],
        },
      },
      stage('red'),
      container(
        { id: 'gift', size: [300, 300] },
        rays(760, '#ffe46a', { alpha: 0.6 }),
        sprite('ui/gift', { size: [260, 260] }),
        text('machine_surprise', 'shout', { y: 190, size: [700, 110], fontSize: 90 }),
      ),
    ),
    [startScene]: present(
      theme,
      'machine_congratulations',
      mainButton('btn_start'),
      line('machine_you_won'),
      text('', 'shout', { id: 'txt_freeSpins', x: -120, y: -40, size: [240, 190], fontSize: 160 }),
      container(
        {
          id: 'icons',
          x: 130,
          y: -36,
          size: [150, 150],
          states: Object.fromEntries(
            ['panda', 'tiger'].map((_, i) => [`state_${i}`, [0, 1].map((j) => on(`mask_${j}`, to({ visible: i === j })))]),
          ),
        },
        halo(250, '#ffe46a'),
        ['panda', 'tiger'].map((who, i) => sprite(`symbols/573-mask-${who}`, { id: `mask_${i}`, hidden: i > 0, size: full })),
      ),
      line('machine_free_spins', { at: 'bottom', y: -64, fontSize: 46, size: ['100%', 54] }),
      hint('machine_mask_hint'),
    ),
    [roundScene]: battle(),
    [winScene]: total(theme, 'machine_well_done', `${theme}-1`),
  },
});
