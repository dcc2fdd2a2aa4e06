import type { Game } from '../../../src/engine/game/game.ts';
import { fills } from '../../../src/engine/layout/layout.ts';
import { SceneNode } from '../../../src/engine/nodes/node.ts';
import { SpriteNode } from '../../../src/engine/nodes/sprite.ts';
import type { Brush } from '../../../src/engine/render/quads.ts';
import { compileScene } from '../../../src/engine/scenes/compile.ts';
import { SceneFile } from '../../../src/engine/scenes/scene-file.ts';
import page from './nodes.scene.ts';

/** What pictures can do. */
export function nodes(game: Game): void {
  const root = new SceneFile(compileScene(page), page.path).create(game);
  game.screen.add(root);

  const effects = [{ saturation: 0 }, { brightness: 1.6 }, { hue: 120 }, { add: [0.4, 0.4, 0.4] }] as const;
  for (const [i, effect] of effects.entries()) root.find('effects')!.children[i]!.effect = effect;

  const shine = root.find('shine')!;
  shine.mask = root.findAs(SpriteNode, 'star');

  const flag = new Flag(game);
  flag.layout = fills;
  root.find('flag')!.add(flag);

  root.animate(() => {
    shine.x = Math.sin(game.gameTime.totalTime / 600) * 160;
    flag.repaint();
    return false;
  });
}

/** Waves. */
class Flag extends SceneNode {
  override paint(brush: Brush): void {
    const { texture, at } = this.game.content.picture('ui/ribbon-gold')!;
    const corner = (x: number, y: number) => ({
      x: x * this.width,
      y: y * this.height + Math.sin(x * 9 - this.game.gameTime.totalTime / 200) * 16 * x,
      u: at[0] + x * at[2],
      v: at[1] + y * at[3],
    });
    const parts = 20;
    for (let i = 0; i < parts; i++) {
      const [left, right] = [i / parts, (i + 1) / parts];
      brush.bent(texture, [corner(left, 0), corner(right, 0), corner(left, 1), corner(right, 1)]);
    }
  }
}
