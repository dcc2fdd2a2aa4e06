import { container, forever, on, par, repeat, sound, type SourceNode, sprite, text, to, wait } from '../../engine/scenes/source.ts';
import { captionButton } from '../../framework/look/buttons.ts';
import { rays } from '../../framework/look/parts.ts';
import { pickScene } from '../../machine/kit/pick-bonus.look.ts';
import type { Look } from '../../machine/look/parts.ts';
import { worldStage } from '../../machine/look/world.ts';
import { banner, choose, multiplierOn, options, scene, spinsOn } from './banners.ts';

const tints = ['#2ac8b8', '#ffb02e', '#ff5a8a', '#a05aff'];

const flying = (option: number): SourceNode => {
  const [column, row] = [option % 2, Math.floor(option / 2)];
  return container(
    {
      size: [540, 190],
      x: (column - 0.5) * 570,
      y: row * 226 - 96,
      narrow: { x: (column - 0.5) * 452, scale: 0.77 },
      upright: { x: 0, y: option * 222 - 212, scale: 1.14 },
    },
    container(
      {
        id: banner(option),
        states: {
          win: [
            sound('win-3'),
            par(
              on(`light_${option}`, to({ alpha: 1 }, 240)),
              on(`chopper_${option}`, repeat(3, to({ y: -16, angle: -8 }, 130), to({ y: 0, angle: 0 }, 130))),
              to({ scale: 1.08 }, 340, 'spring'),
            ),
          ],
          dim: par(to({ alpha: 0.45, tint: '#6a6a9a' }, 300), to({ scale: 0.94 }, 300)),
        },
      },
      container({ id: `light_${option}`, alpha: 0 }, rays(760, tints[option]!, { turnMs: 8000 })),
      container(
        {
          id: `flight_${option}`,
          states: { hover: [wait(option * 260), forever(to({ y: -9 }, 900, 'linear'), to({ y: 9 }, 900, 'linear'))] },
          state: 'hover',
        },
        sprite('351/banner', { at: 'left', size: [390, 130], tint: tints[option]! }),
        sprite('351/chopper', { id: `chopper_${option}`, at: 'right', x: 12, y: -8, size: [170, 170] }),
        text('', 'shout', { id: spinsOn(option), at: 'left', x: 34, y: -18, size: [130, 80], fontSize: 72 }),
        text('machine_free_spins', 'title', { at: 'left', x: 20, y: 30, size: [160, 28], fontSize: 24 }),
        text('', 'amount', { id: multiplierOn(option), at: 'left', x: 184, y: 0, size: [150, 92], fontSize: 76 }),
      ),
    ),
    captionButton(choose(option), 'machine_take_off', {
      at: 'bottom',
      x: -76,
      y: 16,
      size: [190, 58],
      states: { dim: par(to({ alpha: 0.3 }, 300), to({ scale: 0.9 }, 300)) },
    }),
  );
};

export const look: Look = (theme) => ({
  scenes: {
    [scene]: pickScene('machine_choose', worldStage(theme, '#3a78a0', '#7affe8'), [...options.keys()].map(flying)),
  },
});
