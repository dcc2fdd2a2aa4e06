import { Signal } from '../../runtime/signal.ts';
import type { Game } from '../game/game.ts';
import { SceneNode } from '../nodes/node.ts';
import { registerProperties } from '../nodes/properties.ts';
import type { Vector2D } from '../nodes/values.ts';
import type { Glide } from './glide.ts';

/** What lists, areas and tables share: how they scroll, and what they tell of it. */
export abstract class ScrollViewNode extends SceneNode {
  /** How a finger moves it. */
  readonly scrollBehaviour = {
    /** Units by which it gives beyond its ends. With 0 it stops dead there; unless said, it gives as much as is seen of it. */
    resistance: undefined as number | undefined,
    /** Units that it moves for one of the finger. */
    sensitivity: 1,
    /** Lets the finger go, and stops. */
    cancel: (): void => this.#cancel(),
  };
  /** How `scrollTo` moves it. */
  readonly scrollToBehaviour = {
    /** Unless said, a spring pulls it there in about half a second. */
    durationInSeconds: undefined as number | undefined,
    cancel: (): void => this.#cancel(),
  };
  /** Units that it moves for one of the mouse wheel. */
  wheelSensitivity = 1;

  readonly scrolled = new Signal();
  /** It has come to rest, after a finger has let it go or code has sent it somewhere. */
  readonly scrollFinished = new Signal();
  /** A finger has come down there, in units of the screen, on the view or on something in it. */
  readonly pointTouch = new Signal<Vector2D>();
  /** It has left again, without having scrolled. */
  readonly pointTouchUp = new Signal<Vector2D>();

  constructor(game: Game) {
    super(game);
    // One that nobody has given a size takes that of its parent, when it first comes on the screen.
    this.animate(() => {
      if (!this.layout && this.width + this.height === 0 && this.parent) this.boxSize = this.parent.boxSize;
      return true;
    });
  }

  /** The point of the content that lies in the top left corner. */
  abstract contentOffset: Vector2D;
  /** The same from left to right alone. */
  get scrollX(): number {
    return this.contentOffset.x;
  }
  set scrollX(x: number) {
    this.contentOffset = { x, y: this.contentOffset.y };
  }
  get resistance(): number {
    return this.scrollBehaviour.resistance ?? NaN;
  }
  set resistance(units: number) {
    this.scrollBehaviour.resistance = units;
  }
  /** How it stands along an axis, 0 for to the right and 1 for down. */
  abstract glideAlong(axis: number): Glide | undefined;

  #cancel(): void {
    for (const axis of [0, 1]) this.glideAlong(axis)?.halt();
  }
}

registerProperties(ScrollViewNode, {
  ViewPortSize: ['SIZE', 'boxSize'],
  ContentOffset: ['VECTOR_2D', 'contentOffset'],
  Resistance: ['FLOAT', 'resistance'],
});
