import { column, container, full, holder, scene, type SceneSource, sprite, to } from '../../engine/scenes/source.ts';
import { fieldsOf, type Machine } from '../machine.ts';
import { topMostHolder } from '../presentation.ts';
import { autoMenu } from './auto-menu.ts';
import { filled, named } from './edit.ts';
import { fieldsRoom, reelsIn } from './fields.ts';
import { panel, panelHeight, tips, winBox } from './panel.ts';
import type { Around } from './parts.ts';
import { world } from './world.ts';

/** From the middle of an upright screen: there is as much to see above the reels as between them and the panel. */
const reelsY = -103;

/** The whole screen of a machine, as its recipe asks for it. */
export function machineScene(machine: Machine, theme: string, around: readonly Around[]): SceneSource {
  const side = (name: 'left' | 'right') =>
    column(
      {
        id: `${name}Side`,
        at: name,
        safe: true,
        y: -34,
        gap: 16,
        narrow: { x: name === 'left' ? -18 : 18 },
        upright: { at: `bottom ${name}`, flow: 'right', y: -panelHeight + 6 },
        pivot: name,
        states: [
          { show: to({ visible: true, alpha: 1 }, 200), hide: to({ visible: false, alpha: 0 }, 200) },
          { large: to({ scale: 1 }, 300), small: to({ scale: 0.62 }, 300) },
        ],
      },
      around.map((each) => each[name]),
    );
  const root = container(
    { order: -1 },
    world(theme),
    holder('SoundScene', { size: [0, 0] }),
    fieldsRoom(reelsY + 222),
    side('left'),
    side('right'),
    container(
      { at: 'top', y: 78, size: ['100%', 44], upright: { y: 136, size: ['100%', 120] } },
      around.map(({ top }) => top),
    ),
    reelsIn(fieldsOf(machine), theme, { y: 3, narrow: { scale: 0.86 }, upright: { y: reelsY, size: [652, 430] } }, around),
    holder('UnderAllPanels'),
    sprite(`${theme}/bar`, { at: 'bottom', size: ['100%', 102], upright: { size: ['100%', panelHeight] } }),
    // Moves away from a notch and a home bar, and reaches to the edge where there is none.
    container({ safe: true, margin: -24 }, panel(theme), winBox(theme, reelsY + 288), autoMenu(theme), tips(theme)),
    holder('topPanel', { at: 'top', size: ['100%', 70], upright: { size: ['100%', 118] } }, sprite(`${theme}/bar-top`, { size: full })),
    holder(topMostHolder),
  );
  return scene(`game${machine.id}/machine.object`, named(filled(root, around), machine.names));
}
