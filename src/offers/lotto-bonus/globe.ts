import { Game } from '../../engine/game/game.ts';
import type { SceneNode } from '../../engine/nodes/node.ts';
import { flyTo, scaleToFit } from '../../framework/motion/motion.ts';
import { build, holder, label, sceneView, states, type View } from '../../framework/views/view.ts';
import { type Host, IFrames } from '../../runtime/host.ts';
import { par } from '../../runtime/steps.ts';
import { words } from '../../runtime/words.ts';
import { Tumbling } from './tumbling.ts';
import { type Ball, ballPlaces } from './values.ts';

const ballParts = { multiplier: label('multiplierTxt') };
const BallView = sceneView('LottoBonus/Ball/sceneBall.object', {
  ...ballParts,
  color: holder('ballColor'),
  light: states('ballLight', 'default', 'multiplied'),
});
const StrongBallView = sceneView('LottoBonus/Ball/sceneStrongBall.object', ballParts);

const write = (host: Host, view: View<typeof ballParts>, multiplier: number) =>
  void (view.multiplier.text = words(host, 'lotto_times', multiplier));

export async function showBall(host: Host, into: SceneNode, { colorId, multiplier }: Pick<Ball, 'colorId' | 'multiplier'>) {
  const view = await build(host, BallView, into);
  view.color.state = `color${colorId}`;
  write(host, view, multiplier);
  return view;
}
export async function showStrongBall(host: Host, into: SceneNode, { multiplier }: Pick<Ball, 'multiplier'>): Promise<void> {
  write(host, await build(host, StrongBallView, into), multiplier);
}

/** Balls that lie on each other would tremble for ever. */
const restMs = 3500;

interface Inside {
  readonly holder: SceneNode;
  view?: View<typeof BallView.parts>;
}

/** The balls that the player sees before the draw, each in the place of its number. */
export class Globe {
  readonly #balls: readonly Inside[];
  #tumbling: Tumbling | undefined;
  #moving: Host | undefined;

  private constructor(
    private readonly host: Host,
    balls: SceneNode,
  ) {
    this.#balls = ballPlaces.map((_, i) => ({ holder: balls.find(`ball_${i + 1}`)! }));
  }

  static async fill(host: Host, balls: SceneNode, models: readonly Ball[]): Promise<Globe> {
    const globe = new Globe(host, balls);
    await globe.setInitialValues(models);
    return globe;
  }

  async setInitialValues(models: readonly Ball[]): Promise<void> {
    await Promise.all(
      models.map(async (model) => {
        const inside = this.#balls[model.ballId - 1];
        if (!inside) return;
        inside.view ??= await showBall(this.host, inside.holder, model);
        inside.view.color.state = `color${model.colorId}`;
        write(this.host, inside.view, model.multiplier);
      }),
    );
  }

  /** Light shows which one has changed. */
  setMultiplier({ ballId, multiplier }: Ball): void {
    const view = this.#balls[ballId - 1]?.view;
    if (!view) return;
    write(this.host, view, multiplier);
    view.light.state = 'multiplied';
  }

  /** From now on the balls whirl, until `settle`. */
  animate(): void {
    const tumbling = (this.#tumbling = new Tumbling(ballPlaces, 218, 100));
    const homes = this.#balls.map(({ holder: { x, y } }) => ({ x, y }));
    this.#moving = this.host.child();
    this.#moving.on(this.host.get(IFrames), (ms) => {
      tumbling.tick(ms);
      tumbling.balls.forEach(({ x, y, isOut }, i) => {
        const [{ holder }, [atX, atY]] = [this.#balls[i]!, ballPlaces[i]!];
        if (!isOut) Object.assign(holder, { x: homes[i]!.x + x - atX, y: homes[i]!.y + y - atY });
      });
    });
  }

  /** The air stream ends, and the balls fall. */
  settle(): void {
    if (this.#tumbling) this.#tumbling.isBlowing = false;
    this.host.start(async (me) => {
      await me.delay(restMs);
      this.#moving?.end();
    });
  }

  /** One ball leaves through the spout and flies to where it is shown. */
  async draw(ballId: number, target: SceneNode): Promise<void> {
    const holder = this.#balls[ballId - 1]?.holder;
    if (!holder) return; // one more than the globe has room for: it is only seen where it counts
    this.#tumbling!.balls[ballId - 1]!.isOut = true;
    holder.order = ballPlaces.length;
    this.host.get(Game).sounds.play('LottoBonus/drop');
    await this.host.animate(par(flyTo(holder, target, 760, undefined, { x: 0, y: -420 }), scaleToFit(holder, target, 760)));
    holder.visible = false;
  }
}
