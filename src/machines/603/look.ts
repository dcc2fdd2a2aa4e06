import { container, full, on, par, repeat, sprite, text, to } from '../../engine/scenes/source.ts';
import { halo } from '../../framework/look/parts.ts';
import { burst, flare, flash, sparks } from '../../machine/look/light.ts';
import { type Look, onlyWithRoom, small } from '../../machine/look/parts.ts';
import { jesterNode } from './jester.ts';

export const look: Look = (theme) => ({
  around: {
    right: container(
      {
        id: jesterNode,
        size: [170, 190],
        narrow: small,
        upright: { size: [120, 106] },
        states: {
          default: on('cap', to({ angle: 0, y: 0 }, 120)),
          jingle: par(
            on('cap', repeat(3, to({ angle: 12, y: -10 }, 90), to({ angle: -12, y: 0 }, 90)), to({ angle: 0 }, 120)),
            flare(520),
            burst(120, 520),
          ),
        },
      },
      halo(200, '#ff9ae8', { alpha: 0.5 }),
      flash('#ffe07a'),
      sprite(`${theme}/cap`, {
        id: 'cap',
        y: -26,
        size: [160, 144],
        pivot: 'bottom',
        narrow: { y: 0, scale: 0.64 },
        upright: { y: 0, scale: 0.68 },
      }),
      container(
        { at: 'bottom', y: 16, size: [172, 64], ...onlyWithRoom },
        sprite(`${theme}/panel`, { size: full }),
        text('machine_pays_debts', 'caption', { size: full, margin: [8, 3, 8, 5], wrap: true, fontSize: 22 }),
      ),
      sparks,
    ),
  },
});
