import { container, forever, full, on, par, row, sound, sprite, text, to } from '../../engine/scenes/source.ts';
import { halo, progressBar as bar } from '../../framework/look/parts.ts';
import { emblem } from '../../machine/kit/jackpots.look.ts';
import { burst, flare, flash, sparks } from '../../machine/look/light.ts';
import { type Look, onlyWithRoom, small } from '../../machine/look/parts.ts';
import { range } from '../../runtime/numbers.ts';
import { levels, tiers } from './jackpot-labels.ts';
import { flyScene, progressBar } from './super-free-spins.ts';

const moon = '#a8d8ff';
const names = Object.keys(tiers);

export const look: Look = (theme) => ({
  around: {
    // One plate for each jackpot, with a label for each level of the selector.
    top: row(
      { size: ['own', 46], gap: 8, y: 2, narrow: { scale: 0.84 }, upright: { at: 'bottom', y: 6, scale: 0.74 } },
      names.map((tier, i) =>
        container(
          { size: [178, 44] },
          sprite('ui/inset', { size: full }),
          container({ at: 'left', x: -6, size: [60, 60] }, emblem(tier, names, { size: [128, 128], fit: 1 })),
          range(levels).map((level) =>
            text('', 'number', { id: `txt_jackpot_${i + level * names.length}`, at: 'right', x: -10, size: [112, 34], fontSize: 27 }),
          ),
        ),
      ),
    ),
    right: container(
      {
        id: progressBar,
        size: [168, 150],
        narrow: small,
        states: { awake: to({ tint: '#ffffff' }, 300), asleep: to({ tint: '#6a6480' }, 300) },
      },
      sprite(`${theme}/panel`, { size: full }),
      container(
        {
          id: 'SuperFSCoin',
          at: 'top',
          y: 8,
          size: [78, 78],
          states: { show: [sound('coin'), par(flare(420), burst(90), to({ scale: [1.4, 1], angle: [-180, 0] }, 420, 'spring'))] },
        },
        halo(120, moon, { alpha: 0.6 }),
        flash(moon),
        sprite(`${theme}/shuriken`, { size: full }),
        sparks,
      ),
      text('', 'amount', { id: 'value', at: 'bottom', y: -34, size: [140, 34], fontSize: 28, narrow: { y: 0 } }),
      bar('level', { at: 'bottom', y: -12, size: [140, 20], colour: 'blue', ...onlyWithRoom }),
    ),
  },
  scenes: {
    [flyScene]: container(
      { states: { show: on('star', to({ scale: [0.4, 1.2] }, 200, 'spring')) } },
      halo(120, moon),
      container(
        { id: 'star' },
        sprite(`${theme}/shuriken`, { size: [88, 88], states: { turn: forever(to({ angle: [0, 360] }, 420, 'linear')) }, state: 'turn' }),
      ),
    ),
  },
});
