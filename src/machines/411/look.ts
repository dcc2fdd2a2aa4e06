import { container, looks, on, par, row, sound, type SourceNode, sprite, text, to, wait } from '../../engine/scenes/source.ts';
import { halo, rays } from '../../framework/look/parts.ts';
import { closedItem, pickScene, placeInTriangle } from '../../machine/kit/pick-bonus.look.ts';
import type { Look } from '../../machine/look/parts.ts';
import { captionOnRight, initialWin, mainButton, present, spinsOnLeft } from '../../machine/look/popups.ts';
import { worldStage } from '../../machine/look/world.ts';
import { iconMultipliers, iconsInMode, modes, scene } from './multipliers.ts';

const wilds = (theme: string, mode: number): SourceNode =>
  row(
    { gap: 2, size: ['own', 120] },
    iconsInMode(mode).map((icon) =>
      container(
        { size: [100, 110] },
        sprite(`symbols/${theme}-wild`, { size: [96, 96] }),
        text(`×${iconMultipliers[icon]}`, 'amount', { at: 'bottom', y: 34, size: [96, 46], fontSize: 42 }),
      ),
    ),
  );

export const look: Look = (theme) => ({
  scenes: {
    'slot/bonus/mudBath.object': pickScene(
      'machine_pick_tub',
      worldStage(theme, '#a88a78', '#ffd890'),
      modes.map((_, item) => closedItem(item, `${theme}/tub`, placeInTriangle(item, modes.length, 300, 330))),
    ),
    'slot/popups/freespins/start@.object': present(
      theme,
      'machine_congratulations',
      mainButton('btn_start'),
      spinsOnLeft({ y: 56 }),
      looks(
        { id: 'multipliers', x: 130, y: -50 },
        Object.fromEntries(modes.map((mode) => [`mode_${iconsInMode(mode).length}`, wilds(theme, mode)])),
      ),
      captionOnRight('machine_wilds_multiply', 56),
      initialWin,
    ),
    [scene]: container(
      {
        states: {
          show: [
            sound('scatter-3'),
            par(to({ alpha: [0, 1] }, 100), on('value', to({ scale: [3, 1], angle: [-14, 0] }, 380, 'spring'))),
            wait(450),
            to({ alpha: 0, scale: 1.3 }, 220, 'in'),
          ],
        },
      },
      rays(620, '#ffd890', { alpha: 0.9, turnMs: 9000 }),
      halo(420, '#5a2c10', { alpha: 0.8 }),
      text('', 'shout', { id: 'value', size: [420, 240], fontSize: 210 }),
    ),
  },
});
