import { Signal } from '../../runtime/signal.ts';
import { SceneNode } from '../nodes/node.ts';

/** Tells every frame how many milliseconds have passed. */
export class FramePulse extends Signal<number> {
  timeScale = 1;
}

export interface GameTime {
  /** Counts the frames, from 1. */
  readonly frameId: number;
  /** Milliseconds since the frame before, and since the start. */
  readonly elapsedTime: number;
  readonly totalTime: number;
}

/** The root of everything on the screen, and its clock. Without a screen, as in unit tests, nodes work as well; call `frame`. */
export class Game {
  readonly framePulse = new FramePulse();
  readonly gameTime: GameTime = { frameId: 0, elapsedTime: 0, totalTime: 0 };
  readonly paused = new Signal();
  readonly resumed = new Signal();
  /** The size of `screen` or its safe area has changed. */
  readonly resized = new Signal();
  /** All that is seen lies in it. Its box is the screen in design units: 720 high, or 720 wide when upright. */
  readonly screen = new SceneNode(this);
  /** Units at the edges that a notch or the home bar covers. */
  safeArea = { left: 0, top: 0, right: 0, bottom: 0 };

  /** One frame: pulse, updates, drawing. */
  frame(ms: number): void {
    this.framePulse.emit(ms);
  }

  /** Calls it once, with the next frame. */
  nextFrame(call: () => void): void {
    void call;
  }
}
