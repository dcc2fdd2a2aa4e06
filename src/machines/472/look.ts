import { container, full, on, par, sound, sprite, to, wait } from '../../engine/scenes/source.ts';
import { halo } from '../../framework/look/parts.ts';
import { flare, flash, glowingFrame } from '../../machine/look/light.ts';
import { columnsOf, type Look } from '../../machine/look/parts.ts';
import { lightOn } from './searchlight.ts';
import { tractorBeam } from './twin-reels.ts';

const beam = '#6affc8';

export const look: Look = (theme, machine) => ({
  around: {
    onField: (field) =>
      columnsOf(
        machine,
        (reel, place) =>
          container(
            place,
            sprite(`${theme}/beam`, {
              id: lightOn(field, reel),
              size: full,
              alpha: 0,
              blend: 'add',
              states: { show: [sound('scatter-1', 0.6), to({ alpha: [0, 0.9], scaleX: [0.3, 1] }, 160), to({ alpha: 0 }, 520)] },
            }),
          ),
        field,
      ),
  },
  scenes: {
    [tractorBeam]: container(
      {
        states: {
          show: [
            sound('scatter-2', 0.6),
            par(
              on('saucer', to({ y: [-160, -14], alpha: [0, 1] }, 300, 'spring')),
              [wait(180), on('beam', to({ alpha: [0, 0.55], scaleX: [0.4, 1] }, 240))],
              [wait(240), on('frame', to({ alpha: [0, 1] }, 200)), flare(360)],
            ),
          ],
        },
      },
      sprite(`${theme}/beam`, { id: 'beam', size: full, alpha: 0, blend: 'add' }),
      container({ id: 'frame', alpha: 0, size: full }, glowingFrame(beam)),
      flash(beam),
      container(
        { at: 'top', size: [96, 60], upright: { y: 26 } }, // the machine's name reaches further down there
        container(
          { id: 'saucer', y: -14, size: full, alpha: 0 },
          halo(150, beam, { alpha: 0.8 }),
          sprite(`${theme}/saucer`, { size: full }),
        ),
      ),
    ),
  },
});
