import { container, forever, full, on, par, sound, sprite, text, to, wait } from '../../engine/scenes/source.ts';
import { halo, rays } from '../../framework/look/parts.ts';
import { winningWild } from '../../machine/kit/wilds.look.ts';
import { burst, flare, flash, glowingFrame, sparks } from '../../machine/look/light.ts';
import { cellsOf, likeSymbol, type Look, widget, widgetAmount, widgetCaption } from '../../machine/look/parts.ts';
import { moreFreeSpins } from '../../machine/look/popups.ts';
import { lightOn, scenes } from './beacons.ts';

/** A beam of light sweeps over the beacon's cell. */
const light = (theme: string, cell: string) =>
  container(
    {
      id: lightOn(cell),
      ...likeSymbol,
      alpha: 0,
      states: {
        win: [
          sound('scatter-2'),
          to({ alpha: 1 }),
          par(
            on('beam', to({ angle: [-60, 120], alpha: [1, 1] }, 620, 'linear')),
            on('lamp', to({ scale: [1, 1.3] }, 260, 'spring'), to({ scale: 1 }, 300)),
          ),
          to({ alpha: 0 }, 160),
        ],
      },
    },
    rays(320, '#fff2a0', { id: 'beam', alpha: 1, blend: 'add', state: '' }),
    halo(200, '#ffe46a', { alpha: 1 }),
    container({ id: 'lamp' }, sprite(`symbols/${theme}-beacon`)),
  );

export const look: Look = (theme, machine) => ({
  around: {
    right: widget(
      'beacon_pool',
      theme,
      `symbols/${theme}-beacon`,
      {
        upright: { size: [168, 104] },
        states: { grow: [sound('coin'), par(flare(500), burst(90), [to({ scale: 1.1 }, 100), to({ scale: 1 }, 260, 'spring')])] },
      },
      widgetCaption('machine_repeat_win', { size: [82, 34], wrap: true, fontSize: 19 }),
      widgetAmount({ y: 20 }),
      flash('#fff2a0'),
      sparks,
    ),
  },
  scenes: {
    ...winningWild(theme),
    [scenes.icons]: container(
      {},
      cellsOf(machine, (cell) => light(theme, cell)),
    ),
    [scenes.amount]: container(
      { states: { show: [sound('coins'), to({ scale: [0.2, 1.2] }, 300, 'spring'), wait(200)] } },
      halo(220, '#ffb420', { alpha: 1 }),
      text('', 'shout', { id: 'value', size: [170, 70], fontSize: 58 }),
    ),
    [scenes.additionalSpin]: moreFreeSpins(theme),
    [scenes.possibleBonus]: container(
      { states: { show: [sound('scatter-1', 0.5), par(flare(700), burst(110), on('frame', to({ alpha: [1, 0] }, 900))), wait(60)] } },
      glowingFrame('#ffe46a', { id: 'frame', states: { glow: forever(wait(1000)) } }),
      container({ size: full }, flash('#ffe46a')),
      sparks,
    ),
  },
});
