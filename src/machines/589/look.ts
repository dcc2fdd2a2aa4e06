import { container, on, par, repeat, sound, sprite, to, wait } from '../../engine/scenes/source.ts';
import { halo } from '../../framework/look/parts.ts';
import { burst, flare, flash, sparks } from '../../machine/look/light.ts';
import type { Look } from '../../machine/look/parts.ts';
import { gallopMs, gallopScene, wildScene } from './gallop.ts';

const leap = gallopMs / 5;

export const look: Look = (theme) => ({
  scenes: {
    [gallopScene]: container(
      {
        states: {
          run: [
            sound(`${theme}/hooves`),
            par(
              on('runner', to({ x: [-620, 620] }, gallopMs, 'linear')),
              on(
                'unicorn',
                to({ scaleX: -1 }), // it looks where it runs
                repeat(
                  5,
                  par([to({ y: -46 }, leap / 2), to({ y: 0 }, leap / 2, 'in')], [to({ angle: -10 }, leap / 2), to({ angle: 8 }, leap / 2)]),
                ),
              ),
            ),
          ],
        },
      },
      container(
        { id: 'runner', x: 0 },
        sprite(`${theme}/trail`, { x: -250, y: 20, size: [420, 150] }),
        halo(360, '#ffd0f8'),
        sprite(`${theme}/unicorn`, { id: 'unicorn', size: [230, 230] }),
      ),
    ),
    [wildScene]: container(
      { states: { appear: [sound('scatter-1', 0.7), par(flare(520), burst(130)), wait(60)] } },
      flash('#ffb0f0'),
      sparks,
    ),
  },
});
