import {
  column,
  container,
  full,
  on,
  par,
  repeat,
  sound,
  type SourceNode,
  sprite,
  text,
  to,
  visible,
  wait,
} from '../../engine/scenes/source.ts';
import { halo, rays } from '../../framework/look/parts.ts';
import { burst, flare, flash, sparks } from '../../machine/look/light.ts';
import { likeSymbol, type Look, onlyWithRoom, small, spark } from '../../machine/look/parts.ts';
import { range } from '../../runtime/numbers.ts';
import {
  animationPrefix,
  chestLevels,
  chestNode,
  coinScene,
  type Enhancement,
  enhancements,
  hatNode,
  hatScene,
  piggyScene,
} from './piglets.ts';

const tints: Readonly<Record<Enhancement, string>> = { multiplier: '#ff6a5a', spins: '#5ac8ff', wilds: '#c88aff' };
const captions: Readonly<Record<Enhancement, string>> = { multiplier: '×', spins: '+', wilds: 'WILD' };

const hat = (theme: string, enhancement: Enhancement, size: number): SourceNode =>
  container(
    { size: [size, size] },
    sprite(`${theme}/hat-${enhancement}`, { size: full }),
    text(captions[enhancement], 'shout', { at: 'bottom', y: 0.06 * size, size: [size, 0.46 * size], fontSize: 0.4 * size }),
  );

/** It jumps twice and lands in its cell again. */
const jump = [
  par(on('body', repeat(2, to({ y: -46, scaleY: 1.1 }, 130), to({ y: 0, scaleY: 0.86 }, 130, 'in'))), flare(500)),
  on('body', to({ scaleY: 1 }, 140, 'spring')),
];
const wears = (worn: Enhancement | undefined) => enhancements.map((each) => visible(`worn_${each}`, each === worn));

const piggy = (theme: string): SourceNode =>
  container(
    {
      ...likeSymbol,
      states: Object.fromEntries(
        [undefined, ...enhancements].flatMap((worn) => [
          [`${animationPrefix(worn)}static`, wears(worn)],
          [`${animationPrefix(worn)}stop`, [sound('scatter-1', 0.5), jump]],
        ]),
      ),
    },
    halo(190, '#ffd0e8', { alpha: 0.8 }),
    container(
      { id: 'body', pivot: 'bottom' },
      sprite(`${theme}/piglet`, { size: [138, 138] }),
      enhancements.map((each) => container({ id: `worn_${each}`, y: -44, hidden: true }, hat(theme, each, 96))),
    ),
    flash('#ffb0d8'),
  );

const grownTo = (level: number) => 0.86 + 0.075 * level;

/** The more coins are in it, the fatter it gets. */
const chest: SourceNode = container(
  {
    id: chestNode,
    size: [150, 150],
    narrow: { scale: 0.66 },
    upright: { scale: 0.74 },
    states: [
      Object.fromEntries(
        range(chestLevels + 1).map((level) => [
          `level_${level}`,
          [
            visible('opened', false),
            on('closed', to({ visible: true, scale: grownTo(level), angle: 0 }, 240, 'spring')),
            on('coins', to({ alpha: level / chestLevels })),
          ],
        ]),
      ),
      {
        fill: [sound('coins'), par(to({ scale: [1.12, 1] }, 300, 'spring'), flare(420))],
        grow: [sound('win-2'), par(to({ scale: [1.4, 1] }, 560, 'spring'), flare(800), burst(120, 700))],
        open: [
          on('closed', repeat(4, to({ angle: 7, scale: 1.2 }, 60), to({ angle: -7, scale: 1.12 }, 60))),
          sound('win-3'),
          par(
            visible('closed', false),
            on('opened', to({ visible: true, scale: [0.8, 1.2] }, 420, 'spring')),
            flare(1000),
            burst(190, 1000),
          ),
          wait(700),
        ],
      },
    ],
    state: 'level_0',
  },
  sprite('ui/coins-3', { id: 'coins', at: 'bottom', y: 2, size: [150, 84], alpha: 0 }),
  sprite('ui/chest', { id: 'closed', y: -6, size: [136, 136] }),
  sprite('ui/chest-open', { id: 'opened', y: -6, size: [136, 136], hidden: true }),
  flash(),
  sparks,
);

const peg = (theme: string, enhancement: Enhancement): SourceNode =>
  container(
    {
      id: hatNode(enhancement),
      size: [92, 78],
      states: {
        off: [on('light', to({ alpha: 0 }, 200)), on('hat', to({ tint: '#8a7c98', scale: 0.92 }, 200))],
        worn: [on('light', to({ alpha: 0.9 })), on('hat', to({ tint: '#ffffff', scale: 1.06 }))],
        on: [
          sound('scatter-2'),
          par(on('light', to({ alpha: 0.9 }, 200)), on('hat', to({ tint: '#ffffff', scale: [1.7, 1.06] }, 420, 'spring')), burst(90)),
        ],
      },
      state: 'off',
    },
    halo(110, tints[enhancement], { id: 'light', alpha: 0, blend: 'add' }),
    container({ id: 'hat', tint: '#8a7c98' }, hat(theme, enhancement, 76)),
    sparks,
  );

export const look: Look = (theme) => ({
  around: {
    left: container(
      { size: [168, 190], narrow: small, upright: { size: [120, 120] } },
      sprite(`${theme}/panel`, { size: full }),
      container({ y: -10, narrow: { y: 0 } }, chest),
      text('machine_fat_chest', 'caption', { at: 'bottom', y: -12, size: [150, 22], fontSize: 19, ...onlyWithRoom }),
    ),
    right: container(
      { size: [132, 270], narrow: { size: [104, 236] }, upright: { size: [310, 104] } },
      sprite(`${theme}/panel`, { size: full }),
      column(
        { size: ['own', 'own'], gap: 4, narrow: { scale: 0.84 }, upright: { flow: 'right', scale: 1 } },
        enhancements.map((each) => peg(theme, each)),
      ),
    ),
    lights: { freeSpins_1: ['#a858f0', '#b838ff'] },
  },
  scenes: {
    [piggyScene]: piggy(theme),
    [coinScene]: container(
      { states: { fly: on('coin', repeat(2, to({ scaleX: 0.2 }, 130), to({ scaleX: 1 }, 130))) } },
      rays(190, '#ffe46a', { alpha: 0.8 }),
      sprite('symbols/coin', { id: 'coin', size: [84, 84] }),
    ),
    ...Object.fromEntries(enhancements.map((each) => [hatScene(each), container({}, spark(tints[each]), hat(theme, each, 110))])),
  },
});
