import { curves } from '../engine/actions/easing.ts';
import { fills } from '../engine/layout/layout.ts';
import { SceneNode } from '../engine/nodes/node.ts';
import type { Host, Place } from '../runtime/host.ts';
import type { Life } from '../runtime/life.ts';
import { type Disposable, Signal } from '../runtime/signal.ts';
import { move, par } from '../runtime/steps.ts';
import { arrive, leave } from './motion.ts';
import { Veil } from './veil.ts';

/**
 * A part of the screen. Views are built in `view`; popups stand above it, one at a time, and the popups of a popup above
 * that one. Whoever holds a place ends with it.
 */
export class ViewContext implements Place, Disposable {
  readonly #root: SceneNode;
  readonly #popups: SceneNode;
  readonly view: SceneNode;
  readonly #left = new Signal();
  #isTaken = false;

  constructor(
    into: SceneNode,
    private readonly depth = 0,
  ) {
    this.#root = filling(into);
    this.view = filling(this.#root);
    this.#popups = filling(this.#root);
  }

  get isAlive(): boolean {
    return !this.#root.life.ended;
  }

  dispose(): void {
    this.#root.dispose();
  }

  /** A place above this one for `owner` alone, as soon as nobody else has it. */
  async lock(owner: Life): Promise<ViewContext> {
    owner.own(this.#root.life.own(() => owner.end()));
    while (this.#isTaken) await owner.next(this.#left);
    this.#isTaken = true;
    const place = new ViewContext(this.#popups, this.depth + 1);
    place.#root.life.own(() => {
      this.#isTaken = false;
      this.#left.emit();
    });
    return place;
  }

  /** Shows a popup until it is answered, and gives the answer when it has gone. */
  async showModal<R>(popup: SceneNode, answer: Promise<R>, owner: Host): Promise<R> {
    const veil = new Veil(popup.game);
    const dark = this.depth > 1 ? 0.45 : 0.72; // veils add up
    this.view.add(veil);
    this.view.add(popup);
    const coming = owner.child();
    coming.start((me) => me.animate(par(arrive(popup), move(veil, { alpha: dark }, 180, curves.out))));
    const result = await answer;
    coming.end();
    popup.enabled = false;
    await owner.animate(par(leave(popup), move(veil, { alpha: 0 }, 160, curves.in)));
    return result;
  }
}

export function filling(parent: SceneNode): SceneNode {
  const node = new SceneNode(parent.game);
  node.layout = fills;
  parent.add(node);
  return node;
}
