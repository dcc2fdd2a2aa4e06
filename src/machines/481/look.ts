import { button, on, par, sound, type SourceNode, sprite, text, to, wait } from '../../engine/scenes/source.ts';
import { halo } from '../../framework/look/parts.ts';
import { flyingIcon } from '../../machine/kit/flying-icons.look.ts';
import { flyIconScene } from '../../machine/kit/flying-icons.ts';
import { left, lightBehind, pickScene, placeOf } from '../../machine/kit/pick-bonus.look.ts';
import type { Look } from '../../machine/look/parts.ts';
import { captionOnRight, mainButton, present, spinsOnLeft } from '../../machine/look/popups.ts';
import { worldStage } from '../../machine/look/world.ts';
import { prizes, scene } from './hat.ts';

/** The rabbit comes out with what is won. */
const hat = (theme: string, item: number): SourceNode =>
  button(
    `item_${item}`,
    {
      size: [210, 260],
      ...placeOf(item, prizes.length, 224),
      states: {
        left,
        open: [
          sound('coins'),
          par(
            on('light', to({ alpha: 1 }, 200)),
            on('rabbit', to({ alpha: 1 }), to({ y: [0, -124], scale: [0.5, 1] }, 420, 'spring')),
            on('value', to({ scale: [0, 1] }, 420, 'spring')),
          ),
          wait(1000),
        ],
      },
    },
    lightBehind(520, '#f0d8ff'),
    halo(280, '#d8a8ff', { alpha: 0.6 }),
    sprite(`${theme}/rabbit`, { id: 'rabbit', y: 40, alpha: 0, size: [170, 170] }),
    sprite(`${theme}/hat`, { y: 56, size: [210, 210] }),
    text('', 'shout', { id: 'value', y: 66, size: [250, 84], fontSize: 60 }),
  );

export const look: Look = (theme) => ({
  scenes: {
    [flyIconScene]: flyingIcon(`symbols/${theme}-carrot`),
    [scene]: pickScene(
      'machine_pick_hat',
      worldStage(theme, '#7050a0', '#f0b0ff'),
      prizes.map((_, item) => hat(theme, item)),
    ),
    'slot/popups/freespins/start@.object': present(
      theme,
      'machine_congratulations',
      mainButton('btn_start'),
      spinsOnLeft(),
      sprite(`${theme}/rabbit`, { x: 150, y: -86, size: [150, 150] }),
      text('', 'amount', { id: 'txt_ways_win', x: 150, y: 30, size: [250, 74], fontSize: 66 }),
      captionOnRight('machine_ways'),
    ),
  },
});
