import { curves } from '../../engine/actions/easing.ts';
import { layOut } from '../../engine/layout/layout.ts';
import { SceneNode } from '../../engine/nodes/node.ts';
import type { SpriteNode } from '../../engine/nodes/sprite.ts';
import type { Picture } from '../../engine/render/texture.ts';
import { forever, move, par, play, type Player, start, type Step, wait } from '../../runtime/steps.ts';
import { drawnFor } from './field-geometry.ts';
import { type IconView, nodeIn, spriteIn } from './icon-view.ts';

/** What lies behind a symbol, and an animation that it has in the machine's icons scene. */
export interface CellLook {
  /** Shines when it wins. */
  readonly frame: Picture | undefined;
  /** Hides the reel beneath it. */
  readonly ground?: Picture | undefined;
  /** One of the machine's best symbols, which dance when they win. */
  readonly isBest?: boolean;
  readonly animation: (state: string) => SceneNode | undefined;
  /** The states in which that wins. */
  readonly winAnimations: readonly string[];
}

/** A symbol above the reels, where nothing cuts it off: it jumps when it wins, flies away, or stays while the reels turn beneath it. */
export class CellView extends SceneNode {
  readonly #ground: SpriteNode;
  readonly #light: SpriteNode;
  /** At the symbol's middle, and as large as it is on its reel. */
  readonly #seat = nodeIn(this, { order: 1 });
  readonly symbol: IconView;
  #own: SceneNode | undefined;
  #repeated: object | undefined;
  /** It fills several cells. */
  isBig = false;

  constructor(
    into: SceneNode,
    readonly icon: number,
    makeSymbol: (into: SceneNode) => IconView,
    private readonly look: CellLook,
    private readonly player: Player,
  ) {
    super(into.game);
    into.add(this);
    this.#ground = spriteIn(this, look.ground, { hidden: !look.ground });
    this.#light = spriteIn(this, look.frame, { alpha: 0, hidden: !look.frame });
    this.symbol = makeSymbol(this.#seat);
  }

  fit(width: number, height: number, scale: number): void {
    Object.assign(this, { width, height });
    for (const node of [this.#ground, this.#light]) Object.assign(node, { x: width / 2, y: height / 2, width, height });
    Object.assign(this.#seat, { x: width / 2, y: height / 2, scale });
  }

  /** Written over the symbol, such as what a coin is worth. */
  write(text: string, at: 'middle' | 'bottom'): void {
    this.symbol.mark([{ text, at }, ...this.symbol.marks.filter(({ picture, scene }) => picture || scene)]);
  }

  /** What it does in a state of its own animation, or in those that every symbol has; in others it just lies there. */
  play(state: string): Step {
    const [light, symbol] = [this.#light, this.symbol];
    const shine = (alpha: number, ms: number) => move(light, { alpha }, ms);
    const jump = (scale: number) => move(symbol, { scale }, 250, curves.spring);
    this.#repeated = undefined;
    if (state === 'repeated') return this.#repeat();
    const shown = (state === 'win' && this.look.winAnimations.find((each) => this.#animation(each))) || state;
    const own = this.#animation(shown);
    if (own) return par(play(own, shown), state === 'win' && shine(1, 120));
    if (state === 'blink') return [1, 2, 3].map(() => [shine(1, 200), wait(50), shine(0, 200), wait(50)]);
    const lean = (angle: number) => move(symbol, { angle }, 145);
    if (state === 'win' && this.isBig) return [par(shine(1, 120), jump(1.05)), wait(580), jump(1)]; // it would cover its neighbours
    if (state === 'win' && this.look.isBest) return [par(shine(1, 120), jump(1.24)), [-9, 9, -6, 0].map(lean), jump(1)];
    if (state === 'win') return [par(shine(1, 120), jump(1.12)), wait(580), jump(1)];
    if (state === 'land') return [() => void (symbol.scale = 1.3), jump(1)];
    if (state === 'fly') return [jump(1.25), move(symbol, { scale: 0.45 }, 480)];
    if (state === 'collect') return [par(shine(1, 80), jump(1.2)), par(shine(0, 200), jump(1))];
    return undefined;
  }

  /** Wins again and again until the next state; nobody waits for it. */
  #repeat(): undefined {
    const again = (): Step => {
      const step = this.play('win');
      this.#repeated = action;
      return step;
    };
    const action = start(forever(again), this.player);
    this.#repeated = action;
    this.animate((ms) => this.#repeated !== action || action.tick(ms) !== false);
  }

  #animation(state: string): SceneNode | undefined {
    if (this.#own?.states?.has(state)) return this.#own;
    this.#own?.parent?.dispose();
    this.#own = this.look.animation(state);
    this.symbol.picture.hidden = this.#own !== undefined;
    if (!this.#own) return undefined;
    const box = nodeIn(this.symbol, drawnFor);
    box.add(this.#own);
    layOut(box);
    return this.#own;
  }
}
