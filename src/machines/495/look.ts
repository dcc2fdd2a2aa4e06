import { container, on, par, sound, sprite, text, to } from '../../engine/scenes/source.ts';
import { halo } from '../../framework/look/parts.ts';
import { flyingIcon } from '../../machine/kit/flying-icons.look.ts';
import { flyIconScene } from '../../machine/kit/flying-icons.ts';
import { burst, flare, flash, sparks } from '../../machine/look/light.ts';
import { likeSymbol, type Look, onlyWithRoom, widget } from '../../machine/look/parts.ts';
import { spinsBelow, total } from '../../machine/look/popups.ts';
import { summit, twinkleScene } from './teaser.ts';

const rose = '#ffb0d0';

export const look: Look = (theme) => ({
  around: {
    left: widget(
      summit,
      theme,
      `symbols/${theme}-5`,
      {
        size: [168, 88],
        upright: { size: [168, 92] },
        states: { collect: [sound('coin'), to({ scale: [1, 1.14] }, 120), to({ scale: 1 }, 220, 'spring')] },
      },
      text('machine_summit', 'caption', { at: 'right', x: -12, size: [82, 30], fontSize: 19, ...onlyWithRoom }),
    ),
  },
  scenes: {
    [twinkleScene]: container(
      {
        ...likeSymbol,
        states: {
          show: [
            sound('scatter-1', 0.7),
            par(flare(620), burst(110, 620), on('star', par(to({ alpha: [1, 0] }, 620), to({ scale: [0.2, 2], angle: [0, 140] }, 620)))),
          ],
        },
      },
      halo(190, rose, { alpha: 0.7, blend: 'add' }),
      flash(rose),
      sprite('fx/glint', { id: 'star', size: [130, 130], alpha: 0, blend: 'add' }),
      sparks,
    ),
    [flyIconScene]: flyingIcon(`symbols/${theme}-1`, rose),
    'slot/popups/freespins/win@.object': total(theme, 'machine_well_done', `${theme}-1`, spinsBelow()),
  },
});
