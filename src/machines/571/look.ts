import { container, full, looks, on, par, row, sound, type SourceNode, sprite, text, to, wait } from '../../engine/scenes/source.ts';
import { halo } from '../../framework/look/parts.ts';
import { choiceCard, pickScene } from '../../machine/kit/pick-bonus.look.ts';
import { burst, flare, flash, sparks } from '../../machine/look/light.ts';
import { type Look, onlyWithRoom, pictureOfIcon, small } from '../../machine/look/parts.ts';
import { worldStage } from '../../machine/look/world.ts';
import type { Machine } from '../../machine/machine.ts';
import { largest, rings } from './rings.ts';

const sizes = Array.from({ length: largest }, (_, i) => i + 1);
const scaleAt = (size: number) => 0.55 + 0.15 * size;

const food = (machine: Machine, icon: number, size: number): SourceNode =>
  sprite(`symbols/${pictureOfIcon(machine, icon)}`, { size: [size, size] });

/** A toad that grows, and beneath it what it likes to eat. */
const toad = (theme: string, machine: Machine): SourceNode => {
  const icons = [...new Set(rings.flatMap((ring): readonly number[] => ring.icons))];
  const plate = (size: number) => Object.fromEntries(icons.map((icon) => [`icon_${icon}`, food(machine, icon, size)]));
  return container(
    { size: [168, 220], narrow: small, upright: { size: [262, 120] } },
    sprite(`${theme}/panel`, { size: full }),
    halo(170, '#c8ff9a', { y: -36, alpha: 0.6, upright: { x: -74, y: 0 } }),
    container(
      {
        id: 'character',
        y: -38,
        narrow: { y: 0, scale: 0.8 },
        upright: { x: -74, y: 0, scale: 0.84 },
        states: Object.fromEntries(
          sizes.flatMap((size) => [
            [`size_${size}`, [on('body', to({ scale: scaleAt(size) })), on('txt_size', to({ alpha: size > 1 ? 1 : 0 }))]],
            [
              `grow_${size}`,
              [
                sound('win-2'),
                on('txt_size', to({ alpha: 1 })),
                on('body', to({ scale: scaleAt(size) * 0.8 }, 140)),
                par(on('body', to({ scale: scaleAt(size) }, 480, 'spring')), flare(600), burst(120)),
                wait(250),
              ],
            ],
          ]),
        ),
        state: 'size_1',
      },
      sprite(`${theme}/toad`, { id: 'body', size: [144, 144] }),
      container({ id: 'txt_size', x: 52, y: -44, alpha: 0 }, sprite('ui/star', { size: [50, 50] })),
      flash('#c8ff9a'),
      sparks,
    ),
    looks(
      { id: 'icon_indicator', at: 'bottom', y: -12, size: [150, 66], ...onlyWithRoom, upright: { at: 'right', x: -8, y: 0 } },
      {
        none: text('machine_toad_hungry', 'caption', { size: [146, 64], wrap: true, fontSize: 26 }),
        two_icons: row(
          { gap: 6, size: ['own', 'own'] },
          looks({ id: 'two_icons_states_left', size: [66, 66] }, plate(66)),
          looks({ id: 'two_icons_states_right', size: [66, 66] }, plate(66)),
        ),
        ...plate(66),
      },
    ),
  );
};

export const look: Look = (theme, machine) => ({
  around: { left: toad(theme, machine) },
  scenes: {
    'slot/bonus/ChooseMiniGame.object': pickScene(
      'machine_feed_toad',
      worldStage(theme, '#8ac8a0', '#c8ff9a'),
      rings.map(({ icons }, mode) =>
        choiceCard(
          theme,
          { item: mode, count: rings.length, caption: `machine_ChooseMiniGame_${mode}`, light: '#c8ff9a' },
          row(
            { y: 50, gap: 10, size: ['own', 'own'] },
            icons.map((icon) => food(machine, icon, 104)),
          ),
        ),
      ),
    ),
  },
});
