import type { Game } from '../../src/engine/game/game.ts';
import { openGame } from '../../src/engine/game/open-game.ts';
import { SceneNode } from '../../src/engine/nodes/node.ts';
import { SpriteNode } from '../../src/engine/nodes/sprite.ts';
import type { Brush } from '../../src/engine/render/quads.ts';
import type { Picture } from '../../src/engine/render/texture.ts';
import { TextNode } from '../../src/engine/text/text-node.ts';

/** A picture that waves. */
class Flag extends SceneNode {
  constructor(
    game: Game,
    private readonly picture: Picture,
  ) {
    super(game);
  }
  override paint(brush: Brush): void {
    const { texture, at } = this.picture;
    const corner = (x: number, y: number) => ({
      x: x * this.width,
      y: y * this.height + Math.sin(x * 9 - this.game.gameTime.totalTime / 200) * 12 * x,
      u: at[0] + x * at[2],
      v: at[1] + y * at[3],
    });
    for (let i = 0; i < 20; i++)
      brush.bent(texture, [corner(i / 20, 0), corner((i + 1) / 20, 0), corner(i / 20, 1), corner((i + 1) / 20, 1)]);
  }
}

/** Everything that nodes can do by themselves, on one screen. */
async function nodes(): Promise<void> {
  const canvas = document.createElement('canvas');
  document.body.append(canvas);
  const game = await openGame(canvas);
  const sprite = (name: string, x: number, y: number, size?: [number, number], into: SceneNode = game.screen) => {
    const node = new SpriteNode(game);
    node.shown = game.content.picture(name);
    if (!node.shown) console.error(`No picture ${name}`);
    node.x = x;
    node.y = y;
    if (size) [node.width, node.height] = size;
    into.add(node);
    return node;
  };
  sprite('ui/panel-purple', 640, 360, [1240, 680]);
  for (const [i, width] of [60, 90, 160, 320].entries()) sprite('ui/button-green', 120 + i * 180, 90, [width, 72]);
  for (const [i, height] of [24, 40, 72, 110].entries()) sprite('ui/button-green', 120 + i * 180, 190, [150, height]);
  const window = new SceneNode(game);
  window.clip = true;
  window.place(900, 150, 300, 180);
  game.screen.add(window);
  sprite('ui/panel-blue', 150, 90, [300, 180], window);
  const chest = sprite('ui/chest', 150, 90, undefined, window);
  const rays = sprite('fx/rays', 400, 450);
  rays.blend = 'add';
  const coin = sprite('fx/coin-1', 400, 450);
  const tinted = sprite('ui/chest', 700, 450);
  tinted.color = 0xff6040ff;
  const faded = sprite('ui/chest', 900, 450);
  faded.alpha = 0.4;
  const effects = [{ saturation: 0 }, { brightness: 1.6 }, { contrast: 0.4 }, { hue: 120 }, { add: [0.3, 0.3, 0.3] }] as const;
  for (const [i, effect] of effects.entries()) sprite('ui/chest', 1130, 250 + i * 90, [70, 60]).effect = effect;

  // Light that runs over a picture and nowhere else.
  const logo = sprite('ui/star', 700, 300, [120, 120]);
  const shine = sprite('fx/halo', 700, 300, [90, 300]);
  shine.mask = logo;
  shine.blend = 'add';

  const flag = new Flag(game, game.content.picture('ui/panel-gold')!);
  flag.place(900, 560, 300, 60);
  game.screen.add(flag);

  const text = new TextNode(game, { style: game.content.style('title') });
  text.text = 'NODES';
  text.x = 640;
  text.y = 620;
  game.screen.add(text);
  game.screen.animate((ms) => {
    const t = game.gameTime.totalTime / 1000;
    chest.x = 150 + Math.sin(t) * 180;
    rays.angle += ms * 0.012;
    coin.scaleX = Math.cos(t * 3);
    shine.x = 700 + Math.sin(t * 2) * 100;
    flag.repaint();
    return false;
  });
  Object.assign(globalThis, { game });
}

await nodes();
