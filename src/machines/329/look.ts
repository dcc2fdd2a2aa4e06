import {
  apart,
  button,
  clip,
  container,
  forever,
  full,
  looks,
  on,
  par,
  sound,
  type SourceNode,
  sprite,
  text,
  to,
  wait,
} from '../../engine/scenes/source.ts';
import { halo, rays } from '../../framework/look/parts.ts';
import { left, pickScene } from '../../machine/kit/pick-bonus.look.ts';
import { flare, flash } from '../../machine/look/light.ts';
import { likeSymbol, type Look, pictureOfIcon } from '../../machine/look/parts.ts';
import { worldStage } from '../../machine/look/world.ts';
import { type Machine, payingOf } from '../../machine/machine.ts';
import { bigIconScene, bigIconState, bigVideo, cakes, coverScene } from './tea-party.ts';

/** The pot tips over the whole table, and the tea rises behind it. */
const pouring = (theme: string): SourceNode =>
  container(
    {
      states: {
        show: [
          par(to({ alpha: [0, 1] }, 160), on('pot', to({ x: [460, 0], angle: [20, 0] }, 420, 'spring'))),
          sound('speed-up-loop', 0.4),
          on('pot', to({ angle: -42 }, 320)),
          par(
            on('stream', to({ scaleY: [0, 1], alpha: 1 }, 260)),
            [wait(160), on('tea', to({ y: [430, 30] }, 900))],
            apart(
              120,
              ...[0, 1, 2, 3].map((i) =>
                on(`steam_${i}`, par(to({ y: [0, -170] }, 900), [to({ alpha: [0, 0.7] }, 250), to({ alpha: 0 }, 600)])),
              ),
            ),
          ),
          par(on('stream', to({ alpha: 0 }, 160)), on('pot', to({ angle: 0 }, 260))),
          to({ alpha: 0 }, 260),
        ],
      },
    },
    container(
      { size: [782, 414], fit: 1 },
      clip({ size: full }, container({ id: 'tea' }, sprite(`${theme}/tea`, { size: [860, 520], alpha: 0.86 }))),
      [0, 1, 2, 3].map((i) => sprite('fx/halo', { id: `steam_${i}`, x: (i - 1.5) * 170, y: 0, size: [130, 170], alpha: 0 })),
      sprite(`${theme}/stream`, { id: 'stream', x: -76, y: 60, size: [30, 320], pivot: 'top', alpha: 0 }),
      container({ id: 'pot', x: 0, y: -70 }, halo(380, '#fff6d0', { alpha: 0.7 }), sprite(`${theme}/pot`, { size: [270, 270] })),
    ),
  );

/** What was beneath the covers, as large as the reels are high. */
const large = (machine: Machine): SourceNode =>
  container(
    {
      states: {
        show: [
          sound('win-2'),
          par(to({ alpha: [0, 1] }, 160), flare(700), on('plate', to({ scale: [0.3, 1] }, 360, 'spring'))),
          wait(620),
          to({ alpha: 0 }, 180),
        ],
      },
    },
    rays(760, '#fff0b0', { alpha: 0.7 }),
    flash('#fff0b0'),
    container(
      { id: 'plate', size: [360, 360], fit: 0.94 },
      halo(440, '#fff6d0'),
      looks(
        { id: 'icon' },
        Object.fromEntries(
          payingOf(machine).map((icon) => [bigIconState(icon), sprite(`symbols/${pictureOfIcon(machine, icon)}`, { size: full })]),
        ),
      ),
    ),
  );

const cover = (theme: string): SourceNode =>
  container(
    {
      states: {
        closed: on('cover', to({ y: 0, alpha: 1 })),
        open: [sound('coin', 0.6), par(on('cover', to({ y: -110, angle: 24 }, 300), to({ alpha: 0 }, 160)), flare(420)), wait(80)],
      },
    },
    container(likeSymbol, sprite(`symbols/${theme}-cover`, { id: 'cover' })),
    flash('#fff6d0'),
  );

/** On the trays of a trolley: three above, two below. */
const cake = (theme: string, item: number): SourceNode => {
  const [row, place] = item < 3 ? [0, item - 1] : [1, item - 3.5];
  return button(
    `item_${item}`,
    {
      size: [196, 170],
      x: place * 226,
      y: row ? 134 : -62,
      narrow: { scale: 0.86, x: place * 200 },
      upright: { x: place * 206, y: row ? 150 : -70 },
      states: {
        left,
        open: [
          sound('win-2'),
          on('cover', to({ y: -130, angle: 22 }, 300), to({ alpha: 0 }, 160)),
          par(on('light', to({ alpha: 1 }, 200)), on('value', to({ scale: [0, 1] }, 340, 'spring')), on('words', to({ alpha: 1 }, 200))),
          wait(1100),
        ],
      },
    },
    container({ id: 'light', alpha: 0 }, rays(420, '#fff6b8')),
    sprite(`${theme}/cake-${item % 3}`, { size: [112, 112], y: -2 }),
    sprite(`symbols/${theme}-cover`, {
      id: 'cover',
      size: [180, 180],
      y: -12,
      states: { wait: [wait(item * 170), forever(to({ angle: -4 }, 90), to({ angle: 4 }, 90), to({ angle: 0 }, 90), wait(1700))] },
      state: 'wait',
    }),
    text('', 'shout', { id: 'value', y: -44, size: [170, 100], fontSize: 84 }),
    text('machine_free_spins', 'title', { id: 'words', at: 'bottom', y: -24, size: [200, 36], fontSize: 30, alpha: 0 }),
  );
};

export const look: Look = (theme, machine) => ({
  scenes: {
    [bigVideo]: pouring(theme),
    [bigIconScene]: large(machine),
    [coverScene]: cover(theme),
    'slot/bonus/trolley.object': pickScene(
      'machine_take_a_cake',
      worldStage(theme, theme === '329' ? '#a8d8c0' : '#5068a0', '#fff0c0'),
      sprite(`${theme}/trolley`, { size: [860, 500], y: 60, narrow: { scale: 0.86 }, upright: { scale: 0.84, y: 70 } }),
      cakes.map((_, item) => cake(theme, item)),
    ),
  },
});
