import { container, forever, full, on, par, repeat, sound, type SourceNode, sprite, text, to, wait } from '../../engine/scenes/source.ts';
import { halo } from '../../framework/look/parts.ts';
import { burst, flare, flash, glowingFrame, sparks } from '../../machine/look/light.ts';
import { columnsOf, type Look, whileWaiting, withAnticipatorLayers } from '../../machine/look/parts.ts';
import { loadingScene } from './machine.ts';
import { elephantAt } from './multipliers.ts';

/** It looks over the frame, with its multiplier on a plate. */
const elephant = (theme: string, reel: number): SourceNode =>
  container(
    {
      id: elephantAt(reel),
      at: 'top',
      y: -36,
      size: [116, 42],
      states: {
        grow: [
          sound('coin'),
          par(
            on('head', to({ y: -8, scale: 1.2 }, 130), to({ y: 0, scale: 1 }, 260, 'spring')),
            on('value', to({ scale: [1.8, 1] }, 340, 'spring')),
            flare(420),
          ),
        ],
        trumpet: [
          sound('win-3', 0.7),
          par(
            on('head', repeat(3, to({ angle: -12 }, 90), to({ angle: 8 }, 110)), to({ angle: 0 }, 80)),
            on('value', repeat(2, to({ scale: 1.7 }, 150), to({ scale: 1 }, 180))),
            burst(110, 700),
          ),
        ],
      },
    },
    flash('#ffd08a'),
    sprite('ui/meter-red', { size: full }),
    sprite(`${theme}/elephant`, { id: 'head', at: 'left', x: -6, y: -3, size: [56, 56] }),
    text('', 'amount', { id: 'value', at: 'right', x: -10, size: [58, 36], fontSize: 31 }),
    sparks,
  );

/** On the way to the machine: the little ones hold on to the tail before them. */
const herd = (theme: string): SourceNode =>
  container(
    { size: [620, 420], fit: 0.92, y: -50 },
    halo(620, '#ffb05a', { alpha: 0.7 }),
    sprite('ui/coins-3', { at: 'bottom', x: -250, y: -20, size: [150, 116] }),
    [280, 190, 130].map((size, i) =>
      sprite(`${theme}/walker`, {
        at: 'bottom',
        x: [-70, 130, 256][i]!,
        y: -30,
        size: [size, size],
        pivot: 'bottom',
        states: {
          walk: [wait(i * 130), forever(to({ angle: 4, scaleY: 1.04 }, 300), to({ angle: -3, scaleY: 0.97 }, 300))],
        },
        state: 'walk',
      }),
    ),
  );

export const look: Look = (theme, machine) => ({
  around: {
    isOnTopEdge: true,
    inside: withAnticipatorLayers,
    reels: columnsOf(machine, (reel, place) => container(place, reel > 0 && elephant(theme, reel))),
  },
  scenes: {
    [loadingScene]: herd(theme),
    // A trunk reaches down for what is still missing.
    'slot/anticipators/reel.object': container(
      { size: full },
      container(
        { id: 'trunk', size: full, alpha: 0, states: whileWaiting },
        sprite('fx/halo', { size: ['160%', '120%'], tint: '#ffb05a', alpha: 0.5, blend: 'add' }),
        glowingFrame('#ffd08a', { margin: -4 }),
        halo(160, '#fff0c8', { at: 'top', y: -20, alpha: 0.6 }),
        sprite(`${theme}/trunk`, {
          at: 'top',
          y: -34,
          size: [92, 210],
          pivot: 'top',
          states: { beg: forever(to({ angle: 12 }, 260), to({ angle: -12 }, 260)) },
          state: 'beg',
        }),
      ),
    ),
  },
});
