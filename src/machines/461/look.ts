import { container, full, par, sound, sprite, text, to, wait } from '../../engine/scenes/source.ts';
import { halo } from '../../framework/look/parts.ts';
import { flyIconScene } from '../../machine/kit/flying-icons.ts';
import { burst, flare, flash, glowingFrame, sparks } from '../../machine/look/light.ts';
import { likeSymbol, type Look } from '../../machine/look/parts.ts';
import { freeSpinsBy, hint } from '../../machine/look/popups.ts';
import { numberScene } from './baskets.ts';
import { glowScene } from './cherries.ts';

export const look: Look = (theme) => ({
  scenes: {
    [glowScene]: container(
      {
        states: {
          glow: [sound('scatter-1', 0.5), par(to({ alpha: [0, 1] }, 160), to({ scale: [0.6, 1.1] }, 260, 'spring'))],
          fade: to({ alpha: 0 }, 260),
        },
      },
      halo(230, '#ff7a9a', { alpha: 0.9, blend: 'add' }),
      sprite(`symbols/${theme}-cherry`, { size: [140, 140] }),
    ),
    [flyIconScene]: container(
      { states: { scale: [to({ scale: 0.9 }), to({ scale: 1.5 }, 260), to({ scale: 0.7 }, 360)] } },
      halo(130, '#ff9ab0'),
      sprite(`symbols/${theme}-cherry`, { size: [100, 100] }),
    ),
    'slot/popups/freespins/start@.object': freeSpinsBy(
      `${theme}-basket`,
      theme,
      'machine_congratulations',
      'machine_free_spins',
      hint('machine_scatters_add'),
    ),
    [numberScene]: container(
      { ...likeSymbol, states: { draw: [sound('win-2'), par(to({ scale: [0.3, 1] }, 420, 'spring'), flare(600), burst(120)), wait(260)] } },
      flash(),
      sprite('ui/burst-red', { size: [136, 136] }),
      text('', 'shout', { id: 'number', size: [112, 80], fontSize: 64 }),
      sparks,
    ),
    'slot/popups/StickyScatter/scene.object': container(
      {
        states: {
          static: to({ alpha: 1, scale: 1 }),
          show: [sound('scatter-2'), par(to({ scale: [1.7, 1], angle: [-14, 0], alpha: [0, 1] }, 420, 'spring'), flare(700), burst(140))],
        },
      },
      glowingFrame('#ffffff', { margin: -1 }),
      sprite(`${theme}/bow`, { at: 'top', y: -16, size: [62, 62] }),
      container({ size: full }, flash('#ffb0c8')),
      sparks,
    ),
  },
});
