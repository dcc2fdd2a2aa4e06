import { container, forever, full, on, par, repeat, sound, sprite, text, to, wait } from '../../engine/scenes/source.ts';
import { halo } from '../../framework/look/parts.ts';
import { flare, flash } from '../../machine/look/light.ts';
import { type Look, small } from '../../machine/look/parts.ts';
import { noteScene } from './strings.ts';

const dawn = '#ffe0b0';
const swinging = (times: number, wide: number) => on('strings', repeat(times, to({ x: wide }, 45), to({ x: -wide }, 45)), to({ x: 0 }, 60));

export const look: Look = (theme) => ({
  around: {
    left: container(
      {
        id: 'harp',
        size: [168, 220],
        narrow: small,
        states: {
          swing: swinging(8, 3),
          still: [sound('scatter-1', 0.5), swinging(2, 1)],
          pluck: [sound(`${theme}/glissando`), par(flare(600), swinging(5, 5))],
        },
      },
      halo(230, dawn, { alpha: 0.5 }),
      flash(dawn),
      sprite(`${theme}/frame`, { size: full, stretch: 'fit' }),
      sprite(`${theme}/strings`, { id: 'strings', size: full, stretch: 'fit' }),
      text('', 'amount', {
        id: 'extra',
        at: 'bottom',
        size: [164, 44],
        fontSize: 36,
        alpha: 0,
        states: { show: [to({ alpha: 1 }), to({ scale: [0.4, 1.1], y: [20, -20] }, 380, 'spring'), wait(700), to({ alpha: 0 }, 220)] },
      }),
    ),
  },
  scenes: {
    [noteScene]: container(
      { states: { sing: forever(to({ angle: 16 }, 130), to({ angle: -16 }, 130)) } },
      halo(120, dawn, { blend: 'add' }),
      sprite('fx/glint', { size: [130, 130] }),
      text('♪', 'shout', { size: [90, 90], fontSize: 78 }),
    ),
  },
});
