import { apart, container, fill, full, on, par, repeat, sound, sprite, text, to, wait } from '../../engine/scenes/source.ts';
import { halo, rays } from '../../framework/look/parts.ts';
import type { KitLook } from '../look/kit.ts';
import { burst, flare, flash, glowingFrame, sparks } from '../look/light.ts';
import { likeSymbol, onlyWithRoom } from '../look/parts.ts';
import { scene as freeSpinIconScene } from './free-spin-icons.ts';
import { multiplierScene } from './super-stacks.ts';
import { node } from './ways-counter.ts';

const leaves = (width: number, ms = 0) => par(on('left', to({ scaleX: width }, ms, 'in')), on('right', to({ scaleX: -width }, ms, 'in')));

/** It rattles, then its leaves swing aside and light falls out. The right leaf is the left one, mirrored. */
const door = container(
  {
    ...likeSymbol,
    states: {
      closed: leaves(1),
      open: [
        leaves(1),
        repeat(3, to({ angle: -3 }, 45), to({ angle: 3 }, 45)),
        to({ angle: 0 }, 45),
        sound('scatter-2', 0.5),
        par(leaves(0.12, 380), on('light', to({ alpha: 1 }, 300))),
        par(on('light', to({ alpha: 0 }, 260)), to({ alpha: 0 }, 260)),
      ],
    },
  },
  halo(210, '#ffe46a', { id: 'light', alpha: 0, blend: 'add' }),
  sprite('ui/door-leaf', { id: 'left', x: -31, size: [62, 124], pivot: 'left' }),
  sprite('ui/door-leaf', { id: 'right', x: 93, size: [62, 124], pivot: 'left' }),
);

export const mysteryIcons: KitLook<'mysteryIcons'> = ({ scene }) => ({ scenes: { [scene]: door } });

const multiplier = container(
  { states: { show: [to({ scale: 0 }), wait(350), sound('scatter-3'), to({ scale: [2.6, 1], angle: [-25, 0] }, 420, 'spring')] } },
  container(
    { at: 'bottom', y: 6, size: [128, 128] },
    rays(300, '#ffe46a', { turnMs: 6000 }),
    sprite('ui/burst-red', { size: full }),
    text('', 'shout', { id: 'txt_multiplier', size: [100, 76], fontSize: 62 }),
  ),
);

export const superStacks: KitLook<'superStacks'> = ({ icons, scene }) => {
  const show = [sound('win-3'), par(to({ scale: [1.15, 1], alpha: [0, 1] }, 380, 'spring'), flare(800), burst(300, 800)), wait(500)];
  const frame = container({ states: { show } }, glowingFrame(), flash(), sparks);
  return { scenes: { ...Object.fromEntries(icons.map((icon) => [scene(icon), frame])), [multiplierScene]: multiplier } };
};

export const mirroredReels: KitLook<'mirroredReels'> = ({ scene }) => ({
  scenes: {
    [scene]: container(
      { states: { show: [sound('scatter-1', 0.6), par(to({ scaleX: [0.4, 1], alpha: [0, 1] }, 260, 'spring'), flare(320))] } },
      sprite('fx/halo', { size: ['110%', '130%'], tint: '#40c8ff', alpha: 0.18, blend: 'add' }),
      glowingFrame('#ffffff', { hue: 160, saturation: 1.6 }),
      flash('#40c8ff'),
      (['top', 'bottom'] as const).map((at) => sprite('ui/gem', { at, y: at === 'top' ? -8 : 8, size: [44, 44] })),
    ),
  },
});

/** Light gathers behind the machine's best symbol, which trembles and bursts into coins. */
export const precog: KitLook<'precog'> = ({ scene }, theme) => {
  const coins = Array.from({ length: 18 }, (_, i) => ({ id: `coin_${i}`, turn: i * 2.4, reach: 300 + ((i * 97) % 240) }));
  const scatter = ({ id, turn, reach }: (typeof coins)[number]) =>
    on(
      id,
      to({ alpha: 1 }),
      par(to({ x: Math.cos(turn) * reach, y: Math.sin(turn) * reach * 0.65, angle: 400 }, 800), to({ alpha: 0 }, 800, 'in')),
    );
  const show = [
    sound('anticipation'),
    par(to({ alpha: [0, 1] }, 250), on('hero', to({ scale: [0, 1] }, 500, 'spring'))),
    on('hero', par(to({ scale: 1.3 }, 720, 'in'), repeat(8, to({ angle: -5 }, 45), to({ angle: 5 }, 45)))),
    sound('win-3'),
    par(flare(700), on('hero', to({ scale: 2.4, alpha: 0 }, 320)), apart(12, ...coins.map(scatter)), [wait(600), to({ alpha: 0 }, 400)]),
  ];
  return {
    scenes: {
      [scene]: container(
        { states: { show } },
        fill('#14042c', { alpha: 0.72 }),
        glowingFrame('#ffffff', { margin: -8 }),
        container(
          { id: 'hero' },
          rays(760, '#ffe46a', { turnMs: 4000, alpha: 0.7 }),
          halo(380, '#ffb030'),
          sprite(`symbols/${theme}-1`, { scale: 1.7 }),
        ),
        halo(700, '#ffb030', { id: 'flash', alpha: 0, blend: 'add' }),
        coins.map(({ id }, i) => sprite(`fx/coin-${(i % 4) + 1}`, { id, alpha: 0 })),
      ),
    },
  };
};

export const waysCounter: KitLook<'waysCounter'> = (_, theme) => ({
  around: {
    right: container(
      {
        id: node,
        size: [168, 88],
        narrow: { size: [104, 72] },
        upright: { size: [156, 112] },
        states: { count: to({ scale: [1.14, 1] }, 220, 'spring') },
      },
      sprite(`${theme}/panel`, { size: full }),
      text('', 'amount', {
        id: 'txt_ways',
        y: -10,
        size: ['84%', 42],
        fontSize: 38,
        narrow: { y: 0 },
        upright: { y: -14, size: ['84%', 52] },
      }),
      text('machine_ways', 'caption', {
        at: 'bottom',
        y: -12,
        size: [120, 20],
        fontSize: 19,
        ...onlyWithRoom,
        upright: { gone: false, y: -16, scale: 1.3, size: [100, 22] },
      }),
    ),
  },
});

export const freeSpinIcons: KitLook<'freeSpinIcons'> = () => ({
  scenes: {
    [freeSpinIconScene]: container(
      { states: { show: [sound('scatter-3'), to({ scale: [0.4, 1] }, 320, 'spring')] }, state: 'show' },
      rays(260, '#ffe46a', { turnMs: 4000 }),
      sprite('ui/burst-red', { size: [120, 120] }),
      text('', 'shout', { id: 'txt_count', size: [96, 72], fontSize: 58 }),
    ),
  },
});
