import { Life } from '../../runtime/life.ts';
import { type Disposable, Signal } from '../../runtime/signal.ts';
import type { Content } from '../content/content.ts';
import { Keyboard } from '../input/keyboard.ts';
import { Touches } from '../input/touch.ts';
import { layOut } from '../layout/layout.ts';
import type { Sounds } from '../media/sounds.ts';
import { SceneNode } from '../nodes/node.ts';
import type { Device } from '../platform/platform.ts';
import { Stage } from '../render/stage.ts';
import { guarded } from './guarded.ts';

/** Tells in every frame how many milliseconds have passed. */
export class FramePulse extends Signal<number> {
  /** Holds for the animations of scenes too. */
  timeScale = 1;

  override add(listener: (ms: number) => void): Disposable {
    return super.add((ms) => guarded(listener, ms));
  }
  override emit(ms: number): void {
    super.emit(ms * this.timeScale);
  }
}

export interface GameTime {
  /** Counts the frames, from 1. */
  frameId: number;
  /** Milliseconds since the frame before, and since the start. */
  elapsedTime: number;
  totalTime: number;
}

interface Animation {
  readonly node: SceneNode;
  readonly tick: (ms: number) => boolean;
  /** How fast time went for the node when `paceChanges` stood at that number. */
  speed: number;
  speedAt: number;
}

/** The root of everything on the screen, and its clock. Without a screen, as in unit tests, nodes work as well; call `frame`. */
export class Game {
  /** Owns what ends with the game. */
  readonly life = new Life();
  readonly stage = new Stage();
  readonly framePulse = new FramePulse();
  readonly gameTime: GameTime = { frameId: 0, elapsedTime: 0, totalTime: 0 };
  /** The player has left the game for something else. */
  isPaused = false;
  readonly paused = new Signal();
  readonly resumed = new Signal();
  /** The size of `screen` or its safe area has changed. */
  readonly resized = new Signal();
  readonly buttonPressed = new Signal();
  /** Set at the start. Devices that can't vibrate keep still. */
  vibrationDevice: { vibrate(ms: number): void } = { vibrate() {} };
  /** A tap has started something that takes a while: until the promise is settled. */
  readonly tapStarted = new Signal<Promise<unknown>>();
  /** What a tap has started has failed, and the player should know. */
  readonly tapFailed = new Signal<unknown>();
  /** All that is seen lies in it. Its box is the screen in design units: 720 high, or 720 wide when upright. */
  readonly screen = new SceneNode(this);
  /** Units at the edges that a notch or the home bar covers. */
  safeArea = { left: 0, top: 0, right: 0, bottom: 0 };
  /** Pixels for one unit. */
  density = 1;
  readonly keyboard = new Keyboard();
  readonly touches = new Touches(this);
  /** Set by whoever makes the game. */
  content!: Content;
  sounds!: Sounds;
  device!: Device;
  /** Where it is drawn. */
  canvas!: HTMLCanvasElement;
  /** The names of what it draws and sounds with. */
  readonly apis = { graphics: '', audio: '' };

  constructor() {
    this.screen.pivotX = this.screen.pivotY = 0;
    this.resized.add(() => layOut(this.screen));
  }

  get gameState(): 'Running' | 'Paused' | 'Terminated' {
    return this.life.ended ? 'Terminated' : this.isPaused ? 'Paused' : 'Running';
  }
  /** Ends the game for good: no frame runs any more, all nodes end, sounds stop, and the packages leave the memory. */
  terminate(): void {
    this.touches.enabled = false;
    this.life.end();
    this.screen.dispose();
  }
  dispose(): void {
    this.terminate();
  }

  /** Counts what may change how fast time goes for some node: nodes that come, go, rest or hurry. */
  paceChanges = 0;
  #animations: Animation[] = [];
  #nextFrame: (() => void)[] = [];
  #beforeDraw: (() => void)[] = [];
  #later: { readonly time: number; readonly call: () => void }[] = [];
  /** The time of the first of them. */
  #due = Infinity;

  /** One frame, up to the moment when everything is in its place. */
  frame(ms: number): void {
    if (this.life.ended) return;
    const { gameTime } = this;
    gameTime.frameId++;
    gameTime.elapsedTime = ms;
    gameTime.totalTime += ms;
    this.framePulse.emit(ms);
    if (gameTime.totalTime >= this.#due) this.#callDue();
    if (this.#nextFrame.length > 0) callAll(this.#nextFrame.splice(0));
    if (this.#animations.length > 0) this.#animate(ms * this.framePulse.timeScale);
    if (this.#beforeDraw.length > 0) callAll(this.#beforeDraw);
    this.stage.settle(this.screen);
  }

  /** Calls it once, with the next frame, unless it is taken back before that frame begins its calls. */
  nextFrame(call: () => void): Disposable {
    const own = () => call();
    this.#nextFrame.push(own);
    return { dispose: () => void (this.#nextFrame = this.#nextFrame.filter((other) => other !== own)) };
  }
  /** Calls it once, with the first frame at that `totalTime`. Until then it costs nothing. */
  at(time: number, call: () => void): void {
    this.#later.push({ time, call });
    this.#due = Math.min(this.#due, time);
  }

  #callDue(): void {
    this.#due = Infinity;
    for (const { time, call } of this.#later.splice(0))
      if (time <= this.gameTime.totalTime) guarded(call, undefined);
      else this.at(time, call);
  }

  /** Calls it once, after all that moves in this frame and before it is drawn. */
  beforeDraw(call: () => void): void {
    this.#beforeDraw.push(call);
  }

  /** Calls `tick` as `SceneNode.animate` says. */
  animate(node: SceneNode, tick: (ms: number) => boolean): void {
    this.#animations.push({ node, tick, speed: 0, speedAt: -1 });
  }
  #animate(ms: number): void {
    const animations = this.#animations;
    const { length } = animations; // those that begin now move with the next frame
    let kept = 0;
    for (let i = 0; i < animations.length; i++) {
      const animation = animations[i]!;
      if (i < length && this.#isOver(animation, ms)) continue;
      animations[kept++] = animation;
    }
    if (kept < animations.length) animations.length = kept;
  }
  /** One that fails is over. */
  #isOver(animation: Animation, ms: number): boolean {
    const { node, tick } = animation;
    if (node.isDisposed) return true;
    if (animation.speedAt !== this.paceChanges) {
      animation.speed = this.#speed(node);
      animation.speedAt = this.paceChanges;
    }
    return animation.speed > 0 && guarded(tick, ms * animation.speed) !== false;
  }
  /** How fast time goes for a node; 0 where it stands still or isn't on the screen. */
  #speed(node: SceneNode): number {
    if (!node.active) return 0;
    return node.parent ? node.timeScale * this.#speed(node.parent) : node === this.screen ? node.timeScale : 0;
  }

  /** Every node paints again: the screen has another density, or pictures have been exchanged. */
  repaint(): void {
    this.screen.repaintAll();
  }
}

/** Those that come while the others are called are called as well. */
function callAll(calls: (() => void)[]): void {
  for (const call of calls) guarded(call, undefined);
  calls.length = 0;
}
