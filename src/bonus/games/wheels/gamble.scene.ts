import {
  button,
  type Child,
  container,
  full,
  type Look,
  on,
  par,
  scene,
  sound,
  type SourceNode,
  sprite,
  text,
  to,
} from '../../../engine/scenes/source.ts';
import { captionButton } from '../../../framework/look/buttons.ts';
import { cover, halo } from '../../../framework/look/parts.ts';
import { beams, glow, moment } from '../../look/moment.ts';
import { wheel } from '../../look/parts.ts';
import { wheelScene } from './look.ts';

const assets = 'WheelGameModule';
const held = { default: to({ brightness: 1, scale: 1 }, 120), taken: to({ brightness: 1.25, scale: 1.08 }, 160, 'spring') };

/** One of the two sides on which the player may lay the win. */
const side = (id: string, colour: 'pink' | 'blue', caption: string, look: Look): SourceNode =>
  button(
    id,
    { size: [230, 190], touchable: false, states: held, ...look },
    sprite(`ui/panel-${colour}`, { size: full }),
    sprite(`${assets}/${id}`, { y: -24, size: [128, 128] }),
    text(caption, 'label', { at: 'bottom', y: -12, size: [200, 44], fontSize: 36 }),
  );

/** The chips that a doubled win is worth. */
const ladder: Child = Array.from({ length: 6 }, (_, i) =>
  container(
    {
      id: `step_${i}`,
      x: (i - 2.5) * 74,
      size: [66, 66],
      states: { on: to({ brightness: 1, alpha: 1, scale: 1 }, 200, 'spring'), off: to({ brightness: 0.45, alpha: 0.7, scale: 0.86 }, 160) },
      state: 'off',
    },
    sprite(`${assets}/chip`, { size: full }),
    text(`×${2 ** i}`, 'label', { size: [58, 30], fontSize: 25 }),
  ),
);

export default scene(
  `${assets}/GambleWheel/game/scene@.object`,
  wheelScene(
    { assets, opens: ['wheelMain', 'stake', 'item_0', 'item_1', 'item_2'], end: { tint: '#7aff8a' } },
    halo(1300, '#2ea85a', { y: 300, alpha: 0.7 }),
    container(
      { upright: { margin: [0, 236, 0, 350] } },
      container(
        { upright: { y: 30, size: [690, 750], fit: 1 } },
        wheel(
          assets,
          { sectors: 16, radius: 200, y: 244, scale: 1.1, narrow: { y: 256, scale: 0.77 }, upright: { y: 0, scale: 1.08 } },
          sprite(`${assets}/die`, { size: [150, 150] }),
        ),
      ),
    ),
    container(
      {
        id: 'stake',
        at: 'top',
        y: 12,
        size: [520, 176],
        upright: { y: 40, scale: 1.1 },
        states: { win: [sound('coins'), to({ scale: 1.14 }, 140), to({ scale: 1 }, 300, 'spring')] },
      },
      sprite('ui/panel-purple', { size: full }),
      text('wheel_gamble', 'caption', { at: 'top', y: 10, size: [460, 26] }),
      text('', 'amount', { id: 'txt_stake', y: -14, size: [460, 66], fontSize: 58 }),
      container({ at: 'bottom', y: -8, size: [480, 66] }, ladder),
    ),
    side('item_0', 'pink', 'wheel_crowns', { at: 'left', x: 8, y: -20, upright: { at: 'bottom left', x: 60, y: -160 } }),
    side('item_1', 'blue', 'wheel_dice', { at: 'right', x: -8, y: -20, upright: { at: 'bottom right', x: -60, y: -160 } }),
    captionButton('item_2', 'bonus_collect', {
      colour: 'gold',
      at: 'bottom right',
      x: -8,
      y: -24,
      size: [230, 84],
      touchable: false,
      states: held,
      narrow: { y: -12, size: [190, 76] },
      upright: { at: 'bottom', x: 0, y: -30, size: [340, 100] },
    }),
    container(
      {
        id: 'lost',
        hidden: true,
        states: {
          show: [
            to({ visible: true }),
            sound(`${assets}/lost`),
            par(to({ alpha: [0, 1] }, 240), on('lostDie', to({ angle: [0, 340], y: [-300, 0] }, 700, 'out'))),
          ],
        },
      },
      cover('#04140c'),
      beams('#2ea85a', 0.35),
      glow(820, '#5ae08a', 0.45),
      container(
        moment.page,
        sprite(`${assets}/hero`, { id: 'lostDie', ...moment.hero, saturation: 0.3 }),
        text('wheel_gamble_lost', 'title', moment.title),
        captionButton('btn_lost', 'bonus_continue', moment.button),
      ),
    ),
  ),
);
