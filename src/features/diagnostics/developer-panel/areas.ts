import { Game } from '../../../engine/game/game.ts';
import { FillNode } from '../../../engine/nodes/fill.ts';
import { SceneNode } from '../../../engine/nodes/node.ts';
import { rgba } from '../../../engine/nodes/values.ts';
import { Screen } from '../../../framework/screen/screen.ts';
import { isSeen } from '../../../framework/views/nodes.ts';
import type { Host } from '../../../runtime/host.ts';
import { forever, wait } from '../../../runtime/steps.ts';

/** Colours the boxes of all nodes on the screen, or of those that take touches. */
export const showAreas =
  (of: 'bounds' | 'touches') =>
  async (host: Host): Promise<void> => {
    const game = host.get(Game);
    const layer = host.own(new SceneNode(game));
    host.get(Screen).flights.add(layer);
    const draw = () => {
      layer.disposeChildren();
      for (const node of game.screen.all(SceneNode)) {
        if (node === layer || node.width <= 0 || node.height <= 0 || !isSeen(node) || (of === 'touches' && !node.touch)) continue;
        const { x, y, width, height } = node.bounds();
        const box = Object.assign(new FillNode(game), {
          color: of === 'touches' ? rgba(255, 60, 60) : rgba(60, 140, 255),
          alpha: of === 'touches' ? 0.25 : 0.08,
          pivotX: 0,
          pivotY: 0,
        });
        layer.add(box);
        const { x: left, y: top } = layer.fromScreen({ x, y });
        box.place(left, top, width, height);
      }
    };
    await host.animate(forever(draw, wait(500)));
  };
