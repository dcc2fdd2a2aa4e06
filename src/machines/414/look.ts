import { container, full, sprite, to } from '../../engine/scenes/source.ts';
import { closedItem, pickScene, placeOf } from '../../machine/kit/pick-bonus.look.ts';
import type { Look } from '../../machine/look/parts.ts';
import { worldStage } from '../../machine/look/world.ts';

const hens = 5;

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
          sprite(`${theme}/straw`, { at: 'bottom', x: side * 262, y: 62, angle: side * -4, upright: { x: side * 214 } }),
        ),
        [-1, 1].map((side) =>
          sprite(`${theme}/straw`, { at: side < 0 ? 'left' : 'right', x: side * 176, y: 40, angle: side * 78, upright: { gone: true } }),
        ),
      ),
    },
  },
  scenes: {
    'slot/bonus/hens.object': pickScene(
      'machine_pick_hen',
      worldStage(theme, '#c89a8a', '#ffd060'),
      container(
        { id: 'anim' },
        container(
          { id: 'item_holder' },
          Array.from({ length: hens }, (_, item) => closedItem(item, `${theme}/hen`, placeOf(item, hens))),
        ),
      ),
    ),
  },
});
