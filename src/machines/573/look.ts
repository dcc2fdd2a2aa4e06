import { container, full, on, par, repeat, sound, type SourceNode, sprite, text, to, visible, wait } from '../../engine/scenes/source.ts';
import { halo, rays } from '../../framework/look/parts.ts';
import { type Look, small, spark } from '../../machine/look/parts.ts';
import { hint, line, mainButton, present } from '../../machine/look/popups.ts';
import { worldStage } from '../../machine/look/world.ts';
import { coreScenes } from '../../machine/presentation.ts';
import { range } from '../../runtime/numbers.ts';
import { startScene } from './machine.ts';
import { flyScene, steps, surpriseScene, tooltipNames } from './progress-panels.ts';
import { wildDances } from './wild-dance.ts';

const segments = range(steps);
const unlit = 0.3;
const lit = (count: number, ms = 0) => par(...segments.map((i) => on(`segment_${i}`, to({ alpha: i < count ? 1 : unlit }, ms))));

/** A stalk of bamboo that grows by a joint for each icon. */
const panelOf = (panel: number): SourceNode =>
  container(
    { id: `panel_${panel}`, size: [168, 112], narrow: small, upright: { size: [270, 118] } },
    sprite('573/panel', { size: full }),
    sprite(`symbols/573-${panel ? 'drum' : 'bamboo'}`, {
      at: 'top',
      y: 5,
      size: [72, 72],
      narrow: { y: 4, scale: 0.86 },
      upright: { at: 'left', x: 16, y: 0, scale: 1.15 },
    }),
    container(
      {
        id: `progress_bar_${panel}`,
        at: 'bottom',
        y: -11,
        size: [146, 24],
        narrow: { scale: 0.62 },
        upright: { at: 'right', x: -18, y: 0, scale: 1 },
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
      segments.map((i) => sprite('ui/progress-green', { id: `segment_${i}`, x: (i - (steps - 1) / 2) * 29, size: [28, 20], alpha: unlit })),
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

export const look: Look = (theme, machine) => ({
  around: { left: [0, 1].map(panelOf), reels: tips.map(tip) },
  scenes: {
    [coreScenes.icons]: container({}, wildDances(machine)),
    [flyScene]: spark('#a8ff6a'),
    [surpriseScene]: container(
      {
        states: {
          anim: [
            sound('scatter-3'),
            to({ alpha: [0, 1] }, 140),
            on('gift', to({ scale: [0, 1] }, 420, 'spring')),
            repeat(3, on('gift', to({ angle: -7 }, 70), to({ angle: 7 }, 70))),
            on('gift', to({ scale: 2.2, alpha: 0 }, 300, 'in')),
          ],
        },
      },
      worldStage(theme, '#7a58a8', '#ffb060'),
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
          states: Object.fromEntries(['panda', 'tiger'].map((_, i) => [`state_${i}`, [0, 1].map((j) => visible(`mask_${j}`, i === j))])),
        },
        halo(250, '#ffe46a'),
        ['panda', 'tiger'].map((who, i) => sprite(`symbols/573-mask-${who}`, { id: `mask_${i}`, hidden: i > 0, size: full })),
      ),
      line('machine_free_spins', { at: 'bottom', y: -64, fontSize: 46, size: ['100%', 54] }),
      hint('machine_mask_hint'),
    ),
  },
});
