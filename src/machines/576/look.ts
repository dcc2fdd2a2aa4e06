import { container, full, on, par, repeat, sound, sprite, text, to, wait } from '../../engine/scenes/source.ts';
import { halo } from '../../framework/look/parts.ts';
import { burst, flare, flash, sparks } from '../../machine/look/light.ts';
import { type Look, small } from '../../machine/look/parts.ts';
import { crumbleScene, multipliers } from './collapsing.ts';

const chamber = 104; // units from the ground of the crater to its brim
const surfaceAt = (level: number) => chamber * (1 - (level + 0.7) / multipliers.length);
const levels = Object.keys(multipliers).map(Number);

export const look: Look = (theme) => ({
  around: {
    // A mountain cut open: the lava in it rises with every fall.
    left: container(
      { size: [168, 236], narrow: small, upright: { size: [256, 120] } },
      sprite(`${theme}/panel`, { size: full }),
      container(
        {
          id: 'crater',
          y: -28,
          size: [150, 150],
          narrow: { y: 0, scale: 0.66 },
          upright: { x: -62, y: 0, scale: 0.76 },
          states: Object.fromEntries([
            ...levels.flatMap((level) => [
              [`level_${level}`, [on('lava', to({ y: surfaceAt(level) })), on('glow', to({ alpha: level * 0.3 }))]],
              [
                `rise_${level}`,
                [
                  sound('win-1'),
                  par(
                    on('lava', to({ y: surfaceAt(level) }, 520, 'spring')),
                    on('glow', to({ alpha: level * 0.3 }, 400)),
                    on('txt_multiplier', to({ scale: [1.7, 1] }, 420, 'spring')),
                  ),
                ],
              ],
            ]),
            [
              'erupt',
              [
                sound('scatter-3'),
                par(
                  flare(700),
                  burst(150, 700),
                  repeat(3, to({ angle: 2 }, 50), to({ angle: -2 }, 50)),
                  on('txt_multiplier', to({ scale: 1.5 }, 160), to({ scale: 1 }, 420, 'spring')),
                ),
                to({ angle: 0 }),
                wait(150),
              ],
            ],
          ]),
          state: 'level_0',
        },
        halo(230, '#ff6a1a', { id: 'glow', y: -40, alpha: 0, blend: 'add' }),
        sprite(`${theme}/chamber`, { id: 'chamber', size: [150, 150] }),
        sprite(`${theme}/lava`, { id: 'lava', mask: 'chamber', size: [110, 110], at: 'top', y: 24 }),
        sprite(`${theme}/mountain`, { size: [150, 150] }),
        container({ y: -52 }, flash('#ff9a3a'), sparks),
        container(
          { y: 98, size: [140, 50], narrow: { y: 46 }, upright: { x: 160, y: 0, scale: 1.6 } },
          text('', 'amount', { id: 'txt_multiplier', size: full, fontSize: 46 }),
        ),
      ),
    ),
  },
  scenes: {
    [crumbleScene]: container(
      {
        states: {
          show: par(
            on(
              'rubble',
              par(to({ scale: [0.5, 1.15], angle: [0, 24] }, 340), to({ alpha: [1, 0] }, 340, 'in'), to({ y: [0, 46] }, 340, 'in')),
            ),
            flare(260),
          ),
        },
      },
      sprite(`${theme}/rubble`, { id: 'rubble', size: [140, 140] }),
      flash('#ff8a3a'),
    ),
  },
});
