import { button, container, forever, on, par, repeat, sound, sprite, text, to, wait } from '../../engine/scenes/source.ts';
import { halo, rays } from '../../framework/look/parts.ts';
import { pickScene } from '../../machine/kit/pick-bonus.look.ts';
import { burst, flare, flash, sparks } from '../../machine/look/light.ts';
import type { Look } from '../../machine/look/parts.ts';
import { worldStage } from '../../machine/look/world.ts';
import { rollingScene, scene as moonriseScene } from './moonrise.ts';
import { flyNodes, pin, scene as flyScene } from './pack.ts';

const singing = (id: string, ...clips: [string, number][]) =>
  container({ id, states: { play: clips.map(([clip, volume]) => sound(clip, volume)) } });

export const look: Look = (theme) => ({
  around: {
    inside: {
      meter_pack: [
        container(
          {
            id: pin,
            at: 'top left',
            x: 10,
            y: 12,
            size: [64, 64],
            narrow: { at: 'middle', x: 0, y: 0 },
            states: { colect: par(flare(360), burst(60), [to({ scale: 1.3 }, 90), to({ scale: 1 }, 220, 'spring')]) },
          },
          flash('#fff8c8'),
          sparks,
        ),
        singing('sound_meter', ['coin', 1]),
        singing('finish_meter', ['win-3', 1]),
        singing('sound_vo', [`${theme}/howl`, 1]),
      ],
    },
    left: container(
      { size: [168, 152], narrow: { size: [104, 96] } },
      halo(230, '#f4ecc0', { alpha: 0.6, narrow: { size: [140, 140] } }),
      sprite(`${theme}/moon`, { size: [148, 148], narrow: { size: [92, 92] } }),
      sprite(`${theme}/singer`, {
        id: 'wolf',
        y: 16,
        size: [116, 116],
        narrow: { y: 10, size: [74, 74] },
        states: {
          howl: [
            sound(`${theme}/howl`),
            to({ angle: -24, scale: 1.18 }, 320, 'spring'),
            repeat(3, to({ angle: -28 }, 110, 'linear'), to({ angle: -22 }, 110, 'linear')),
            to({ angle: 0, scale: 1 }, 300, 'spring'),
          ],
        },
      }),
    ),
  },
  scenes: {
    [flyScene]: container(
      {},
      Array.from({ length: flyNodes }, (_, i) =>
        container(
          {
            id: `fly_${i}`,
            size: [92, 92],
            alpha: 0,
            states: { show: [to({ alpha: 1 }), to({ scale: [0.6, 1] }, 120)], hide: to({ alpha: 0 }) },
          },
          halo(150, '#fff4b0'),
          sprite(`symbols/${theme}-moon`, { size: [84, 84] }),
        ),
      ),
    ),
    [rollingScene]: container({}, text('', 'shout', { id: 'txt_number', size: [300, 220], fontSize: 190 })),
    [moonriseScene]: pickScene(
      'machine_stop_the_moon',
      worldStage(theme, '#5a6ca8', '#e8ecff'),
      button(
        'item_0',
        {
          y: 36,
          size: [420, 420],
          states: {
            rise: [
              sound(`${theme}/howl`),
              par(on('light', to({ alpha: 1 }, 260)), on('txt_freeSpins', to({ scale: [2.2, 1] }, 420, 'spring')), [
                to({ scale: 1.12 }, 340, 'spring'),
                to({ scale: 1.05 }, 240),
              ]),
            ],
          },
        },
        container({ id: 'light', alpha: 0 }, rays(1000, '#fffbe0', { turnMs: 12_000 })),
        halo(620, '#fff8d0', { alpha: 0.7 }),
        sprite(`${theme}/moon`, {
          size: [400, 400],
          states: { breathe: forever(to({ scale: 1.03 }, 900, 'linear'), to({ scale: 1 }, 900, 'linear'), wait(80)) },
          state: 'breathe',
        }),
        container({ id: 'number', size: [300, 220] }),
        text('', 'shout', { id: 'txt_freeSpins', size: [300, 220], fontSize: 200 }),
        text('machine_free_spins', 'title', { y: 112, size: [300, 50], fontSize: 40 }),
      ),
      [-1, 1].map((side) =>
        sprite(`${theme}/singer`, { x: side * 400, y: 170, angle: side * 8, size: [200, 200], upright: { x: side * 200, y: 400 } }),
      ),
    ),
  },
});
