import { container, full, on, par, sound, type SourceNode, sprite, text, to, wait } from '../../engine/scenes/source.ts';
import { halo } from '../../framework/look/parts.ts';
import { burst, flare, flash, sparks } from '../../machine/look/light.ts';
import { columnsOf, type Look, spark } from '../../machine/look/parts.ts';
import { crumbScene, sumScene } from './collect.ts';
import { badge } from './reel-multipliers.ts';

const [dull, lit] = ['#c8b4a4', '#ffffff'];

const wafer = (theme: string, reel: number): SourceNode =>
  container(
    {
      id: badge(reel),
      at: 'top',
      y: -34,
      size: [96, 48],
      upright: { y: -20, scale: 0.76 }, // or it would lie over the machine's name
      hidden: true,
      states: {
        default: to({ visible: false }),
        waiting: [to({ visible: true }), on('biscuit', to({ tint: dull, scale: 1 }))],
        lit: [to({ visible: true }), on('biscuit', to({ tint: lit, scale: 1.15 }))],
        light: [sound('win-2'), par(on('biscuit', to({ tint: lit, scale: [1.8, 1.15] }, 420, 'spring')), flare(700), burst(90))],
      },
    },
    sprite(`${theme}/wafer`, { id: 'biscuit', size: full, tint: dull }),
    text('', 'label', { id: 'txt_multiplier', size: [84, 40], fontSize: 32, upright: { scale: 1.5 } }),
    flash('#ffc860'),
    sparks,
  );

export const look: Look = (theme, machine) => ({
  around: {
    // A wafer with its multiplier lies on the upper edge of each reel of the board.
    reels: columnsOf(machine, (reel, place) => container(place, wafer(theme, reel)), 1),
  },
  scenes: {
    [crumbScene]: spark('#ffb860'),
    [sumScene]: container(
      { states: { show: [sound('win-3'), par(to({ scale: [0.2, 1.1] }, 380, 'spring'), flare(800), burst(150)), wait(650)] } },
      halo(260, '#ffb860', { alpha: 1 }),
      text('', 'shout', { id: 'txt_sum', x: -36, size: [230, 80], fontSize: 60 }), // the jar is on the last reel
      flash(),
      sparks,
    ),
  },
});
