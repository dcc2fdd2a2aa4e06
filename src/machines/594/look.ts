import { container, full, on, par, repeat, sound, type SourceNode, sprite, to, visible, wait } from '../../engine/scenes/source.ts';
import { halo } from '../../framework/look/parts.ts';
import { burst, flare, flash, sparks } from '../../machine/look/light.ts';
import { type Look, likeSymbol, pictureOfIcon, small } from '../../machine/look/parts.ts';
import type { Machine } from '../../machine/machine.ts';
import { chickScene, hatching, hatchScene, nest, upgradeIconsConfig } from './upgrades.ts';

const shake = repeat(3, to({ angle: 8 }, 60), to({ angle: -8 }, 60));

/** An egg with the symbol that sits in it. When it has hatched, the better one looks out. */
const egg = (theme: string, machine: Machine, icon: number, i: number): SourceNode => {
  const shown = (isHatched: boolean) =>
    par(...['shell', 'inside'].map((id) => visible(id, !isHatched)), ...['ground', 'better'].map((id) => visible(id, isHatched)));
  return container(
    {
      id: nest(icon),
      x: (i % 2 ? 1 : -1) * 36,
      y: i < 2 ? -40 : 34,
      size: [70, 74],
      states: {
        egg: shown(false),
        hatched: shown(true),
        hatch: [
          shake,
          to({ angle: 0 }),
          sound('win-2'),
          shown(true),
          par(on('better', to({ scale: [0.2, 1] }, 420, 'spring')), flare(600), burst(80)),
        ],
      },
    },
    sprite(`${theme}/egg`, { id: 'shell', size: [68, 68] }),
    sprite(`symbols/${pictureOfIcon(machine, icon)}`, { id: 'inside', y: 6, size: [36, 36] }),
    sprite(`${theme}/shell`, { id: 'ground', size: [68, 68], hidden: true }),
    sprite(`symbols/${pictureOfIcon(machine, upgradeIconsConfig[icon]!)}`, { id: 'better', y: -8, size: [50, 50], hidden: true }),
    flash('#ffe89a'),
    sparks,
  );
};

export const look: Look = (theme, machine) => ({
  around: {
    left: container(
      { size: [168, 184], narrow: small, upright: { size: [180, 124] } },
      sprite(`${theme}/panel`, { size: full }),
      container(
        {
          id: 'nest',
          size: [150, 160],
          narrow: { scale: 0.64 },
          upright: { scale: 0.74 },
          states: { warm: on('warmth', to({ alpha: 0.7 }, 400)), cold: on('warmth', to({ alpha: 0 }, 400)) },
          state: 'cold',
        },
        halo(190, '#ffd86a', { id: 'warmth', alpha: 0 }),
        hatching.map((icon, i) => egg(theme, machine, icon, i)),
      ),
    ),
  },
  scenes: {
    [chickScene]: container({}, halo(170, '#ffe89a', { alpha: 1 }), sprite(`${theme}/chick`, { size: [110, 110] })),
    [hatchScene]: container(
      {
        ...likeSymbol,
        states: {
          crack: [par(on('shell', to({ scale: [0.3, 1] }, 260, 'spring')), sound('reel-stop-3')), shake, to({ angle: 0 })],
          open: [par(on('shell', par(to({ scale: 1.5 }, 300), to({ alpha: 0 }, 300, 'in'))), flare(600), burst(120)), wait(60)],
        },
      },
      flash('#fff0b0'),
      sprite(`${theme}/egg`, { id: 'shell', size: [128, 128] }),
      sparks,
    ),
  },
});
