import { container, forever, full, par, repeat, sound, sprite, to } from '../../engine/scenes/source.ts';
import { halo } from '../../framework/look/parts.ts';
import { flyIconScene } from '../../machine/kit/flying-icons.ts';
import { burst, flare, flash, sparks } from '../../machine/look/light.ts';
import { type Look, small } from '../../machine/look/parts.ts';
import { llama } from './fly-coins.ts';

const gold = '#ffe08a';

export const look: Look = (theme) => ({
  around: {
    left: container(
      {
        id: llama,
        size: [168, 168],
        narrow: small,
        states: {
          loaded: [
            sound('coins'),
            par(flare(520), burst(100), repeat(2, to({ scaleY: 0.92, scaleX: 1.05 }, 80), to({ scaleY: 1, scaleX: 1 }, 170, 'spring'))),
          ],
        },
      },
      halo(200, gold, { alpha: 0.6, narrow: { size: [130, 130] } }),
      flash(gold),
      sprite(`${theme}/llama`, { size: full }),
      sprite(`symbols/${theme}-saddlebag`, { x: 14, y: 26, size: [64, 64], narrow: { x: 9, y: 16, size: [42, 42] } }),
      sparks,
    ),
  },
  scenes: {
    [flyIconScene]: container(
      { states: { turn: forever(to({ scaleX: -1 }, 150, 'linear'), to({ scaleX: 1 }, 150, 'linear')) } },
      halo(130, gold),
      sprite(`symbols/${theme}-gold`, { size: [92, 92] }),
    ),
  },
});
