import { container, full, sprite, text, to } from '../../engine/scenes/source.ts';
import { lineOf } from '../../machine/kit/free-spins.ts';
import { closedItem, pickScene, placeOf } from '../../machine/kit/pick-bonus.look.ts';
import type { Look } from '../../machine/look/parts.ts';
import { hint, line, mainButton, pair, present, total } from '../../machine/look/popups.ts';
import { worldStage } from '../../machine/look/world.ts';

const nests = 5;

export const look: Look = (theme) => ({
  around: {
    inside: {
      seat_1: container(
        {
          id: 'reel_background',
          size: full,
          alpha: 0,
          states: { coin_grab: to({ alpha: 1 }, 400), default: to({ alpha: 0 }, 300) },
          state: 'default',
        },
        [-1, 0, 1].map((side) =>
          sprite(`${theme}/straw`, { at: 'bottom', x: side * 262, y: 98, angle: side * -4, upright: { x: side * 214 } }),
        ),
        [-1, 1].map((side) => sprite(`${theme}/straw`, { x: side * 418, y: 30, angle: side * 88, upright: { x: side * 382 } })),
      ),
    },
  },
  scenes: {
    'slot/bonus/nests.object': pickScene(
      'machine_pick_nest',
      worldStage(theme, '#c89a8a', '#ffd060'),
      container(
        { id: 'anim' },
        container(
          { id: 'item_holder' },
          Array.from({ length: nests }, (_, item) => closedItem(item, `${theme}/nest`, placeOf(item, nests))),
          container(
            {
              id: lineOf('txt_freeSpins'),
              hidden: true,
              states: { show: [to({ visible: true }), to({ scale: [0.4, 1] }, 320, 'spring')] },
            },
            text('', 'shout', { id: 'txt_freeSpins', y: 186, size: [300, 100], fontSize: 88, upright: { y: 380 } }),
            text('machine_free_spins', 'title', { y: 252, size: [400, 48], fontSize: 40, upright: { y: 450 } }),
          ),
        ),
      ),
    ),
    'slot/coinGrab/popups/start@.object': present(
      theme,
      'machine_full_nest',
      mainButton('btn_start'),
      pair('coin', { y: -40 }),
      sprite(`${theme}/nest`, { y: -50, size: [230, 230] }),
      line('machine_eggs_stay', { at: 'bottom', y: -66, fontSize: 40 }),
      hint('machine_eggs_rule'),
    ),
    'slot/coinGrab/popups/win@.object': total(theme, 'machine_full_nest', 'coin'),
  },
});
